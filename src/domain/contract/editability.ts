import type { ContractMode, ContractRow } from './contract-row';
import type { FieldDef } from './field-definitions';

/** Who looks at a contract, and how. */
export interface Editing {
  type: ContractMode;
  /** Somebody else than the seller, who may only supply vehicles. */
  oneself: boolean;
  /** How far the contract has got, and the columns that stay open nevertheless. */
  modifiableField: Readonly<Record<string, unknown>>;
}

/** What was added a moment ago has still to be filled in, however far the contract has got. */
export function editingOf(record: ContractRow | undefined, editing: Editing): Editing {
  return record?.opCode === 'CREATE' ? { ...editing, modifiableField: {} } : editing;
}

/** Whether a field, or without one a row of costs, can be changed. */
export function isOpen({ type, oneself, modifiableField }: Editing, field?: FieldDef): boolean {
  if (type === 'check') return false;
  const status = Number(modifiableField['status']);
  if (status === 50) {
    if (field?.fieldName === 'appointed_time') return false;
  } else if (status > 30 || Number(modifiableField['contract_status']) === 2) {
    return !!field && modifiableField[field.fieldName] === true;
  }
  // What a picker writes can't be typed, which is all that `isDisabled` says of such a field.
  return !oneself && (!field?.isDisabled || !!field.component);
}

/** Whether what was typed into a contract as it stood before can be typed into it as it stands now. */
export function isOpenAlike(before: ContractRow, now: ContractRow): boolean {
  const isChangeable = (modifiableField: ContractRow) =>
    isOpen({ type: 'alter', oneself: false, modifiableField });
  return Number(now['status']) <= 50 && isChangeable(before) === isChangeable(now);
}
