import { layOver } from '../form/changes';
import { toNumber } from '../number/amounts';
import { isGiven, withoutNull } from '../server/records';
import { dayOf, today } from '../time/days';
import { randomUuid } from '../text/random-id';
import type { GroupBudget } from './contract-by-group';
import { findMissing } from './contract-faults';
import { ContractFieldGroups, fieldsOf } from './contract-layouts';
import {
  isLive,
  withTime,
  type CatalogueEntry,
  type Cell,
  type ContractInfo,
  type ContractMode,
  type ContractRow,
  type LoanChargeRow,
  type LoanHeader,
  type LoanRow,
  type VehicleGroup,
} from './contract-row';
import type { Editing } from './editability';
import { mergeRows } from './contract-merge';
import { isCounted } from './loan-figures';

/** A loan budget as it is sent and received: its header, a loan for each vehicle group, and their charges. */
export interface LoanBudgetDocument {
  vw_vehicle_loan_budget_charge_group?: LoanChargeRow[];
  vehicle_loan_budget?: LoanHeader[];
  vw_vehicle_loan_budget_details_group?: LoanRow[];
}

/** A loan budget as the pages work with it. */
export interface LoanBudget {
  /** The document's own row, missing before the first save. Its status, not the loan's, decides what can be done. */
  header?: LoanHeader;
  /** What the form shows and changes: the header's columns, overwritten by those of the loan. */
  budget: LoanRow;
  charges: LoanChargeRow[];
}

const terminated = 30;
const placeholders: unknown[] = [undefined, null, '', 'NewId', 'NewID'];

/** A deposit is paid back to the customer, so its income is also an expense. */
export function isDeposit({ money_type }: LoanChargeRow): boolean {
  return [20, 40].includes(Number(money_type));
}

function isIncomeOnly({ money_type }: LoanChargeRow): boolean {
  return Number(money_type) === 60;
}

export function isStored({ document_no }: LoanRow): boolean {
  return !placeholders.includes(document_no);
}

export function readLoanBudget(document: LoanBudgetDocument, groupId?: unknown): LoanBudget {
  const [header = {}] = document.vehicle_loan_budget ?? [];
  const isOwn = ({ group_id }: ContractRow) => groupId === undefined || String(group_id) === String(groupId);
  const detail = (document.vw_vehicle_loan_budget_details_group ?? []).find(isOwn);
  const charges = (document.vw_vehicle_loan_budget_charge_group ?? []).filter(isOwn);
  return {
    header,
    // Where both rows have a value, that of the vehicle group counts.
    budget: { ...detail, ...header, ...withoutNull(detail) },
    charges: charges.map((row) => ({ ...row, payment_date: dayOf(row.payment_date) })),
  };
}

/** The contract's customer, to whom deposits are paid back. */
export function payeeOf(contract: ContractInfo): LoanChargeRow {
  return {
    object_id: contract.customer_id,
    object_no: contract.customer_no,
    object_name: contract.customer_name,
  };
}

/** Fills in what the contract's form doesn't ask for: the type of the loan, and who gets the deposits back. */
export function completeLoan(loan: LoanBudget, contract: ContractInfo): LoanBudget {
  return {
    ...loan,
    budget: { ...loan.budget, loan_type: loanTypeOf(loan.budget, contract) },
    charges: loan.charges.map((row) =>
      isDeposit(row) && !row.object_name ? { ...row, ...payeeOf(contract) } : row,
    ),
  };
}

const isSameCharge = (row: LoanChargeRow) => (other: LoanChargeRow) => other.self_id === row.self_id;

/** A three-way merge, as `mergeContracts` does it: what was made of `base` here goes over what is stored by now. */
export function mergeLoans(theirs: LoanBudget, base: LoanBudget, mine: LoanBudget): LoanBudget {
  const isAgreed = isAgreedOn(Number(theirs.header?.status));
  return {
    header: theirs.header,
    budget: layOver(theirs.budget, base.budget, mine.budget),
    charges: mergeRows(
      'self_id',
      theirs.charges,
      base.charges,
      mine.charges,
      (row) => removeLoanCharge([row], row, isAgreed)[0],
    ),
  };
}

const loanTypes = [10, 20, 30];

/** The loan's type. A budget without one takes it from its contract. */
export function loanTypeOf({ loan_type }: LoanRow, { buy_type }: ContractInfo): Cell {
  return loan_type || (loanTypes.includes(Number(buy_type)) ? Number(buy_type) : loanTypes[0]);
}

/** A new loan budget, filled with what was entered in the contract. */
export function newLoanBudget(
  contract: ContractInfo,
  group: VehicleGroup,
  { budget: drafted, budgetChargeList }: GroupBudget,
  defaultCharges: readonly CatalogueEntry[] = [],
): LoanBudget {
  const { customer_id, customer_no, customer_name } = contract;
  const budget: LoanRow = {
    opCode: 'CREATE',
    document_no: 'NewID',
    customer_id,
    loan_object_id: customer_id,
    loan_object_no: customer_no,
    loan_object_name: customer_name,
    affiliated_company_id: customer_id,
    affiliated_company_no: customer_no,
    affiliated_company_name: customer_name,
    sale_contract_no: contract.contract_no,
    group_id: group.group_id,
    vno_id: group.vno_id,
    vehicle_price_total: group.vehicle_price_total,
    status: 10,
    rate_type: 10,
    loan_type: loanTypeOf(drafted, contract),
    ...Object.fromEntries(Object.entries(drafted).filter(([, value]) => (value ?? '') !== '')),
  };
  if (!budgetChargeList.length) {
    const unnumbered = { ...budget, document_no: 'NewId' };
    const charges = defaultCharges.map((entry) => ({
      ...entry,
      payment_date: dayOf(entry.payment_date),
      ...newLoanCharge(entry, unnumbered, contract, 10),
    }));
    return { budget, charges };
  }
  const charges = budgetChargeList.map((row): LoanChargeRow => ({
    ...row,
    opCode: 'CREATE',
    expenditure: row.expenditure ?? row.cost,
    payment_date: dayOf(row.payment_date),
  }));
  return { budget, charges };
}

/** The user's rights that count for loan budgets. */
export interface BudgetRights {
  Budget: boolean;
  AdditionalFees: boolean;
  RevokeRecord: boolean;
}

const isAgreedOn = (status: number | undefined) => status === 40 || status === 50;

/** Which of the loan's fields are open: at status 40 its amount and terms, at 50 none, before that all. */
export function budgetEditing(type: ContractMode, status = 10): Editing {
  if (!isAgreedOn(status)) return { type, oneself: false, modifiableField: {} };
  const columns: (keyof LoanRow)[] = [
    'loan_amount',
    'agent_amount',
    'interest_rate',
    'period_number',
    'rate_type',
  ];
  const open = Object.fromEntries(columns.map((column) => [column, true]));
  return { type, oneself: true, modifiableField: { ...open, status } };
}

/** What the user may do with a loan budget at the status of its document. */
export function budgetPermissions(status: number | undefined, rights: BudgetRights) {
  const isDraft = status !== undefined && status <= 20;
  const isAgreed = isAgreedOn(status);
  return {
    mayAlter: isDraft ? rights.Budget : isAgreed && rights.AdditionalFees,
    mayRevoke: status !== undefined && status <= 30 && rights.Budget,
    mayVoid: status === 50 && rights.RevokeRecord,
    maySubmit: status === 10,
    /** Saved charges have been agreed on, and can only be ended. */
    areChargesAgreed: isAgreed,
    /** 20 marks charges that were added after the budget had been submitted. */
    newChargeStatus: isAgreed || (status === 20 && rights.AdditionalFees) ? 20 : 10,
  };
}

export type BudgetPermissions = ReturnType<typeof budgetPermissions>;

/** What the menu of a stored loan budget offers, from top to bottom. */
export function budgetActions(mode: ContractMode, may: BudgetPermissions): string[] {
  const alter = may.mayAlter ? ['修改'] : [];
  if (mode === 'alter') return may.areChargesAgreed ? [] : alter;
  return may.areChargesAgreed
    ? [...(may.mayVoid ? ['作废'] : []), ...alter]
    : [...alter, ...(may.mayRevoke ? ['撤销'] : [])];
}

/** An entry of the catalogue without its usual amounts. */
export function withoutAmounts<Row extends ContractRow>(entry: Row): Row {
  return { ...entry, income: 0, expenditure: 0, loan_amount: 0 };
}

/** A new charge from an entry of the catalogue, or from one of the default charges. */
export function newLoanCharge(
  entry: CatalogueEntry,
  budget: LoanRow,
  contract: ContractInfo,
  status: number,
): LoanChargeRow {
  const row: LoanChargeRow = {
    money_type: entry.money_type ?? 10,
    money_type_meaning: entry.money_type_meaning ?? '一般费用',
    charge_id: entry.charge_id,
    charge_name: entry.charge_name,
    income: entry.income ?? 0,
    expenditure: entry.expenditure ?? 0,
    loan_amount: entry.loan_amount ?? 0,
    opCode: 'CREATE',
    group_id: budget.group_id,
    self_id: randomUuid(),
    charge_group_id: randomUuid(),
    document_no: budget.document_no,
    remark: '',
    status,
  };
  return isDeposit(row) ? { ...row, payment_date: today(), ...payeeOf(contract) } : row;
}

/** Exchanges the charge of a row. Its amounts belonged to the former charge and become 0. */
export function replaceCharge(
  row: LoanChargeRow,
  entry: CatalogueEntry,
  contract: ContractInfo,
): LoanChargeRow {
  const changed = {
    ...row,
    charge_id: entry.charge_id,
    charge_name: entry.charge_name,
    money_type: entry.money_type ?? 10,
    money_type_meaning: entry.money_type_meaning ?? '一般费用',
  };
  return withPayee(withoutAmounts(changed), contract);
}

export function changeMoneyType(
  row: LoanChargeRow,
  money_type: Cell | undefined,
  contract: ContractInfo,
): LoanChargeRow {
  const changed = { ...row, money_type };
  if (isIncomeOnly(changed)) return { ...changed, expenditure: null, loan_amount: null };
  if (!isDeposit(changed)) return changed;
  const income = Math.max(0, toNumber(row.income));
  return { ...changed, payment_date: today(), ...payeeOf(contract), income, expenditure: income };
}

function withPayee(row: LoanChargeRow, contract: ContractInfo): LoanChargeRow {
  return isDeposit(row) ? { ...row, ...payeeOf(contract) } : row;
}

/** Empties a 0 when its field is entered, so that the user needn't delete it first. */
export function withoutZero<Row extends object>(record: Row, column: keyof Row): Row {
  return Number(record[column]) === 0 ? { ...record, [column]: '' } : record;
}

const amounts = ['income', 'expenditure', 'loan_amount'] as const;

/** Completes a charge once one of its fields is left. */
export function finishCharge(
  row: LoanChargeRow,
  column: keyof LoanChargeRow,
  contract: ContractInfo,
): LoanChargeRow {
  const changed = withPayee(row, contract);
  const own = amounts.find((name) => name === column);
  if (!own) return changed;
  const amount = toNumber(row[own]) < 0 ? 0 : row[own];
  const isPassedOn = isDeposit(row) && own === 'income';
  return { ...changed, [own]: amount, ...(isPassedOn && { expenditure: amount }) };
}

/** A charge that was agreed on is ended, but stays in the document. One that has been reimbursed can't be removed. */
export function removeLoanCharge(
  charges: readonly LoanChargeRow[],
  row: LoanChargeRow,
  isAgreed: boolean,
): LoanChargeRow[] {
  const isMeant = isSameCharge(row);
  if (row.opCode === 'CREATE') return charges.filter((other) => !isMeant(other));
  if (isGiven(row.is_reimbursed)) return [...charges];
  const change: LoanChargeRow = isAgreed ? { opCode: 'UPDATE', status: terminated } : { opCode: 'DELETE' };
  return charges.map((other) => (isMeant(other) ? { ...other, ...change } : other));
}

/** Whether the charge of a row can be exchanged while the budget is edited. */
export function isReplaceable(row: LoanChargeRow, isAgreed: boolean): boolean {
  return isCounted(row) && (!isAgreed || row.opCode === 'CREATE');
}

/** Whether a field of a charge is open while the budget is edited. */
export function isChargeOpen(row: LoanChargeRow, column: keyof LoanChargeRow, isAgreed: boolean): boolean {
  if (!isLive(row) || (isAgreed && row.opCode !== 'CREATE')) return false;
  return !isIncomeOnly(row) || column === 'income' || column === 'money_type';
}

const isNothing = (value: unknown) => !toNumber(value);

interface BudgetFault {
  message: string;
  /** The charge that is at fault. */
  charge?: LoanChargeRow;
}

export function findBudgetFault({ budget, charges }: LoanBudget): BudgetFault | undefined {
  const missing = findMissing(fieldsOf(ContractFieldGroups.budgets), budget);
  if (missing) return { message: missing };
  for (const charge of charges.filter(isCounted)) {
    const message = findChargeFault(charge);
    if (message) return { message, charge };
  }
  return undefined;
}

function findChargeFault(row: LoanChargeRow): string | undefined {
  if (isDeposit(row) && !row.object_name) return '费用类型为保证金或续保押金时，应付对象不能为空';
  if (isDeposit(row) && isNothing(row.expenditure)) return '费用明细中支出不能为0';
  if (!row.payment_date && !isNothing(row.expenditure)) return '应付日期不能为空';
  if (isNothing(row.income) && isNothing(row.expenditure)) return '费用明细中收入和支出不能同时为空';
  return undefined;
}

const chargeDefaults: LoanChargeRow = {
  self_id: undefined,
  group_id: '',
  charge_id: 0,
  object_id: null,
  payment_date: null,
  money_type: 10,
  income: 0,
  loan_amount: 0,
  expenditure: 0,
  remark: '',
  object_name: undefined,
  status: 10,
  document_no: 'NewId',
  abort_reason: '',
  abort_person_id: '',
  charge_group_id: null,
};

const detailDefaults: LoanRow = {
  group_id: undefined,
  document_no: '',
  vno_id: '',
  loan_amount: null,
  remark: null,
  status: 0,
  agent_amount: 0,
  interest_rate: 0,
  period_number: 0,
  month_pay: 0,
  rate_type: '等额本息',
  interest: 0,
  vehicle_price_total: undefined,
};

const borrowerColumns = ['loan_object_id', 'loan_object_no', 'loan_object_name', 'loan_type'] as const;

function fill(record: object, defaults: object): object {
  const held = new Map(Object.entries(record));
  return Object.fromEntries(
    Object.entries(defaults).map(([column, otherwise]) => [column, held.get(column) || otherwise]),
  );
}

const headerDefaults: LoanHeader = {
  remark: '',
  loan_type: undefined,
  customer_id: undefined,
  loan_object_id: 0,
  sale_contract_no: undefined,
};

/** What a save sends. A budget without a number is new to the server. */
export function buildLoanBudget({ header, budget, charges }: LoanBudget): LoanBudgetDocument {
  const isNew = !isStored(budget);
  const opCode = isNew ? 'CREATE' : 'UPDATE';
  const document_no = isNew ? 'NewId' : budget.document_no;
  const own = isNew
    ? fill(budget, headerDefaults)
    : { ...header, ...Object.fromEntries(borrowerColumns.map((column) => [column, budget[column]])) };
  return {
    vw_vehicle_loan_budget_charge_group: charges.map((row) => ({
      ...fill(row, chargeDefaults),
      opCode: isNew ? opCode : (row.opCode ?? 'UPDATE'),
      payment_date: withTime(row.payment_date) || null,
      object_no: row.customer_no,
    })),
    vehicle_loan_budget: [{ ...own, opCode, document_no, loan_mode: budget.loan_mode || 10 }],
    vw_vehicle_loan_budget_details_group: [{ ...fill(budget, detailDefaults), opCode, document_no }],
  };
}
