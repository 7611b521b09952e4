import { groupDigits } from '../number/amounts';
import { isGiven } from '../server/records';

/** A document or one of its rows. The field names depend on the kind of document. */
export type DocumentRecord = Readonly<Record<string, unknown>>;

type FieldType =
  | 'text'
  | 'textarea'
  | 'money'
  /** The text as the server sends it, with "￥" in front. */
  | 'simpleMoney'
  | 'date'
  | 'bool'
  | 'enum'
  /** A list of rows that opens on a tap. */
  | 'list'
  /** Several fields side by side. */
  | 'row'
  /** The path of one file on the server. */
  | 'file'
  /** The names of several files, joined by ";". */
  | 'fileUrls'
  | 'custom'
  /** A code of `reimbursementModeList`, shown by its label. */
  | 'option'
  | 'fn';

/** How one field of a document is shown. */
export interface ApprovalFieldConfig {
  fieldName: string;
  title: string;
  type: FieldType;
  /** Left out while it is empty. */
  autoHide?: boolean;
  /** Names of list fields in the same record, which open when this field is tapped. */
  popup?: string | readonly string[];
  /** For a "list", the fields of each of its rows; for a "row", the fields that stand side by side. */
  fields?: readonly FieldItem[];
  /** Gives the value to show in place of the field's own. */
  render?: (record: DocumentRecord) => unknown;
  enum?: Readonly<Record<string, string>>;
  fn?: (record: DocumentRecord) => string;
}

/** The name of a field in the dictionary, or its name with settings that replace those of the dictionary. */
export type FieldItem = string | (Partial<ApprovalFieldConfig> & Pick<ApprovalFieldConfig, 'fieldName'>);

export type FieldStock = Readonly<Record<string, Omit<ApprovalFieldConfig, 'fieldName'>>>;

/** How a kind of document is shown where the server doesn't lay it out itself. */
export interface ApprovalLayout {
  title: string;
  summary: readonly FieldItem[];
  /** Lines that are shown for each row of the document's `chargeDetail`. */
  detail?: readonly ApprovalDetailLine[];
}

/** A line that is shown once for each detail row. */
export interface ApprovalDetailLine {
  /** The field that holds the line's name. */
  fieldName?: string;
  /** A fixed name in place of `fieldName`, with the value behind it. */
  label?: string;
  value: string;
  type: 'money' | 'text';
  details?: readonly {
    label: string;
    /** The name of a field, or for a "sum" two names with the operator between them: "a,-,b". */
    value: string;
    type?: 'sum';
  }[];
  /** A field with a longer text, which can be folded away. */
  more?: string;
}

export function getValue(record: DocumentRecord, field: ApprovalFieldConfig): unknown {
  if (field.render) return field.render(record);
  const value = record[field.fieldName];
  switch (field.type) {
    case 'money':
      return value || 0;
    case 'date':
      return typeof value === 'string' ? value.slice(0, 10) : '';
    case 'bool':
      return isGiven(value) ? '是' : '否';
    case 'enum':
      return field.enum?.[String(value)] ?? '[未知]';
    case 'list':
      return undefined;
    default:
      return value;
  }
}

/** The value as text. A list, also one of files, gives an empty text, since only its title is shown. */
export function readValue(record: DocumentRecord, field: ApprovalFieldConfig): string {
  if (['list', 'fileUrls'].includes(field.type)) return '';
  const value = getValue(record, field);
  if (field.type === 'money') return groupDigits(value, 3, 0);
  const text = String(value ?? '');
  return text && field.type === 'simpleMoney' ? `￥${text}` : text;
}

export function isDisplay(record: DocumentRecord, field: ApprovalFieldConfig): boolean {
  return !field.autoHide || field.type === 'enum' || !!record[field.fieldName];
}

/** A list within a record. */
export function rowsOf(record: DocumentRecord, fieldName: string): readonly DocumentRecord[] {
  const rows = record[fieldName];
  return Array.isArray(rows) ? (rows as DocumentRecord[]) : [];
}
