import { levelText } from '../customer/intent-level';
import { leadResultText } from './lead-result';

/** A lead under either set of names: `short_name_vno` or `shortNameVno`. */
export type AnyLead = object;

/** Servers send 0 or "0" for an empty value. */
export function isSet(value: unknown): boolean {
  return !!value && value !== '0';
}

/** The value of a column, whichever of its two spellings the lead uses. */
export function leadValue(lead: AnyLead, key: string): unknown {
  const otherKey = key.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase());
  const values = lead as Readonly<Record<string, unknown>>;
  return [values[key], values[otherKey]].find(isSet);
}

/** The texts of a lead's row in a list. */
export function leadRow(lead: AnyLead) {
  const text = (...keys: string[]) => String(keys.map((key) => leadValue(lead, key)).find(isSet) ?? '');
  const quantity = text('purpose_quantity');
  const model = text('short_name_vno', 'vehicle_vno') || '无意向车型';
  return {
    name: text('object_name', 'visitor_name'),
    intentLevel: text('intent_level'),
    level: levelText(text('intent_level')) || '无意向级别',
    result: leadResultText(text('visit_result')) || '未知',
    seller: text('seller'),
    vehicle: quantity ? `${model},${quantity}台` : model,
  };
}
