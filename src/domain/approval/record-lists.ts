import { buildStruct } from './build-struct';
import { rowsOf, type ApprovalFieldConfig, type DocumentRecord, type FieldStock } from './field-config';

/** Records that are shown one below the other, field by field. */
export interface RecordList {
  title: string;
  list: readonly DocumentRecord[];
  fields: readonly ApprovalFieldConfig[];
}

/** Whether a tap on the field shows more. */
export function showPopupButton(record: DocumentRecord, field: ApprovalFieldConfig): boolean {
  if (field.type === 'fileUrls') return !!record[field.fieldName];
  const names = field.type === 'list' ? [field.fieldName] : popupOf(field);
  return names.some((name) => rowsOf(record, name).length > 0);
}

/** The lists that a tap on the field shows: its own rows, or those of its `popup`. */
export function listsBehind(
  record: DocumentRecord,
  field: ApprovalFieldConfig,
  fieldStock?: FieldStock | null,
): RecordList[] {
  const toList = ({ fieldName, title, fields }: ApprovalFieldConfig, stock?: FieldStock | null) => ({
    title,
    list: rowsOf(record, fieldName),
    fields: buildStruct(fields ?? [], stock),
  });
  if (field.type === 'list') return [toList(field)];
  return buildStruct(popupOf(field), fieldStock).map((popup) => toList(popup, fieldStock));
}

function popupOf({ popup = [] }: ApprovalFieldConfig): readonly string[] {
  return typeof popup === 'string' ? [popup] : popup;
}
