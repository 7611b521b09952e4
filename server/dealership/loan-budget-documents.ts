import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import type { ApprovalBoard } from '../../src/domain/approval/board';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { budgetMoneyTypes, defaultBudgetCharges } from '../seed/contract-lists';
import { findApproval, statuses, takesPart, type ApprovalKind } from './approval-store';
import { isAllowed, type Company } from './company';
import { Envelope, Refusal, type Call, type Endpoint } from './endpoint';
import { malformed, readRecord, recordsOf, textOf, type JsonRecord } from './json';
import {
  budgetColumns,
  budgetsOfContract,
  chargeColumns,
  newNumber,
  pickColumns,
  readBudget,
} from './loan-budgets';
import type { Row } from './tables';
import { now } from './times';

const amount = (value: unknown) => Number(value) || 0;

/** Agreed on: what changes from here on is an addition. */
const agreedFrom = 40;

function findContract({ tables }: Company, budget: Row): Row | undefined {
  return tables.vehicle_sale_contracts.find((row) => row['contract_no'] === budget['sale_contract_no']);
}

function isOwn(company: Company, budget: Row, userId: string): boolean {
  return findContract(company, budget)?.['seller_id'] === userId;
}

function guardChange({ company, user }: Call, budget: Row): void {
  const { AdditionalFees, Budget } = PopedomCodes.Budget;
  const isAddition = Number(budget['status']) >= agreedFrom;
  const right = isAddition || !isOwn(company, budget, user!.extend.userId) ? AdditionalFees : Budget;
  if (!isAllowed(user, right)) throw new Refusal('您没有修改此预算单的权限');
}

export const loanBudgetKind: ApprovalKind<Row> = {
  moduleId: '101803',
  moduleName: '贷款预算',
  find: ({ tables }, documentNo) =>
    tables.vehicle_loan_budgets.find((budget) => budget['document_no'] === documentNo),
  summarise: ({ loan_amount, loan_object_name }) => ({
    amountTotal: loan_amount,
    loanObjectName: loan_object_name as string,
  }),
  describe(budget) {
    const board: ApprovalBoard = {
      docTitle: { title: '贷款预算' },
      fields: [
        ['贷款人', budget['loan_object_name']],
        ['贷款金额', budget['loan_amount']],
        ['期数', budget['period_number']],
        ['利率(%)', budget['interest_rate']],
      ].map(([label, value]) => ({ itemType: 'Property', label: String(label), value })),
    };
    return { board };
  },
  guard(budget, change, { company, user, params }) {
    const modifyTime = params.get('modifyTime');
    if (modifyTime && modifyTime !== budget['modify_time'])
      throw new Refusal('预算单已被他人修改，请重新打开');
    const status = Number(budget['status']);
    if (change === statuses.submitted) return;
    const right = change === statuses.voided ? PopedomCodes.Budget.RevokeRecord : PopedomCodes.Budget.Budget;
    if (!isAllowed(user, right)) throw new Refusal('您没有此权限');
    if (change === statuses.revoked && !isOwn(company, budget, user!.extend.userId))
      throw new Refusal('只有销售员可以撤销预算单');
    if (change === statuses.voided ? status !== statuses.agreed : status > statuses.waiting)
      throw new Refusal('预算单当前状态不能进行此操作');
  },
};

/** Saves a loan budget with its charges, all of it or nothing. */
function saveLoanBudget(call: Call): Envelope {
  const { company, params, user } = call;
  const { tables } = company;
  const sent = readRecord(params.get('jsonData'));
  const [header] = recordsOf(sent, 'vehicle_loan_budget');
  const [detail] = recordsOf(sent, 'vw_vehicle_loan_budget_details_group');
  if (!header || !detail) throw new Refusal(malformed);
  const before = findStored(company, header, detail, user!.extend.userId);
  const contractNo = textOf(header, 'sale_contract_no') || String(before?.['sale_contract_no'] ?? '');
  const owner: Row = before ?? { sale_contract_no: contractNo, status: statuses.draft };
  const contract = findContract(company, owner);
  if (!contract) throw new Refusal('合同不存在，请保存合同后再新建消贷预算单');
  guardChange(call, owner);

  const document_no = String(before?.['document_no'] ?? newNumber(tables.vehicle_loan_budgets));
  const isRefused = Number(before?.['status']) === statuses.refused;
  const borrower = {
    affiliated_company_id: header['loan_object_id'],
    affiliated_company_no: header['loan_object_no'],
    affiliated_company_name: header['loan_object_name'],
  };
  const budget: Row = {
    ...(before ? {} : pickColumns(borrower, budgetColumns)),
    ...before,
    ...pickColumns(detail, budgetColumns),
    ...pickColumns(header, [
      'loan_mode',
      'loan_type',
      'loan_object_id',
      'loan_object_no',
      'loan_object_name',
    ]),
    document_no,
    sale_contract_no: contractNo,
    status: !before || isRefused ? statuses.draft : before['status'],
    detail_status: before?.['detail_status'] ?? 10,
    modify_time: now(),
  };
  const charges = changeCharges(tables.vehicle_loan_budget_charges, sent, document_no);
  tables.vehicle_loan_budget_charges = charges;
  if (before) tables.vehicle_loan_budgets[tables.vehicle_loan_budgets.indexOf(before)] = budget;
  else tables.vehicle_loan_budgets.push(budget);
  contract['modify_time'] = now();
  return new Envelope(readBudget(company, budget));
}

/** A new budget for a group that has one is a retry, while nobody else has seen it. */
function findStored(
  company: Company,
  header: JsonRecord,
  detail: JsonRecord,
  userId: string,
): Row | undefined {
  if (header['opCode'] === 'CREATE') {
    const contractNo = textOf(header, 'sale_contract_no');
    const known = budgetsOfContract(company, contractNo).find(
      (budget) => budget['group_id'] === detail['group_id'],
    );
    if (known && (Number(known['status']) !== statuses.draft || !isOwn(company, known, userId)))
      throw new Refusal('该车型分组已有消贷预算单');
    return known;
  }
  const before = loanBudgetKind.find(company, textOf(header, 'document_no'));
  if (!before) throw new Refusal('预算单不存在');
  const stateOf = (status: unknown) =>
    Number(status) === statuses.refused ? statuses.draft : Number(status);
  if (stateOf(header['status']) !== stateOf(before['status']))
    throw new Refusal('预算单状态已改变，请重新打开');
  return before;
}

function changeCharges(stored: readonly Row[], sent: JsonRecord, document_no: string): Row[] {
  const charges = [...stored];
  for (const record of recordsOf(sent, 'vw_vehicle_loan_budget_charge_group')) {
    const index = charges.findIndex((row) => row['self_id'] === record['self_id']);
    const before = charges[index];
    if (before && before['document_no'] !== document_no) throw new Refusal('费用属于其他预算单，无法保存');
    const isGone = record['opCode'] === 'DELETE' || Number(record['status']) === 30;
    if (before?.['is_reimbursed'] && isGone && Number(before['status']) !== 30)
      throw new Refusal('该费用已报销，不能删除或终止');
    if (record['opCode'] === 'DELETE') {
      if (before) charges.splice(index, 1);
      continue;
    }
    const moneyType = budgetMoneyTypes.find(({ code }) => code === Number(record['money_type']));
    const row: Row = {
      ...before,
      ...pickColumns(record, chargeColumns),
      expenditure: amount(record['expenditure']),
      charge_name: before?.['charge_name'] ?? nameOf(record['charge_id']),
      money_type_meaning: moneyType?.meaning,
      document_no,
    };
    if (before) charges[index] = row;
    else charges.push(row);
  }
  return charges;
}

function nameOf(chargeId: unknown): string | undefined {
  return defaultBudgetCharges.all.find(({ charge_id }) => charge_id === Number(chargeId))?.charge_name;
}

function monthPay({ params }: Call): Envelope {
  const sent = readRecord(params.get('jsonData'));
  const loan = ['loan_amount', 'agent_amount', 'charge_loan_amount'].reduce(
    (sum, key) => sum + amount(sent[key]),
    0,
  );
  const [rate, periods] = [amount(sent['interest_rate']) / 1200, amount(sent['period_number'])];
  if (!(loan > 0) || !(periods > 0)) throw new Refusal('贷款金额和期数必须大于0');
  const cents = (value: number) => Math.round(value * 100) / 100;
  const type = amount(sent['rate_type']);
  if (type === 20) {
    const interest = (loan * rate * (periods + 1)) / 2;
    return new Envelope({ month_pay: cents(loan / periods + loan * rate), interest: cents(interest) });
  }
  if (type === 30) {
    const interest = loan * rate * periods;
    return new Envelope({ month_pay: cents((loan + interest) / periods), interest: cents(interest) });
  }
  const growth = (1 + rate) ** periods;
  const pay = rate ? (loan * rate * growth) / (growth - 1) : loan / periods;
  return new Envelope({ month_pay: cents(pay), interest: cents(pay * periods - loan) });
}

function detailOf({ company, params, user }: Call): Envelope {
  const budget = loanBudgetKind.find(company, params.get('documentNo') ?? '');
  if (!budget) throw new Refusal('预算单不存在');
  const { AdditionalFees, Budget } = PopedomCodes.Budget;
  const mayRead =
    isOwn(company, budget, user!.extend.userId) ||
    [AdditionalFees, Budget].some((code) => isAllowed(user, code)) ||
    takesPart(findApproval(company, loanBudgetKind, String(budget['document_no'])), user);
  if (!mayRead) throw new Refusal('您没有查看此预算单的权限');
  return new Envelope(readBudget(company, budget));
}

const { Budget } = ApiEndpoints;

export const loanBudgetEndpoints: Endpoint[] = [
  {
    path: Budget.GetInitData,
    answer: () =>
      new Envelope({ money_type: budgetMoneyTypes, default_charge_catalog: defaultBudgetCharges.first }),
  },
  { path: Budget.GetLoanBudgetDetail, answer: detailOf },
  { path: Budget.SaveLoanBudget, answer: saveLoanBudget },
  { path: Budget.CalculationMonthPay, answer: monthPay },
];
