import type { FormField } from '../form/form-field';
import { toNumber } from '../number/amounts';
import type { ContractRow } from './contract-row';

/**
 * The record once the user has left one of its fields. No amount is below zero, and blanks have a meaning only in texts of
 * several lines.
 */
export function tidyField(record: ContractRow, { kind, key }: FormField<ContractRow>): ContractRow {
  const value = record[key];
  if (kind === 'number') return toNumber(value) < 0 ? { ...record, [key]: '' } : record;
  if (!value || !['text', 'phone'].includes(kind)) return record;
  return { ...record, [key]: String(value).replace(/\s/g, '') };
}
