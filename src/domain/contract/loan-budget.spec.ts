/*
 * Follows a loan budget from the rights at each status, through edits of its charges and their
 * sums, to the checks and the document of a save. One contract supplies customer, payee and loan
 * type throughout. Nothing is mocked, so values that hold today's date or a random id are matched
 * loosely instead of exactly.
 */
import { ContractFieldGroups } from './contract-layouts';
import type { ContractMode, LoanChargeRow, LoanRow } from './contract-row';
import { isOpen } from './editability';
import { ContractFieldDefs } from './field-definitions';
import {
  budgetActions,
  budgetEditing,
  budgetPermissions,
  buildLoanBudget,
  changeMoneyType,
  findBudgetFault,
  finishCharge,
  isChargeOpen,
  isReplaceable,
  newLoanBudget,
  readLoanBudget,
  removeLoanCharge,
} from './loan-budget';
import { loanFigures } from './loan-figures';

/**
 * The customer becomes borrower and payee of deposits; buy_type 20 is where the loan_type 20
 * expected below comes from.
 */
const contract = {
  customer_id: 'c1',
  customer_no: 'KH1',
  customer_name: '王强',
  contract_no: 'HT1',
  buy_type: 20,
};

/**
 * Up to status 30 the right Budget counts, at 40 and 50 AdditionalFees does. At 20, AdditionalFees
 * alone turns the status of new charges from 10 to 20.
 */
const cases: [number, ContractMode, string, string, number][] = [
  // Status, mode, rights, what is offered, the status of new charges.
  [5, 'check', 'Budget', '修改 撤销', 10],
  [10, 'check', 'Budget', '修改 撤销 提交', 10],
  [10, 'alter', 'Budget', '修改 提交', 10],
  [20, 'check', 'Budget', '修改 撤销', 10],
  [20, 'check', 'Budget AdditionalFees', '修改 撤销', 20],
  [30, 'check', 'Budget AdditionalFees', '撤销', 10],
  [40, 'check', 'Budget', '', 20],
  [40, 'check', 'AdditionalFees', '修改', 20],
  [50, 'check', 'Budget', '', 20],
  [50, 'check', 'AdditionalFees RevokeRecord', '作废 修改', 20],
  [50, 'alter', 'AdditionalFees RevokeRecord', '', 20],
  [60, 'check', 'Budget AdditionalFees RevokeRecord', '', 10],
];
test.each(cases)('a loan of status %s in "%s" with "%s"', (status, mode, rights, offered, newStatus) => {
  const has = (right: string) => rights.split(' ').includes(right);
  const may = budgetPermissions(status, {
    Budget: has('Budget'),
    AdditionalFees: has('AdditionalFees'),
    RevokeRecord: has('RevokeRecord'),
  });
  // Submitting isn't part of budgetActions, so it is appended last; the rest must keep the order
  // of the menu.
  expect([...budgetActions(mode, may), ...(may.maySubmit ? ['提交'] : [])].join(' ')).toBe(offered);
  expect(may.newChargeStatus).toBe(newStatus);
});

// Without a status, budgetEditing falls back to 10, so the first two rows expect the same columns.
test.each([
  [undefined, 'loan_object_name loan_amount rate_type interest_rate period_number'],
  [20, 'loan_object_name loan_amount rate_type interest_rate period_number'],
  [40, 'loan_amount rate_type interest_rate period_number'],
  [50, ''],
])('the columns that can be changed in a loan of status %s: "%s"', (status, columns) => {
  // The affiliated company is left out of the comparison, so its state isn't checked here.
  const open = ContractFieldGroups.budget
    .map((key) => ContractFieldDefs[key])
    .filter((def) => def.name !== 'affiliatedCompanyName' && isOpen(budgetEditing('alter', status), def));
  expect(open.map(({ fieldName }) => fieldName).join(' ')).toBe(columns);
});

describe('a charge', () => {
  const saved = { self_id: 'a', income: 1 };
  const reimbursed = { self_id: 'b', is_reimbursed: true };
  const added: LoanChargeRow = { self_id: 'c', opCode: 'CREATE' };
  // Removes the three rows one after another, each time from what the former removal left. The row
  // with CREATE was never saved and drops out entirely.
  const removeAll = (isAgreed: boolean) =>
    [saved, reimbursed, added].reduce<LoanChargeRow[]>(
      (rows, row) => removeLoanCharge(rows, row, isAgreed),
      [saved, reimbursed, added],
    );

  test('is deleted, or ended once the loan is agreed on, but stays if it was reimbursed', () => {
    expect(removeAll(false)).toEqual([{ ...saved, opCode: 'DELETE' }, reimbursed]);
    expect(removeAll(true)).toEqual([{ ...saved, opCode: 'UPDATE', status: 30 }, reimbursed]);
  });

  test('changes its amounts and its payee with its kind of money', () => {
    const row = { money_type: 10, income: 800, expenditure: 300, loan_amount: 100 };
    // The kind of money may arrive as a string. As a deposit, the income of 800 replaces the
    // expenditure of 300, because it is paid back in full.
    const deposit = changeMoneyType(row, '20', contract);
    expect(deposit).toMatchObject({ expenditure: 800, object_name: '王强' });
    expect(deposit.payment_date).toBeTruthy();
    // Kind 60 has income only: the other two amounts become null, not 0, and their fields close.
    const income = changeMoneyType(deposit, 60, contract);
    expect(income).toMatchObject({ income: 800, expenditure: null, loan_amount: null });
    expect(
      (['income', 'money_type', 'expenditure'] as const).map((column) => isChargeOpen(income, column, false)),
    ).toEqual([true, true, false]);
    expect(isReplaceable(income, false)).toBe(true);
    // A negative income is raised to 0, and a deposit passes that 0 on to its expenditure.
    expect(finishCharge({ ...deposit, income: '-500' }, 'income', contract)).toMatchObject({
      income: 0,
      expenditure: 0,
    });
    // An ordinary charge gets no payee and passes nothing on; the amount stays the string that was
    // typed.
    expect(finishCharge({ ...row, income: '900' }, 'income', contract)).toEqual({ ...row, income: '900' });
  });
});

test('the sums of a loan', () => {
  // 8000 - 5000 + 10000 gives the 13000 paid first for charges. The 7 of the ended charge, status
  // 30, appears in no sum.
  const charges = [
    { income: 8000, loan_amount: 5000 },
    { income: 10000, money_type: 20 },
    { income: 7, status: 30 },
  ];
  expect(loanFigures({ vehicle_price_total: 300000, loan_amount: 200000 }, charges)).toEqual({
    vehicle_first_pay: 100000,
    charge_first_pay: 13000,
    first_pay_tot: 113000,
    charge_loan_amount: 5000,
    loan_amount_all: 205000,
  });
  // Decimal strings are accepted, and a loan over the full price leaves nothing to pay first.
  expect(loanFigures({ vehicle_price_total: '100000.8', loan_amount: '100000.8' }, [])).toMatchObject({
    first_pay_tot: 0,
    charge_first_pay: 0,
    loan_amount_all: 100000.8,
  });
});

describe('a loan budget that is saved', () => {
  const group = { group_id: 'g', vno_id: 11, vehicle_price_total: 300 };
  const { budget } = newLoanBudget(contract, group, { budget: {}, budgetChargeList: [] });
  // Has every field that must be filled in, so that each case below breaks just one thing.
  const filled = { ...budget, loan_amount: '200', interest_rate: '6', period_number: '24', month_pay: 9 };
  // Expected message, change to the loan, charges. The loan's own fields are checked before the
  // charges. A 0 counts as missing both for the interest rate and for amounts, and the last case
  // shows that a deleted charge isn't checked.
  const cases: [string | undefined, LoanRow, LoanChargeRow[]][] = [
    [undefined, {}, []],
    ['利率(%)未填写', { interest_rate: '0' }, []],
    ['月供未填写', { month_pay: null }, []],
    ['费用明细中支出不能为0', {}, [{ money_type: 40, object_name: '王强', income: 5 }]],
    ['应付日期不能为空', {}, [{ money_type: 10, expenditure: 5 }]],
    ['费用明细中收入和支出不能同时为空', {}, [{ money_type: 10, income: '0' }]],
    [undefined, {}, [{ money_type: 10, income: '0', opCode: 'DELETE' }]],
  ];
  test.each(cases)('%s', (fault, change, charges) => {
    expect(findBudgetFault({ budget: { ...filled, ...change }, charges })?.message).toBe(fault);
  });

  test('is sent as new until it has a number, and keeps its header', () => {
    // The loan still has the placeholder 'NewID', so it is sent as CREATE; its other columns don't
    // reach the header.
    const charge = { self_id: 's', payment_date: '2026-12-24' };
    const created = buildLoanBudget({ budget: filled, charges: [charge] });
    expect(created.vehicle_loan_budget).toEqual([
      {
        opCode: 'CREATE',
        document_no: 'NewId',
        remark: '',
        loan_mode: 10,
        loan_type: 20,
        customer_id: 'c1',
        loan_object_id: 'c1',
        sale_contract_no: 'HT1',
      },
    ]);
    // The day gets a time, and the kind of money that the charge lacks is filled in as 10.
    expect(created.vw_vehicle_loan_budget_charge_group).toMatchObject([
      { opCode: 'CREATE', payment_date: '2026-12-24 00:00:00.000', money_type: 10 },
    ]);
    // The statuses differ on purpose: the header's 50 must win over the loan's 10. Only the
    // borrower's columns and the loan type are taken from the form; unknown columns such as `own`
    // are sent back.
    const header = { document_no: 'XD1', status: 50, modify_time: 'm', own: 1 };
    const budget = { ...filled, document_no: 'XD1', status: 10, loan_object_name: '李敏' };
    expect(buildLoanBudget({ header, budget, charges: [] }).vehicle_loan_budget).toMatchObject([
      { opCode: 'UPDATE', document_no: 'XD1', status: 50, own: 1, loan_object_name: '李敏' },
    ]);
  });

  test('begins with the usual charges, unchanged', () => {
    const usual = {
      charge_id: 1,
      money_type: 10,
      income: 5,
      expenditure: 3,
      payment_date: '2026-12-24 00:00',
    };
    // An ordinary charge gets no payment date of its own, so the usual one survives, cut to its
    // day.
    const loan = newLoanBudget(contract, group, { budget: {}, budgetChargeList: [] }, [usual]);
    expect(loan.charges).toMatchObject([{ income: 5, payment_date: '2026-12-24', opCode: 'CREATE' }]);
  });

  test('takes over the loan that was drafted in its contract', () => {
    // The empty loan_type must not overwrite the 20 that comes from the contract.
    const drafted = { document_no: 'NewID', loan_amount: 5, loan_type: null };
    const budgetChargeList = [{ self_id: 's', cost: 3 }];
    // The draft has charges, so the usual one is ignored; the drafted cost of 3 becomes the
    // expenditure.
    const loan = newLoanBudget(contract, group, { budget: drafted, budgetChargeList }, [{ charge_id: 1 }]);
    expect(loan.budget).toMatchObject({ loan_amount: 5, loan_type: 20, loan_object_name: '王强' });
    expect(loan.charges).toMatchObject([{ self_id: 's', opCode: 'CREATE', expenditure: 3 }]);
  });
});

test('columns that are null in the row of a vehicle group come from the header', () => {
  // No group is asked for, so the first loan is taken. Its null gives way to the header's 20,
  // while its remark wins over the header's.
  const { budget } = readLoanBudget({
    vehicle_loan_budget: [{ document_no: 'D1', loan_type: 20, remark: '甲' }],
    vw_vehicle_loan_budget_details_group: [{ group_id: 'g1', loan_type: null, remark: '乙' }],
  });
  expect(budget).toEqual({ document_no: 'D1', group_id: 'g1', loan_type: 20, remark: '乙' });
});
