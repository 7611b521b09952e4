import { afterNextRender, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { AttachmentComponent } from '@app/components/files/attachment';
import { AttachmentConfig } from '@app/components/files/attachment-config';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { FileViewer } from '@app/core/server/file-viewer';
import { getFilePath } from '@app/core/server/server-files';

@Component({
  selector: 'gallery-files',
  imports: [AttachmentComponent, IonButton, ListAttachmentComponent],
  template: `
    <section>
      <attachment [config]="form" />
      <output>{{ isComplete() ? '全部上传' : '尚未完成' }}</output>
      <ion-button size="small" fill="outline" (click)="save()">保存</ion-button>
      <output>{{ saved() }}</output>
    </section>
    <section>
      <attachment [config]="states" />
    </section>
    <section>
      <list-attachment [fileUrls]="stored()" />
      <list-attachment title="没有附件" />
      <ion-button size="small" fill="outline" (click)="viewer.openFile(undefined)">打开</ion-button>
    </section>
  `,
  styleUrl: './section.scss',
})
export class GalleryFiles {
  protected readonly viewer = inject(FileViewer);
  protected readonly isComplete = signal(true);
  protected readonly saved = signal('');
  protected readonly form = new AttachmentConfig({
    edit: true,
    includeImage: true,
    includeAtt: true,
    onUploaded: (isComplete) => this.isComplete.set(isComplete),
  });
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
      (fileName) => ({ fileName, filePath: getFilePath(fileName) }),
    ),
  );

  constructor() {
    afterNextRender(() => {
      const fileName = '一个文件名很长很长的徐州铜山区工业园看车现场照片 (1).jpg';
      const items = [
        { key: '1', fileName, uploading: true, uploaded: signal(0.6) },
        { key: '2', fileName, uploading: true, uploadError: true },
        { fileName },
      ];
      this.states.IMAGES.set(items);
      this.states.ATTS.set(items);
    });
  }

  /** What a form does with its files. */
  protected save(): void {
    const names = [...this.form.getImages(), ...this.form.getAtts()].map(({ fileName }) => fileName);
    this.saved.set(names.join(';'));
    this.stored.set(names.map((fileName) => ({ fileName, filePath: getFilePath(fileName) })));
  }
}
