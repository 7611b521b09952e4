/*
 * Answers the requests for loan budgets and tells the approval code, through `loanBudgetKind`, how
 * to find, show and guard one. A save goes from the sent JSON through `findStored`, the checks of
 * right, age and status, and a merge of the open columns, to `changeCharges`. The tables are
 * replaced only after the last check, so a `Refusal` leaves them as they were. Approval changes
 * and saves share `guardRight` and `refuseStale`, while reading has a wider rule in `detailOf`.
 * The payment calculation stores nothing.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import type { ApprovalBoard } from '../../src/domain/approval/board';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { budgetMoneyTypes, defaultBudgetCharges } from '../seed/contract-lists';
import { amount, cents } from './amounts';
import { findApproval, statuses, takesPart } from './approval-store';
import { changedBy, isAsRead } from './changes';
import { isAllowed, type ApprovalKind, type Company } from './company';
import { Envelope, Refusal, type Call, type Endpoint } from './endpoint';
import { malformed, readRecord, recordsOf, textOf, type JsonRecord } from './json';
import {
  budgetsOfContract,
  newNumber,
  readBudget,
  readCharge,
  readLoan,
  refuseLoan,
  terminated,
} from './loan-budgets';
import type { Row } from './tables';

/** From this status on, a loan budget is approved, and changes are additions. */
const agreedFrom = 40;

/**
 * The columns of an approved loan that can still be changed, by its status, with those that are calculated from them.
 */
const openWhenAgreed: Partial<Record<number, string[]>> = {
  40: ['loan_amount', 'rate_type', 'interest_rate', 'period_number', 'month_pay', 'interest'],
  50: ['month_pay', 'interest'],
};

/**
 * Returns undefined if the contract is gone. `isOwn` is then false, so that the budget counts as a
 * colleague's.
 */
function findContract({ tables }: Company, budget: Row): Row | undefined {
  return tables.vehicle_sale_contracts.find((row) => row['contract_no'] === budget['sale_contract_no']);
}

function isOwn(company: Company, budget: Row, userId: string): boolean {
  return findContract(company, budget)?.['seller_id'] === userId;
}

/**
 * Sellers may change their own loan budgets until these are approved. Later additions, and colleagues' budgets, need
 * the right `AdditionalFees`.
 */
function guardRight({ company, user }: Call, budget: Row): void {
  // A draft on the user's own contract needs `Budget`. The same budget at status 40, or a draft on
  // a colleague's contract, needs `AdditionalFees`.
  const { AdditionalFees, Budget } = PopedomCodes.Budget;
  const isAddition = Number(budget['status']) >= agreedFrom;
  const right = isAddition || !isOwn(company, budget, user!.extend.userId) ? AdditionalFees : Budget;
  if (!isAllowed(user, right)) throw new Refusal('您没有修改此预算单的权限');
}

/**
 * The time is the one that the client got when it read the budget: text from the parameters of an
 * approval command, or a value from the JSON of a save.
 */
function refuseStale(budget: Row, readTime: unknown): void {
  if (!isAsRead(budget, readTime)) throw new Refusal('预算单已被他人修改，请重新打开');
}

export const loanBudgetKind: ApprovalKind<Row> = {
  moduleId: '101803',
  moduleName: '贷款预算',
  // Gives the row of the table itself, not a copy. `saveLoanBudget` depends on this when it looks
  // up the row's position with `indexOf`.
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
  guard(budget, change, call) {
    const { user, params } = call;
    refuseStale(budget, params.get('modifyTime'));
    const status = Number(budget['status']);
    // Voiding has its own right and returns before `guardRight`, so neither ownership nor
    // `AdditionalFees` matters. The check for a stale copy above still applies.
    if (change === statuses.voided) {
      if (!isAllowed(user, PopedomCodes.Budget.RevokeRecord)) throw new Refusal('您没有作废此预算单的权限');
      if (status !== statuses.agreed) throw new Refusal('预算单当前状态不能作废');
      return;
    }
    guardRight(call, budget);
    if (change === statuses.revoked && status > statuses.waiting) throw new Refusal('预算单当前状态不能撤销');
  },
};

/** Saves a loan budget with its charges, all of it or nothing. */
function saveLoanBudget(call: Call): Envelope {
  const { company, params, user } = call;
  const { tables } = company;
  const { userId } = user!.extend;
  const jsonData = params.get('jsonData') ?? '';
  // A repeated submission is recognised by the user and the exact text. It gets the budget as it
  // is now, and nothing is written. This must come before the check for a stale copy, since the
  // first submission has already changed the modify time and the repeat would be refused.
  const repeated = loanBudgetKind.find(company, company.saves.get(userId + jsonData) ?? '');
  if (repeated) return new Envelope(readBudget(company, repeated));
  const sent = readRecord(jsonData);
  const [header] = recordsOf(sent, 'vehicle_loan_budget');
  const [detail] = recordsOf(sent, 'vw_vehicle_loan_budget_details_group');
  if (!header || !detail) throw new Refusal(malformed);
  const before = findStored(company, header, detail, userId);
  const group_id = textOf(detail, 'group_id');
  // A new budget has no row yet, so a provisional one with the sent contract and group lets the
  // checks below work alike for both cases. For a stored budget, the contract number that was sent
  // is ignored.
  const owner: Row = before ?? {
    sale_contract_no: textOf(header, 'sale_contract_no'),
    group_id,
    status: statuses.draft,
  };
  const contract = findContract(company, owner);
  const isOfContract = (group: Row) =>
    group['contract_no'] === contract?.['contract_no'] && group['group_id'] === group_id;
  if (!contract || !tables.vehicle_sale_contract_detail_groups.some(isOfContract))
    throw new Refusal('合同不存在，请保存合同后再新建消贷预算单');
  guardRight(call, owner);
  const isNew = header['opCode'] === 'CREATE';
  // A retried CREATE skips this check. `findStored` has already made sure that this user was the
  // last to change the draft.
  if (before && !isNew) refuseStale(before, header['modify_time']);
  // The status comes from the stored row, never from the phone, because it decides which columns
  // are open.
  const status = Number(owner['status']);
  const isAgreed = status >= agreedFrom;
  if (status > statuses.submitted && !openWhenAgreed[status]) throw new Refusal('预算单当前状态不能修改');

  const document_no = String(before?.['document_no'] ?? newNumber(company));
  // Later spreads win, so the order matters: stored values, then the open columns of the loan,
  // then the header and borrower, and last what the server decides itself. Before approval
  // `openWhenAgreed[status]` is undefined, and `pickColumns` then takes every column. At 50 it
  // takes only `month_pay` and `interest`, so a sent `loan_amount` of 1 leaves a stored 89000
  // alone.
  const budget: Row = {
    ...owner,
    ...pickColumns(readLoan(detail), openWhenAgreed[status]),
    ...(isAgreed ? {} : pickColumns(readLoan(header), isNew ? typeColumns : headerColumns)),
    ...(isNew ? borrowerOf(company, contract, header['loan_object_id']) : {}),
    document_no,
    user_id: owner['user_id'] ?? userId,
    status: status === statuses.refused ? statuses.draft : status,
    detail_status: owner['detail_status'] ?? 10,
    ...changedBy(userId, before),
  };
  refuseLoan(budget, tables);
  // A retried CREATE replaces the charges of the first attempt. If they were kept, charges that
  // the phone now sends under other ids would be added to them.
  const stored = tables.vehicle_loan_budget_charges.filter(
    (charge) => !isNew || charge['document_no'] !== document_no,
  );
  // `changeCharges` can still refuse, but it works on a copy, and the assignment happens only once
  // it has returned. Keep all writes from here on.
  tables.vehicle_loan_budget_charges = changeCharges(stored, sent, document_no, isAgreed);
  if (before) tables.vehicle_loan_budgets[tables.vehicle_loan_budgets.indexOf(before)] = budget;
  else tables.vehicle_loan_budgets.push(budget);
  Object.assign(contract, changedBy(userId, contract));
  // Remembered only after the writes, so a refused text is checked afresh when it is sent again.
  company.saves.set(userId + jsonData, document_no);
  return new Envelope(readBudget(company, budget));
}

const typeColumns = ['loan_mode', 'loan_type'];
const headerColumns = [...typeColumns, 'loan_object_id', 'loan_object_no', 'loan_object_name'];

/**
 * A column that `row` lacks stays out of the result, so spreading the result over a stored budget
 * doesn't blank that column.
 */
function pickColumns(row: Row, columns: readonly string[] = Object.keys(row)): Row {
  return Object.fromEntries(columns.filter((column) => column in row).map((column) => [column, row[column]]));
}

/**
 * The borrower whom a new budget names by his id, or else the contract's customer. At first the vehicles are registered
 * with him too.
 */
function borrowerOf({ tables }: Company, contract: Row, id: unknown): Row {
  const { customer_id, customer_no, customer_name } = contract;
  // If an id is in both tables, the related object wins because it comes first. An unknown id
  // finds nobody and falls back to the customer, just as his own id does.
  const [borrower] = [...tables.related_objects, ...tables.interested_customers].filter(
    ({ object_id }) => object_id === id && id !== customer_id,
  );
  const [own, no, name] = borrower
    ? [borrower['object_id'], borrower['object_no'], borrower['object_name']]
    : [customer_id, customer_no, customer_name];
  return {
    customer_id,
    loan_object_id: own,
    loan_object_no: no,
    loan_object_name: name,
    affiliated_company_id: own,
    affiliated_company_no: no,
    affiliated_company_name: name,
  };
}

/**
 * Finds the stored budget that is saved. If the vehicle group of a new budget has one already, this is a retry, as long
 * as the stored one is a draft that nobody else has changed.
 */
function findStored(
  company: Company,
  header: JsonRecord,
  detail: JsonRecord,
  userId: string,
): Row | undefined {
  if (header['opCode'] === 'CREATE') {
    const contractNo = textOf(header, 'sale_contract_no');
    // Revoked and voided budgets are not among these, so their vehicle group can get a new one.
    const known = budgetsOfContract(company, contractNo).find(
      (budget) => budget['group_id'] === detail['group_id'],
    );
    const isOwn = known?.['user_id'] === userId && known['modifier_id'] === userId;
    if (known && (Number(known['status']) !== statuses.draft || !isOwn))
      throw new Refusal('该车型分组已有消贷预算单');
    return known;
  }
  const before = loanBudgetKind.find(company, textOf(header, 'document_no'));
  if (!before) throw new Refusal('预算单不存在');
  // Draft and refused count as the same state here, so a client that shows one while the other is
  // stored can still save.
  const stateOf = (status: unknown) =>
    Number(status) === statuses.refused ? statuses.draft : Number(status);
  if (stateOf(header['status']) !== stateOf(before['status']))
    throw new Refusal('预算单状态已改变，请重新打开');
  return before;
}

/** Changes the charges as sent. Those of an approved budget can only be terminated. */
function changeCharges(
  stored: readonly Row[],
  sent: JsonRecord,
  document_no: string,
  isAgreed: boolean,
): Row[] {
  const charges = [...stored];
  for (const record of recordsOf(sent, 'vw_vehicle_loan_budget_charge_group')) {
    if (typeof record['self_id'] !== 'string') throw new Refusal(malformed);
    // The search covers the charges of all budgets, not just this one, so that an id belonging to
    // another budget is noticed and refused instead of being stored twice.
    const index = charges.findIndex((row) => row['self_id'] === record['self_id']);
    const before = charges[index];
    if (before && before['document_no'] !== document_no) throw new Refusal('费用属于其他预算单，无法保存');
    // A charge can be dropped in two ways, by `DELETE` or by sending the terminated status. Both
    // are barred once it is reimbursed, but one that is already terminated may be sent again
    // unchanged.
    const isGone = record['opCode'] === 'DELETE' || Number(record['status']) === terminated;
    if (before?.['is_reimbursed'] && isGone && Number(before['status']) !== terminated)
      throw new Refusal('该费用已报销，不能删除或终止');
    if (record['opCode'] === 'DELETE') {
      if (before && isAgreed) throw new Refusal('该费用已审批，只能终止');
      // A `DELETE` for a charge that isn't stored does nothing, even on an approved budget.
      if (before) charges.splice(index, 1);
    } else if (before && isAgreed) {
      // Other changes to a stored charge of an approved budget are dropped without a refusal,
      // since phones send all charges back. Charges with a new id go to the branch below and are
      // added.
      if (isGone) charges[index] = { ...before, status: terminated };
    } else {
      const moneyType = budgetMoneyTypes.find(({ code }) => code === Number(record['money_type']));
      // The name comes from the catalogue or the stored row, and the meaning from the money type,
      // so texts sent for them don't count.
      const row: Row = {
        ...before,
        ...readCharge(record),
        charge_name: nameOf(record['charge_id']) ?? before?.['charge_name'],
        money_type_meaning: moneyType?.meaning,
        self_id: record['self_id'],
        document_no,
      };
      // Replaces the charge in its place, or appends it: at `charges.length` there is nothing for
      // `splice` to remove.
      charges.splice(before ? index : charges.length, 1, row);
    }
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
  // The yearly percentage becomes a monthly fraction: 6 / 1200 = 0.005. The examples below use
  // this rate with a loan of 12000 over 12 periods.
  const [rate, periods] = [amount(sent['interest_rate']) / 1200, amount(sent['period_number'])];
  // Written as negations so that NaN is refused as well.
  if (!(loan > 0) || !(periods > 0)) throw new Refusal('贷款金额和期数必须大于0');
  const type = amount(sent['rate_type']);
  // Equal repayments, with interest on what is still owed. `month_pay` is the first and highest
  // payment: 1000 + 60 = 1060. The interest is 12000 × 0.005 × 13 / 2 = 390.
  if (type === 20) {
    const interest = (loan * rate * (periods + 1)) / 2;
    return new Envelope({ month_pay: cents(loan / periods + loan * rate), interest: cents(interest) });
  }
  // Interest on the full loan in every period: 60 × 12 = 720, so each payment is 12720 / 12 =
  // 1060.
  if (type === 30) {
    const interest = loan * rate * periods;
    return new Envelope({ month_pay: cents((loan + interest) / periods), interest: cents(interest) });
  }
  // Equal payments, here about 1032.80. A rate of 0 makes `growth - 1` zero, so the loan is then
  // simply divided by the periods. The interest uses the payment before `cents` is applied, which
  // gives 393.57 and not 393.60.
  const growth = (1 + rate) ** periods;
  const pay = rate ? (loan * rate * growth) / (growth - 1) : loan / periods;
  return new Envelope({ month_pay: cents(pay), interest: cents(pay * periods - loan) });
}

function detailOf({ company, params, user }: Call): Envelope {
  const budget = loanBudgetKind.find(company, params.get('documentNo') ?? '');
  if (!budget) throw new Refusal('预算单不存在');
  const { AdditionalFees, Budget } = PopedomCodes.Budget;
  // Any one of these is enough. The last lets someone who takes part in the approval read the
  // budget without holding either right.
  const mayRead =
    isOwn(company, budget, user!.extend.userId) ||
    [AdditionalFees, Budget].some((code) => isAllowed(user, code)) ||
    takesPart(findApproval(company, loanBudgetKind, String(budget['document_no'])), user);
  if (!mayRead) throw new Refusal('您没有查看此预算单的权限');
  return new Envelope(readBudget(company, budget));
}

/**
 * These are the paths. Inside `guardRight` and `detailOf`, a local `Budget` hides this one and
 * means a right.
 */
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
