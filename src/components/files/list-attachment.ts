/*
 * Turns the given file records into buttons, each with an icon or a thumbnail, and opens the
 * tapped file in the viewer. It only reads its inputs and changes no record.
 */
import { Component, computed, inject, input } from '@angular/core';
import { FileViewer } from '@app/core/server/file-viewer';
import { Work } from '@app/core/ui/work';
import {
  FileType,
  getFileName,
  getFileTypeByUrl,
  getIconByUrl,
  type FileUrlItem,
} from '@app/domain/files/file-kinds';
import { FileThumbnail } from './thumbnail';

/** Shows the stored files of a record: pictures as thumbnails, other files as the icon of their type. */
@Component({
  selector: 'list-attachment',
  imports: [FileThumbnail],
  template: `
    <h2 class="section-title">{{ title() }}</h2>
    @for (file of files(); track $index) {
      <button type="button" [attr.aria-label]="file.fileName" (click)="open(file)">
        @if (file.icon) {
          <img [src]="file.icon" alt="" />
        } @else {
          <file-thumbnail [file]="file" />
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(3rem, 1fr));
      gap: 10px;
      padding: 12px 16px;
    }

    h2 {
      grid-column: 1 / -1;
    }

    button {
      background: none;
    }

    img {
      display: block;
      width: 100%;
    }
  `,
})
export class ListAttachmentComponent {
  private readonly viewer = inject(FileViewer);
  private readonly work = new Work();

  readonly title = input('附件');
  /**
   * Null or undefined counts as an empty list, which leaves just the title.
   */
  readonly fileUrls = input<readonly FileUrlItem[] | null>();

  /**
   * A missing icon is the sign for a picture: the template then draws a thumbnail. For example, a
   * path recognised as FileType.IMG gets undefined, while another one gets the address of its
   * type's icon.
   */
  protected readonly files = computed(() =>
    (this.fileUrls() ?? []).map((file) => ({
      ...file,
      icon: getFileTypeByUrl(file.filePath) === FileType.IMG ? undefined : getIconByUrl(file.filePath),
    })),
  );

  protected open({ filePath }: FileUrlItem): Promise<void> {
    // The name comes from the path, not from the record's own fileName.
    return this.viewer.openFile(this.work, { fileName: getFileName(filePath), path: filePath });
  }
}
