/*
 * Shows records by their field definitions and opens what doesn't fit into a row. A tap on a list
 * or on a field of file addresses goes through `showModal`, which turns the value into record
 * lists for the modal; the modal renders them with this same component. Single files go to the
 * file viewer instead.
 */
import { Component, inject, input } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { FileViewer } from '@app/core/server/file-viewer';
import { Work } from '@app/core/ui/work';
import { fileUrlsToList } from '@app/core/server/server-files';
import {
  getValue,
  isDisplay,
  readValue,
  type ApprovalFieldConfig,
  type DocumentRecord,
  type FieldStock,
} from '@app/domain/approval/field-config';
import { listsBehind, showPopupButton, type RecordList } from '@app/domain/approval/record-lists';
import { getFileName, type FileUrlItem } from '@app/domain/files/file-kinds';
import { FileThumbnail } from '../files/thumbnail';
import { pickerOpener } from '../picker/picker-opener';
import { ValueRow } from '../text/value-row';

/**
 * The modal's file imports this one, so a static import would make a cycle. The dynamic import
 * also delays loading until it is needed.
 */
const openLists = pickerOpener(async () => (await import('./list-data-modal')).ListDataModalComponent);

/** Records of an approval document, field by field; lists, boards and files within open on a tap. */
@Component({
  selector: 'list-data-segment',
  imports: [FileThumbnail, ValueRow],
  templateUrl: './list-data-segment.html',
  styleUrl: './list-data-segment.scss',
})
export class ListDataSegmentComponent {
  private readonly pages = inject(PageOpener);
  private readonly viewer = inject(FileViewer);
  private readonly work = new Work();

  readonly title = input('');
  readonly list = input<readonly DocumentRecord[]>([]);
  readonly fields = input<readonly ApprovalFieldConfig[]>([]);
  /** Describes the fields of inner lists. Without it, the definitions for all kinds of documents are used. */
  readonly fieldStock = input<FieldStock>();

  /**
   * Templates reach only members of the class, so the imported functions are made available as
   * fields.
   */
  protected readonly getValue = getValue;
  protected readonly isDisplay = isDisplay;
  protected readonly readValue = readValue;
  protected readonly showPopupButton = showPopupButton;

  /** They were built with their row. */
  protected membersOf(row: ApprovalFieldConfig): readonly ApprovalFieldConfig[] {
    // The cast checks nothing at run time; it relies on `fields` having been filled before the row
    // is shown.
    return row.fields as readonly ApprovalFieldConfig[];
  }

  protected isMoney({ type }: ApprovalFieldConfig): boolean {
    return type === 'money' || type === 'simpleMoney';
  }

  /**
   * The field's title serves as the file name, which is what `isPicture` examines. A missing value
   * gives an empty path rather than the text "undefined".
   */
  protected fileOf(record: DocumentRecord, { fieldName, title }: ApprovalFieldConfig): FileUrlItem {
    return { fileName: title, filePath: String(record[fieldName] ?? '') };
  }

  protected isPicture({ fileName }: FileUrlItem): boolean {
    // Only the ending counts, in either case: "a.PNG" is a picture, "a.png.pdf" is not.
    return /\.(bmp|jpg|wbmp|jpeg|png|gif)$/i.test(fileName);
  }

  protected viewFile({ filePath }: FileUrlItem): Promise<void> {
    // The name comes from the path here, not from the title that `fileOf` used.
    const file = { fileName: getFileName(filePath), path: filePath };
    return this.viewer.openFile(this.work, file, { needsCheck: false });
  }

  protected async showModal(record: DocumentRecord, field: ApprovalFieldConfig): Promise<void> {
    const fieldStock = this.fieldStock();
    const data =
      field.type === 'fileUrls' ? [listFiles(record, field)] : listsBehind(record, field, fieldStock);
    await openLists(this.pages, { title: field.title, data, fieldStock });
  }
}

/** The files that a field names, as one record with a field for each. */
function listFiles(record: DocumentRecord, { fieldName, title }: ApprovalFieldConfig): RecordList {
  // Two files "a.png" and "b.pdf" become the fields `key_0` and `key_1` of one record. Numbering
  // by place keeps files of the same name apart.
  const files = fileUrlsToList(String(record[fieldName]), record);
  const fields = files.map(({ fileName }, place) => ({
    fieldName: `key_${place}`,
    title: fileName,
    type: 'file' as const,
  }));
  // These keys must match the field names above, since `fileOf` looks the path up by `fieldName`.
  const paths = files.map(({ filePath }, place) => [`key_${place}`, filePath]);
  return { title, fields, list: [Object.fromEntries(paths) as DocumentRecord] };
}
