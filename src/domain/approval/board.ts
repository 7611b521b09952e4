import type { ApprovalFieldConfig, DocumentRecord } from './field-config';

interface BoardTitles {
  slaveBoardTitle?: BoardTitle;
  detailBoardTitle?: BoardTitle;
  baseBoardTitle?: BoardTitle;
  docTitle?: BoardTitle;
}

type BoardTitle = { title?: string | null } | null;

/** A document that the server lays out itself. */
export interface ApprovalBoard extends BoardTitles {
  fields?: readonly BoardItem[] | null;
}

/**
 * A value, a file, a heading or an inner board. A "Subobject" is an inner board itself, a "Label" has it in `board`.
 */
export interface BoardItem extends ApprovalBoard {
  itemType?: 'Property' | 'Attachment' | 'Subobject' | 'Label';
  label?: string | null;
  value?: unknown;
  valueColour?: string | null;
  board?: ApprovalBoard | null;
}

/** A board turned into a record. `fieldStock` describes its fields and those of all inner boards. */
export interface TransformedBoard {
  fieldStock: Record<string, ApprovalFieldConfig>;
  displayFields: string[];
  record: DocumentRecord;
}

export function isMoney(item: BoardItem | null | undefined): boolean {
  return !!item && (!!item.valueColour || /(成本|利润|价格|单价|总价|金额)$/.test(item.label ?? ''));
}

export function boardTransform(board: ApprovalBoard | null | undefined): TransformedBoard {
  const fieldStock: TransformedBoard['fieldStock'] = {};
  return { fieldStock, ...transform(board, fieldStock) };
}

function transform(
  board: ApprovalBoard | null | undefined,
  fieldStock: TransformedBoard['fieldStock'],
): Omit<TransformedBoard, 'fieldStock'> {
  // Inner boards share this dictionary, so the suffix keeps their field names apart.
  const suffix = `_o_${String(Math.random()).slice(2)}`;
  const displayFields: string[] = [];
  const record: Record<string, unknown> = {};

  board?.fields?.forEach((item, place) => {
    const fieldName = `key_${place}${suffix}`;
    const add = (value: unknown, field: Omit<ApprovalFieldConfig, 'fieldName'>) => {
      fieldStock[fieldName] = { fieldName, ...field };
      displayFields.push(fieldName);
      record[fieldName] = value;
    };

    const title = item.label ?? '';
    if (item.itemType === 'Attachment') return add(item.value, { title, type: 'file' });
    if (item.itemType === 'Property')
      return add(item.value, { title, type: isMoney(item) ? 'simpleMoney' : 'text' });

    const inner = item.itemType === 'Subobject' ? item : item.itemType === 'Label' && item.board;
    if (!inner) return;
    const innerTitle = titleOf(inner);
    const within = transform(inner, fieldStock);
    const isEmpty = Object.values(within.record).every((value) => value === undefined || value === null);
    const popup = isEmpty ? undefined : `popupKey_${place}${suffix}`;
    add('', { title: title || innerTitle, type: 'text', popup });
    if (!popup) return;
    fieldStock[popup] = { fieldName: popup, title: innerTitle, type: 'list', fields: within.displayFields };
    record[popup] = [within.record];
  });
  return { displayFields, record };
}

function titleOf({ slaveBoardTitle, detailBoardTitle, baseBoardTitle, docTitle }: BoardTitles): string {
  return (slaveBoardTitle ?? detailBoardTitle ?? baseBoardTitle ?? docTitle)?.title ?? '';
}
