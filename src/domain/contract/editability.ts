import type { ContractInfo, ContractMode, ContractRow } from './contract-row';
import type { FieldDef } from './field-definitions';

/** Who looks at a contract, and how. */
export interface Editing {
  type: ContractMode;
  /** The user isn't the seller, and may only assign vehicles. */
  oneself: boolean;
  /**
   * The contract's `status` and `contract_status`, and true for each column that stays open although these lock the
   * contract.
   */
  modifiableField: Readonly<Record<string, unknown>>;
}

/** A new record can always be filled in, whatever the contract's status. */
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
  // `isDisabled` on a field with a picker only means that nothing can be typed there.
  return !oneself && (!field?.isDisabled || !!field.component);
}

/** Whether a contract can still be changed as it could be before a colleague's change. */
export function isOpenAlike(before: ContractInfo, now: ContractInfo): boolean {
  const isChangeable = (info: ContractInfo) =>
    isOpen({ type: 'alter', oneself: false, modifiableField: { ...info } });
  return Number(now.status) <= 50 && isChangeable(before) === isChangeable(now);
}
