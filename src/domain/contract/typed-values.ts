import type { FormField } from '../form/form-field';
import { toNumber } from '../number/amounts';
import type { ContractRow } from './contract-row';

/** A typed amount: nothing but digits and a point, and never below zero. Chinese keyboards have wide ones too. */
export function tidyAmount(value: unknown): string {
  const text = String(value ?? '')
    .normalize('NFKC')
    .replace(/[,\s]/g, '');
  return toNumber(text) > 0 || Number(text) === 0 ? text : '';
}

/** The record once the user has left one of its fields. Blanks have a meaning only in texts of several lines. */
export function tidyField(record: ContractRow, { kind, key }: FormField<ContractRow>): ContractRow {
  const value = record[key];
  if (!value || !['text', 'number', 'phone'].includes(kind)) return record;
  return { ...record, [key]: kind === 'number' ? tidyAmount(value) : String(value).replace(/\s/g, '') };
}
