import { budgetMoneyTypes, contractInitData } from '../seed/contract-lists';
import { amount, cents, sum } from './amounts';
import { statuses } from './approval-store';
import { changedBy } from './changes';
import type { Company } from './company';
import type { ContractPart } from './contract-document';
import { readColumns, type SentColumns } from './documents';
import { Refusal, type Call } from './endpoint';
import { malformed, recordsOf, type JsonRecord } from './json';
import type { Row, Tables } from './tables';

/** The columns that users fill in, in a loan budget and in its contract. */
const typedColumns = [
  'loan_amount',
  'agent_amount',
  'rate_type',
  'interest_rate',
  'period_number',
  'loan_object_id',
  'affiliated_company_id',
];

const codesOf = (codes: readonly { code: number | string }[]) => codes.map(({ code }) => code);

export const budgetColumns: SentColumns = {
  columns: {
    text: [
      'sale_loan_budget_id',
      'group_id',
      'customer_id',
      'loan_object_id',
      'loan_object_no',
      'loan_object_name',
      'affiliated_company_id',
      'affiliated_company_no',
      'affiliated_company_name',
      'remark',
    ],
    number: ['vno_id', 'loan_mode', 'loan_type', 'rate_type'],
    quantity: [
      'loan_amount',
      'agent_amount',
      'interest_rate',
      'period_number',
      'vehicle_price_total',
      'interest',
      'month_pay',
    ],
  },
  codes: { loan_type: [10, 20, 30], rate_type: codesOf(contractInitData.slc_rate_type) },
};

/** The status of a charge that was dropped after its approval. */
export const terminated = 30;

/** In contracts, the column `expenditure` is called `cost`. */
export const chargeColumns: SentColumns = {
  columns: {
    text: [
      'group_id',
      'charge_group_id',
      'charge_name',
      'object_id',
      'object_no',
      'object_name',
      'remark',
      'abort_reason',
      'abort_person_id',
    ],
    number: ['charge_id', 'money_type', 'status'],
    quantity: ['income', 'loan_amount', 'expenditure', 'cost'],
    time: ['payment_date'],
  },
  codes: { money_type: codesOf(budgetMoneyTypes), status: [10, 20, terminated] },
};

/** If no way to calculate the interest was chosen, phones send the name of the usual one instead of its code. */
export function readLoan(record: JsonRecord): Row {
  const rate = contractInitData.slc_rate_type.find(({ meaning }) => meaning === record['rate_type']);
  return readColumns(rate ? { ...record, rate_type: rate.code } : record, budgetColumns);
}

export function readCharge(record: JsonRecord): Row {
  const { cost, expenditure, ...row } = readColumns(record, chargeColumns);
  return { ...row, expenditure: expenditure ?? cost ?? 0 };
}

/** Gives a number that no loan budget has had. Submitted budgets that were deleted are still among the approvals. */
export function newNumber({ approvals, tables }: Company, budgets = tables.vehicle_loan_budgets): string {
  const known = [...budgets.map(({ document_no }) => document_no), ...approvals.map((one) => one.documentNo)];
  const numbers = known.filter((number) => /^XD\d+$/.test(String(number)));
  return `XD${Math.max(30_000, ...numbers.map((number) => Number(String(number).slice(2)))) + 1}`;
}

/** The loan budgets that count for a contract. A revoked or voided one can be replaced by a new one. */
export function budgetsOfContract({ tables }: Company, contractNo: Row[string]): Row[] {
  return tables.vehicle_loan_budgets.filter(
    (budget) => budget['sale_contract_no'] === contractNo && Number(budget['status']) < statuses.revoked,
  );
}

/** The totals of a loan. They are calculated whenever it is read, whatever a phone has sent. */
export function figuresOf({ tables }: Company, budget: Row) {
  const charges = tables.vehicle_loan_budget_charges.filter(
    (charge) => charge['document_no'] === budget['document_no'],
  );
  const live = charges.filter((charge) => Number(charge['status']) !== terminated);
  const total = (column: string) => live.reduce((sum, charge) => sum + amount(charge[column]), 0);
  const own = amount(budget['vehicle_price_total']) - amount(budget['loan_amount']);
  const rest = total('income') - total('loan_amount');
  return {
    charges,
    figures: {
      vehicle_first_pay: cents(own),
      charge_first_pay: cents(rest),
      first_pay_tot: cents(own + rest),
      charge_loan_amount: cents(total('loan_amount')),
      loan_amount_all: cents(amount(budget['loan_amount']) + total('loan_amount')),
    },
  };
}

/** Refuses a loan that is higher than the price of the vehicles with all their extras. */
export function refuseLoan(loan: Row, parts: Pick<Tables, ContractPart>): void {
  const own = (name: ContractPart) => parts[name].filter((row) => row['group_id'] === loan['group_id']);
  const [group] = own('vehicle_sale_contract_detail_groups');
  const price =
    amount(group?.['vehicle_price']) +
    sum(own('vehicle_sale_contract_item_groups'), 'income') +
    sum(own('vehicle_sale_contract_insurance_groups'), 'category_income') +
    sum(own('vehicle_sale_contract_charge_groups'), 'income');
  const total = cents(price * amount(group?.['vehicle_quantity']));
  if (amount(loan['loan_amount']) > total) throw new Refusal(`贷款金额不能大于车款合计${total}`);
}

/** A contract's loan budgets in the two forms that its readers know. */
export function contractBudgets(company: Company, contractNo: string) {
  const budgets = budgetsOfContract(company, contractNo).map((budget) => {
    const { charges, figures } = figuresOf(company, budget);
    return { row: { ...budget, ...figures } as Row, charges };
  });
  const charges = budgets.flatMap((budget) => budget.charges);
  return {
    vehicle_sale_loan_budget: budgets.map(({ row }) => ({ ...row, self_id: row['vno_id'] })),
    vehicle_sale_loan_budget_charge: charges.map(({ expenditure, ...charge }) => ({
      ...charge,
      cost: expenditure,
    })),
    vw_vehicle_loan_budget_details_group: budgets.map(({ row }) => row),
    vw_vehicle_loan_budget_charge_group: charges,
  };
}

const headerColumns = [
  'document_no',
  'remark',
  'loan_mode',
  'loan_type',
  'customer_id',
  'loan_object_id',
  'loan_object_no',
  'loan_object_name',
  'sale_contract_no',
  'status',
  'modify_time',
];

/** A loan budget as its own page reads it. The `status` of the loan in it is another one, which no client uses. */
export function readBudget(company: Company, budget: Row) {
  const { charges, figures } = figuresOf(company, budget);
  return {
    vehicle_loan_budget: [
      Object.fromEntries(headerColumns.map((column) => [column, budget[column] ?? null])),
    ],
    vw_vehicle_loan_budget_details_group: [{ ...budget, ...figures, status: budget['detail_status'] }],
    vw_vehicle_loan_budget_charge_group: charges,
  };
}

const changedElsewhere = '消贷预算已在审批，请在消贷预算单中修改';

/** Whether a charge, as a contract sends it, differs from the stored one. */
function isChanged(sent: JsonRecord, stored: readonly Row[]): boolean {
  const before = stored.find((row) => row['self_id'] === sent['self_id']);
  if (!before || sent['opCode'] === 'DELETE') return !!before || sent['opCode'] !== 'DELETE';
  const amounts = ['income', 'loan_amount'].some((column) => amount(sent[column]) !== amount(before[column]));
  return amounts || amount(sent['cost']) !== amount(before['expenditure']);
}

/**
 * Applies the changes of loan budgets that are saved with their contract. Once an approver has decided on a budget, it
 * can only be changed on its own page, and the save is refused.
 */
export function saveContractBudgets(
  call: Call,
  sent: JsonRecord,
  contract_no: string,
  parts: Pick<Tables, ContractPart>,
  isNew: boolean,
) {
  const { tables } = call.company;
  const budgets = [...tables.vehicle_loan_budgets];
  const charges = [...tables.vehicle_loan_budget_charges];
  const remove = (budget: Row) => {
    if (Number(budget['status']) >= statuses.waiting) throw new Refusal('消贷预算已在审批，不能删除');
    budgets.splice(budgets.indexOf(budget), 1);
    charges.splice(
      0,
      charges.length,
      ...charges.filter((row) => row['document_no'] !== budget['document_no']),
    );
  };
  const stored = budgetsOfContract(call.company, contract_no);
  if (isNew) stored.splice(0).forEach(remove);
  for (const record of recordsOf(sent, 'vehicle_sale_loan_budget')) {
    const before = stored.find((budget) => budget['group_id'] === record['group_id']);
    if (record['opCode'] === 'DELETE') {
      if (before) remove(before);
      continue;
    }
    const own = recordsOf(sent, 'vehicle_sale_loan_budget_charge').filter(
      (charge) => charge['group_id'] === record['group_id'],
    );
    const loan = readLoan(record);
    if (before && Number(before['status']) >= statuses.waiting) {
      if (typedColumns.some((column) => String(loan[column] ?? '') !== String(before[column] ?? '')))
        throw new Refusal(changedElsewhere);
      if (own.some((charge) => isChanged(charge, charges))) throw new Refusal(changedElsewhere);
      continue;
    }
    const document_no = String(before?.['document_no'] ?? newNumber(call.company, budgets));
    const row: Row = {
      ...before,
      ...loan,
      document_no,
      sale_contract_no: contract_no,
      status: before?.['status'] ?? statuses.draft,
      detail_status: before?.['detail_status'] ?? 10,
      ...changedBy(call.user!.extend.userId, before),
    };
    refuseLoan(row, parts);
    if (before) budgets[budgets.indexOf(before)] = row;
    else budgets.push(row);
    for (const charge of own) {
      if (typeof charge['self_id'] !== 'string') throw new Refusal(malformed);
      const index = charges.findIndex((other) => other['self_id'] === charge['self_id']);
      if (index >= 0 && charges[index]['document_no'] !== document_no)
        throw new Refusal('记录属于其他合同，无法保存');
      if (charge['opCode'] === 'DELETE') {
        if (index >= 0) charges.splice(index, 1);
        continue;
      }
      const changed = {
        ...charges[index],
        ...readCharge(charge),
        self_id: charge['self_id'],
        document_no,
      };
      if (index < 0) charges.push(changed);
      else charges[index] = changed;
    }
  }
  const groupIds = new Set(parts.vehicle_sale_contract_detail_groups.map((group) => group['group_id']));
  const isLive = (budget: Row) => Number(budget['status']) < statuses.revoked;
  for (const budget of budgets.filter((row) => row['sale_contract_no'] === contract_no && isLive(row))) {
    if (!groupIds.has(budget['group_id'])) remove(budget);
  }
  return { vehicle_loan_budgets: budgets, vehicle_loan_budget_charges: charges };
}
