/*
 * Files picked here, and files left from an interrupted run, all go through add, which appends an
 * item to a list and starts its upload. The lists and flags are signals of the config, not of this
 * component. Methods get the list they work on as a parameter, and isImages tells by identity
 * which one it is, which decides the kind of upload and the wording. Failures of choosing end in
 * addChosen, those of uploading in upload, and both report through tell.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, effect, inject, input, untracked, type WritableSignal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, close, cloudUploadOutline } from 'ionicons/icons';
import { Api, speaksForItself } from '@app/core/server/api';
import { FileViewer } from '@app/core/server/file-viewer';
import { getFilePath, ServerFiles } from '@app/core/server/server-files';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { toShownName } from '@app/domain/files/stored-names';
import { FileChooser, type PhoneFile } from '@app/phone/file-chooser';
import type { AttachmentConfig } from './attachment-config';
import { AttachmentItem, UploadStatus } from './attachment-item';
import { FileThumbnail } from './thumbnail';

/**
 * A change has to put a new array into the signal. Changing the old array in place would notify
 * nobody.
 */
type Items = WritableSignal<readonly AttachmentItem[]>;

/**
 * The pictures and files of a record. In edit mode they can be added, deleted and uploaded again. Each is uploaded at
 * once, and the form takes the stored names from the config.
 */
@Component({
  selector: 'attachment',
  imports: [FileThumbnail, IonIcon, NgTemplateOutlet],
  templateUrl: './attachment.html',
  styleUrl: './attachment.scss',
})
export class AttachmentComponent {
  private readonly api = inject(Api);
  private readonly chooser = inject(FileChooser);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(Dialogs);
  private readonly serverFiles = inject(ServerFiles);
  private readonly toasts = inject(Toasts);
  private readonly viewer = inject(FileViewer);
  private readonly work = new Work();

  protected readonly addIcon = add;
  protected readonly removeIcon = close;
  protected readonly retryIcon = cloudUploadOutline;
  /**
   * A template reaches only members of its class, so the imported function and enum are repeated
   * as fields.
   */
  protected readonly shownName = toShownName;
  protected readonly Status = UploadStatus;

  readonly config = input.required<AttachmentConfig>();

  constructor() {
    effect(() => {
      const files = this.config().interrupted();
      // Runs untracked so that only the config and its interrupted files trigger the effect, not
      // the signals that goOn and the uploads read.
      if (files) untracked(() => this.goOn(files));
    });
  }

  /**
   * After the phone has ended the application: uploads again what was cut off. If the camera was open then, its picture
   * is added, too.
   */
  private goOn(files: readonly PhoneFile[]): void {
    const { settings, interrupted, isChoosing, IMAGES, ATTS } = this.config();
    // Cleared before anything is added, so that a later run of the effect doesn't upload the same
    // files twice.
    interrupted.set(undefined);
    const add = (file: PhoneFile) => void this.add(settings.includeImage ? IMAGES : ATTS, file);
    files.forEach(add);
    // Must be read before the next statement clears it.
    if (isChoosing()) void this.chooser.onLeftPicture(add);
    isChoosing.set(false);
  }

  protected filePath(item: AttachmentItem): string {
    // The path follows the signal: it changes when the upload ends and the stored name replaces
    // the phone's name.
    return getFilePath((this.config().prefix() ?? '') + item.fileName());
  }

  /**
   * selectOpen passes the attachment list here, so a picture can also be sent as an attachment:
   * the list decides, not the file.
   */
  protected async getImage(items: Items): Promise<void> {
    const source = await this.dialogs.offer('选择图片', '相机', '相册', '取消');
    if (!source || source === '取消') return;
    const picture = this.chooser.getPicture(source === '相机' ? 'camera' : 'album');
    await this.addChosen(items, picture, '上传图片失败');
  }

  protected async selectOpen(): Promise<void> {
    const { ATTS } = this.config();
    const kind = await this.dialogs.ask('上传', '请选择上传内容?', '附件', '图片', '取消');
    if (kind === '图片') await this.getImage(ATTS);
    else if (kind === '附件') await this.getAtt(ATTS);
  }

  private async getAtt(items: Items): Promise<void> {
    // Returns before addChosen, so isChoosing isn't raised when no chooser opens.
    if (!this.chooser.choosesFiles) return this.say('当前系统平台不支持附件上传');
    await this.addChosen(items, this.chooser.getFile(), '上传附件失败');
  }

  private async addChosen(items: Items, choice: Promise<PhoneFile | null>, message: string): Promise<void> {
    const { isChoosing } = this.config();
    isChoosing.set(true);
    try {
      // The flag falls as soon as the chooser settles, even on failure, and before the upload
      // starts. Otherwise goOn would look for a camera picture after an interruption that only hit
      // the upload.
      const file = await choice.finally(() => isChoosing.set(false));
      if (file) await this.add(items, file);
    } catch (failure) {
      await this.tell(failure, message);
    }
  }

  private add(items: Items, file: PhoneFile): Promise<void> {
    const send = this.serverFiles.prepareUpload(this.isImages(items) ? 'image' : 'attachment', file);
    const item = new AttachmentItem(file.name, file, send);
    // The item has to be in the list before the upload starts, since upload reports a failure only
    // for items it still finds there.
    items.update((others) => [...others, item]);
    return this.upload(items, item);
  }

  /** Also repeats a failed upload. */
  protected async upload(items: Items, item: AttachmentItem): Promise<void> {
    const message = this.isImages(items) ? '上传图片失败' : '上传附件失败';
    try {
      // Does nothing while the item is already uploading, so a second tap starts no second
      // transfer.
      await item.upload();
    } catch (failure) {
      // Not reported if the user has deleted the file meanwhile or left the page.
      if (this.destroyRef.destroyed || !items().includes(item)) return;
      await this.tell(failure, message);
    }
  }

  protected async remove(items: Items, item: AttachmentItem): Promise<void> {
    const kind = this.isImages(items) ? '图片' : '附件';
    if ((await this.dialogs.ask('删除', `确认要删除该${kind}吗?`, '取消', '确定')) !== '确定') return;
    // Compares the items themselves, so another file of the same name stays. An upload under way
    // isn't stopped here.
    items.update((all) => all.filter((other) => other !== item));
  }

  protected async open(item: AttachmentItem): Promise<void> {
    const fileName = item.fileName();
    const file = { fileName, path: this.filePath(item), localUrl: item.localFile?.path };
    await this.viewer.openFile(this.work, file);
  }

  private isImages(items: Items): boolean {
    // Works only if callers pass the config's own signal. Any other list counts as attachments.
    return items === this.config().IMAGES;
  }

  private async tell(failure: unknown, message: string): Promise<void> {
    // Failures that carry their own explanation go to the shared handler, and the general message
    // stands in for the rest.
    if (speaksForItself(failure)) await this.api.defaultCatchHandler(failure);
    else this.say(message);
  }

  private say(message: string): void {
    this.toasts.show(message, 6000, 'bottom');
  }
}
