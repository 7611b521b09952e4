/*
 * Shows the attachment controls with a form that can be edited and saved, with uploads held in
 * fixed states, and with lists of stored files. Saving runs in one direction: the form's names are
 * joined into the text in saved, and that text is split again to fill stored, which the list
 * displays. The form then gets its own names back as URLs, images and other attachments apart.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { AttachmentComponent } from '@app/components/files/attachment';
import { AttachmentConfig } from '@app/components/files/attachment-config';
import { AttachmentItem, UploadStatus } from '@app/components/files/attachment-item';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { FileViewer } from '@app/core/server/file-viewer';
import { getFilePath } from '@app/core/server/server-files';
import { Work } from '@app/core/ui/work';
import type { FileUrlItem } from '@app/domain/files/file-kinds';
import { joinNames, splitNames, toShownName } from '@app/domain/files/stored-names';

@Component({
  selector: 'gallery-files',
  imports: [AttachmentComponent, IonButton, ListAttachmentComponent],
  template: `
    <section>
      <attachment [config]="form" />
      <output>{{ isComplete() ? '全部上传' : '尚未完成' }}</output>
      <ion-button size="small" fill="outline" (click)="save()">保存</ion-button>
      <ion-button size="small" fill="outline" (click)="form.edit.set(!form.edit())">
        {{ form.edit() ? '查看' : '编辑' }}
      </ion-button>
      <output>{{ saved() }}</output>
    </section>
    <section>
      <attachment [config]="states" />
    </section>
    <section>
      <list-attachment [fileUrls]="stored()" />
      <list-attachment title="没有附件" />
      <ion-button size="small" fill="outline" (click)="viewer.openFile(work, undefined)">打开</ion-button>
    </section>
  `,
  styleUrl: './section.scss',
})
export class GalleryFiles {
  protected readonly viewer = inject(FileViewer);
  protected readonly work = new Work();
  protected readonly saved = signal('');
  protected readonly form = new AttachmentConfig({ edit: true, includeImage: true, includeAtt: true });
  protected readonly isComplete = computed(() => this.form.status() === UploadStatus.Success);
  /** Uploads in each of their states. */
  protected readonly states = new AttachmentConfig({
    edit: true,
    includeImage: true,
    includeAtt: true,
    imageTitle: '上传中、失败、已存',
    displayAttTitle: false,
  });
  protected readonly stored = signal(
    ['report.final.PDF', '报价单.xlsx', '说明.txt', '压缩包.zip', 'deck.ppt', '合同.docx', '照片.jpg'].map(
      toFile,
    ),
  );

  constructor() {
    const items = [UploadStatus.Uploading, UploadStatus.Error, UploadStatus.Success].map((status) => {
      const item = new AttachmentItem(
        '20261222153012345_一个文件名很长很长的徐州铜山区工业园看车现场照片 (1).jpg',
      );
      item.status.set(status);
      // The same progress is set in all three states, so the failed and the finished item carry
      // 0.6 as well.
      item.uploaded.set(0.6);
      return item;
    });
    // Both signals receive the same item objects, so a status changed on an image changes on the
    // matching attachment too.
    this.states.IMAGES.set(items);
    this.states.ATTS.set(items);
  }

  /** Does what a saved form does with its files: stores their names, and shows the stored record. */
  protected save(): void {
    // Both name lists are read before anything is set, so the later writes to the form cannot
    // alter what is saved.
    const [images, atts] = [this.form.getImages(), this.form.getAtts()];
    this.saved.set(joinNames([...images, ...atts]));
    // The names come from the saved text, not from the arrays above, so the list shows what
    // survives joining and splitting.
    this.stored.set(splitNames(this.saved()).map(toFile));
    this.form.imageUrls.set(joinNames(images));
    this.form.attUrls.set(joinNames(atts));
  }
}

/**
 * Handed directly to map, which also passes an index and the array; an optional second parameter
 * added here would receive the index.
 */
function toFile(name: string): FileUrlItem {
  return { fileName: toShownName(name), filePath: getFilePath(name) };
}
