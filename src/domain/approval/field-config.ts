import { groupDigits } from '../number/amounts';

/** A document, or a row of one, under whatever names its kind has. */
export type DocumentRecord = Readonly<Record<string, unknown>>;

type FieldType =
  | 'text'
  | 'textarea'
  | 'money'
  /** As it comes, after a "￥". */
  | 'simpleMoney'
  | 'date'
  | 'bool'
  | 'enum'
  /** Rows, which open on a tap. */
  | 'list'
  /** Several fields side by side. */
  | 'row'
  /** The path of one file on the server. */
  | 'file'
  /** The names of several. */
  | 'fileUrls'
  | 'custom'
  /** A code whose label the page knows. */
  | 'option'
  | 'fn';

/** How one field of a document is shown. */
export interface ApprovalFieldConfig {
  fieldName: string;
  title: string;
  type: FieldType;
  /** Left out while it is empty. */
  autoHide?: boolean;
  /** Other fields of the same record: lists that open from this one. */
  popup?: string | readonly string[];
  /** Of each row of a list; side by side in a row. */
  fields?: readonly FieldItem[];
  /** Takes the place of the field's own value. */
  render?: (record: DocumentRecord) => unknown;
  enum?: Readonly<Record<string, string>>;
  fn?: (record: DocumentRecord) => string;
}

/** The key of a field in a dictionary, or what differs from what stands there. */
export type FieldItem = string | (Partial<ApprovalFieldConfig> & Pick<ApprovalFieldConfig, 'fieldName'>);

export type FieldStock = Readonly<Record<string, Omit<ApprovalFieldConfig, 'fieldName'>>>;

/** How a kind of document is shown where the server doesn't lay it out itself. */
export interface ApprovalLayout {
  title: string;
  summary: readonly FieldItem[];
  /** For the rows of its `chargeDetail`. */
  detail?: readonly ApprovalDetailLine[];
}

/** Stands there once for each row. */
export interface ApprovalDetailLine {
  /** The field with the line's name. */
  fieldName?: string;
  /** Or the name itself, which the value follows. */
  label?: string;
  value: string;
  type: 'money' | 'text';
  details?: readonly {
    label: string;
    /** A field; of a sum, two of them with the operator between: "a,-,b". */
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
      return value ? '是' : '否';
    case 'enum':
      return field.enum?.[String(value)] ?? '[未知]';
    case 'list':
      return undefined;
    default:
      return value;
  }
}

/** The value as one reads it; nothing where there is only a title. */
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
