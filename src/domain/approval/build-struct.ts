import type {
  ApprovalDetailLine,
  ApprovalFieldConfig,
  ApprovalLayout,
  FieldItem,
  FieldStock,
} from './field-config';
import { ApprovalFieldDictionary } from './field-dictionary';
import { financeLayouts } from './finance-layouts';
import { purchaseOrderLayout } from './purchase-order-layout';
import { recordLayouts } from './record-layouts';

/** Documents of any other kind can only be shown when the server sends their layout. */
const ApprovalDocumentLayouts: Readonly<Record<number, ApprovalLayout>> = {
  ...recordLayouts,
  ...financeLayouts,
  101003: purchaseOrderLayout,
};

export function layoutOf(moduleId: string | number): ApprovalLayout | undefined {
  return ApprovalDocumentLayouts[Number(moduleId)];
}

/** The fields of a kind of document, or those of a given list, completed from the dictionary. */
export function buildStruct(
  source: string | number | readonly FieldItem[],
  fieldStock?: FieldStock | null,
): ApprovalFieldConfig[] {
  const items = typeof source === 'object' ? source : (layoutOf(source)?.summary ?? []);
  return items.map((item) => build(item, fieldStock ?? ApprovalFieldDictionary));
}

function build(item: FieldItem, fieldStock: FieldStock): ApprovalFieldConfig {
  const own = typeof item === 'string' ? { fieldName: item } : item;
  const unknown = { title: `[${own.fieldName}]`, type: 'text' } as const;
  if (own.type !== 'row') return { ...unknown, ...copy(fieldStock[own.fieldName]), ...own };
  return { ...unknown, ...own, fields: own.fields?.map((member) => build(member, fieldStock)) };
}

/** Dictionary entries are copied, so that a caller who changes his fields doesn't change the dictionary. */
function copy<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(copy) as Value;
  if (typeof value !== 'object' || !value) return value;
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, copy(part)])) as Value;
}

/** How the detail rows of a kind are shown. */
export function buildDetail(moduleId: string | number): readonly ApprovalDetailLine[] {
  return layoutOf(moduleId)?.detail ?? [];
}
