import { getFileName, type FileUrlItem } from '../files/file-kinds';
import { toShownName } from '../files/stored-names';
import { readAmount, roundTo, toNumber } from '../number/amounts';
import type { TableColumn } from '../table/table-column';
import { formatDate } from '../time/days';
import type { ApprovalBoard } from './board';
import type { ApprovalDetailLine, ApprovalFieldConfig, DocumentRecord } from './field-config';
import type { ReferenceTable } from './purchase-order-layout';

/** How the cost of a vehicle is reimbursed, by code. */
const reimbursementModeList: Readonly<Record<string, string>> = {
  10: '合同费用',
  20: '新增费用',
  30: '库存车费用',
};

type LineField = Pick<ApprovalFieldConfig, 'fieldName'> & Partial<ApprovalFieldConfig>;

/** One value of a finance document as text. It is empty for a missing amount, since 0 would look like a real figure. */
export function readLine(record: DocumentRecord, { fieldName, type, fn }: LineField): string {
  const text = toText(record[fieldName]);
  switch (type) {
    case 'money':
      return readAmount(text);
    case 'date':
      return formatDate(text, 'YYYY-MM-DD');
    case 'option':
      return reimbursementModeList[text] ?? '';
    case 'fn':
      return fn?.(record) ?? '';
    default:
      return text;
  }
}

/** A detail row as texts. */
export interface ShownDetail {
  title: string;
  amount?: string;
  details: { label: string; value: string }[];
  more?: string;
}

export function readDetail(row: DocumentRecord, line: ApprovalDetailLine): ShownDetail {
  const value = toText(row[line.value]);
  const name = line.fieldName && toText(row[line.fieldName]);
  const isAmount = line.type === 'money';
  return {
    title: line.label ? `${line.label}:\u00a0\u00a0${value}` : name || (isAmount ? '' : value),
    amount: isAmount && value ? `${value}元` : undefined,
    details: (line.details ?? []).map(({ label, value, type }) => ({
      label,
      value: type === 'sum' ? calculate(value, row) : toText(row[value]),
    })),
    more: line.more && toText(row[line.more]),
  };
}

/** Calculates with two fields of a row, such as "chargeAmount,-,estimateMoney". */
function calculate(expression: string, row: DocumentRecord): string {
  const [left, operator, right] = expression.split(',');
  const [a, b] = [toNumber(row[left]), toNumber(row[right])];
  const result = { '+': a + b, '-': a - b, '*': a * b, '/': a / b }[operator];
  return Number.isFinite(result) ? String(roundTo(2, result!)) : '';
}

/** The quantities of each station, with their sums. */
export function quantityColumns({ columns }: ReferenceTable): TableColumn<DocumentRecord>[] {
  const sumUp = (rows: readonly DocumentRecord[], names: readonly string[]) =>
    String(rows.flatMap((row) => names.map((name) => toNumber(row[name]))).reduce((a, b) => a + b, 0));
  const names = columns.map(({ fieldName }) => fieldName);
  return [
    { title: '站点', cell: (row) => toText(row['station_name']), total: '合计', isText: true },
    { title: '合计', cell: (row) => sumUp([row], names), total: (rows) => sumUp(rows, names) },
    ...columns.map(({ title, fieldName }) => ({
      title,
      cell: (row: DocumentRecord) => toText(row[fieldName]),
      total: (rows: readonly DocumentRecord[]) => sumUp(rows, [fieldName]),
    })),
  ];
}

/** What the server tells of a vehicle purchase order. */
export interface PurchaseOrderReference {
  vehicle_purchase_order?: readonly DocumentRecord[] | null;
  vehicle_purchase_order_conversion?: readonly DocumentRecord[] | null;
  /** One row for each station. */
  orderReference?: readonly DocumentRecord[] | null;
}

/** The files in the boards titled "附件". A path that ends with the document's number names no file. */
export function filesOfBoard(board: ApprovalBoard, documentNo: string): FileUrlItem[] {
  return (board.fields ?? [])
    .map((item) => item.board ?? item)
    .filter(({ docTitle }) => docTitle?.title === '附件')
    .flatMap(({ fields }) => fields ?? [])
    .map(({ label, value }) => ({ fileName: label ?? '', filePath: toText(value) }))
    .filter(({ filePath }) => filePath && !filePath.endsWith(documentNo))
    .map(({ fileName, filePath }) => ({
      fileName: fileName || toShownName(getFileName(filePath)),
      filePath,
    }));
}

function toText(value: unknown): string {
  return String(value ?? '');
}
