import { Component, effect, inject, input, signal, untracked, type WritableSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, close, cloudUploadOutline } from 'ionicons/icons';
import { FileViewer } from '@app/core/server/file-viewer';
import { getFilePath, ServerFiles } from '@app/core/server/server-files';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { randomId } from '@app/domain/text/random-id';
import { FileChooser, type PhoneFile } from '@app/phone/file-chooser';
import type { AttachmentConfig, AttachmentItem } from './attachment-config';
import { FileThumbnail } from './thumbnail';

type Items = WritableSignal<readonly AttachmentItem[]>;

/**
 * The pictures and files of a record. In edit mode they can be taken, chosen, tried again and deleted; each is uploaded
 * at once, and the form finds the stored names in its config.
 */
@Component({
  selector: 'attachment',
  imports: [FileThumbnail, IonButton, IonIcon],
  templateUrl: './attachment.html',
  styleUrl: './attachment.scss',
})
export class AttachmentComponent {
  private readonly chooser = inject(FileChooser);
  private readonly dialogs = inject(Dialogs);
  private readonly serverFiles = inject(ServerFiles);
  private readonly toasts = inject(Toasts);
  private readonly viewer = inject(FileViewer);

  protected readonly addIcon = add;
  protected readonly removeIcon = close;
  protected readonly retryIcon = cloudUploadOutline;

  readonly config = input.required<AttachmentConfig>();

  constructor() {
    effect(() => {
      const config = this.config();
      untracked(() => {
        config.IMAGES.set(storedItems(config.imageUrls));
        config.ATTS.set(storedItems(config.attUrls));
      });
    });
  }

  protected filePath(item: AttachmentItem): string {
    return getFilePath(this.config().prefix + item.fileName);
  }

  protected async getImage(items: Items): Promise<void> {
    const source = await this.dialogs.offer('选择图片', '相机', '相册', '取消');
    if (!source || source === '取消') return;
    try {
      const picture = await this.chooser.getPicture(source === '相机' ? 'camera' : 'album');
      if (picture) await this.add(items, picture);
    } catch {
      this.say('上传图片失败');
    }
  }

  protected async selectOpen(): Promise<void> {
    const { ATTS } = this.config();
    const kind = await this.dialogs.ask('上传', '请选择上传内容?', '附件', '图片', '取消');
    if (kind === '图片') await this.getImage(ATTS);
    else if (kind === '附件') await this.getAtt(ATTS);
  }

  private async getAtt(items: Items): Promise<void> {
    if (!this.chooser.choosesFiles) return this.say('当前系统平台不支持附件上传');
    const file = await this.chooser.getFile().catch(() => null);
    if (file) await this.add(items, file);
  }

  private add(items: Items, localFile: PhoneFile): Promise<void> {
    const item = { key: randomId(), fileName: localFile.name, localFile, uploaded: signal(0) };
    items.update((others) => [...others, item]);
    return this.upload(items, item);
  }

  /** Also for trying again. */
  protected async upload(items: Items, { key, localFile, uploaded }: AttachmentItem): Promise<void> {
    const config = this.config();
    const change = (changes: Partial<AttachmentItem>) => {
      items.update((all) => all.map((item) => (item.key === key ? { ...item, ...changes } : item)));
      report(config);
    };
    const isImage = items === config.IMAGES;
    uploaded!.set(0);
    change({ uploading: true, uploadError: false });
    try {
      const send = isImage ? 'uploadImg' : 'uploadAttachment';
      const { data } = await this.serverFiles[send](localFile!, (fraction) => uploaded!.set(fraction));
      if (!data?.fileName) throw new Error('The server gave the file no name');
      change({ fileName: data.fileName, uploading: false });
    } catch {
      change({ uploadError: true });
      // Whoever deleted it meanwhile doesn't want to know.
      if (items().some((item) => item.key === key)) this.say(isImage ? '上传图片失败' : '上传附件失败');
    }
  }

  protected async remove(items: Items, item: AttachmentItem): Promise<void> {
    const config = this.config();
    const kind = items === config.IMAGES ? '图片' : '附件';
    if ((await this.dialogs.ask('删除', `确认要删除该${kind}吗?`, '取消', '确定')) !== '确定') return;
    const isThis = (other: AttachmentItem) => (item.key ? other.key === item.key : other === item);
    items.update((all) => all.filter((other) => !isThis(other)));
    report(config);
  }

  protected async open(item: AttachmentItem): Promise<void> {
    if (item.uploading) return;
    const { fileName, localFile } = item;
    await this.viewer.openFile({ fileName, path: this.filePath(item), localUrl: localFile?.path });
  }

  private say(message: string): void {
    this.toasts.show(message, 6000, 'bottom');
  }
}

function storedItems(names = ''): AttachmentItem[] {
  return names
    .split(';')
    .filter((name) => name)
    .map((fileName) => ({ fileName }));
}

function report(config: AttachmentConfig): void {
  const all = [...config.IMAGES(), ...config.ATTS()];
  config.onUploaded(!all.some((item) => item.uploading || item.uploadError));
}
