import type { ContractRow } from './contract-records';
import {
  budgetPermissions,
  buildLoanBudget,
  changeMoneyType,
  findBudgetFault,
  finishAmount,
  isChargeOpen,
  newLoanBudget,
  removeLoanCharge,
} from './loan-budget';
import { loanFigures } from './loan-figures';

const contract = {
  customer_id: 'c1',
  customer_no: 'KH1',
  customer_name: '王强',
  contract_no: 'HT1',
  buy_type: 20,
};

test.each([
  // Status, rights, what is offered, the status of new charges.
  [undefined, 'Budget', '', 10],
  [5, 'Budget', '修改 撤销', 10],
  [10, 'Budget', '修改 撤销 提交', 10],
  [20, 'Budget', '修改 撤销', 10],
  [20, 'Budget AdditionalFees', '修改 撤销', 20],
  [30, 'Budget AdditionalFees', '撤销', 10],
  [40, 'Budget', '', 20],
  [40, 'AdditionalFees', '修改', 20],
  [50, 'AdditionalFees RevokeRecord', '修改 作废', 20],
  [60, 'Budget AdditionalFees RevokeRecord', '', 10],
])('a loan budget at %s for %s', (status, rights, offered, newStatus) => {
  const has = (right: string) => rights.split(' ').includes(right);
  const may = budgetPermissions(status, {
    Budget: has('Budget'),
    AdditionalFees: has('AdditionalFees'),
    RevokeRecord: has('RevokeRecord'),
  });
  const actions = { 修改: may.mayAlter, 作废: may.mayVoid, 撤销: may.mayRevoke, 提交: may.maySubmit };
  const shown = Object.entries(actions).filter(([, isOffered]) => isOffered);
  expect(shown.map(([name]) => name).join(' ')).toBe(offered);
  expect(may.newChargeStatus).toBe(newStatus);
});

describe('a charge', () => {
  const saved = { self_id: 'a', income: 1 };
  const reimbursed = { self_id: 'b', is_reimbursed: true };
  const added: ContractRow = { self_id: 'c', opCode: 'CREATE' };
  const removeAll = (isAgreed: boolean) =>
    [saved, reimbursed, added].reduce<ContractRow[]>(
      (rows, row) => removeLoanCharge(rows, row, isAgreed),
      [saved, reimbursed, added],
    );

  test('goes, ends or stays', () => {
    expect(removeAll(false)).toEqual([{ ...saved, opCode: 'DELETE' }, reimbursed]);
    expect(removeAll(true)).toEqual([{ ...saved, opCode: 'UPDATE', status: 30 }, reimbursed]);
  });

  test('follows the kind of its money', () => {
    const row = { money_type: 10, income: 800, expenditure: 300, loan_amount: 100 };
    const deposit = changeMoneyType(row, '20', contract);
    expect(deposit).toMatchObject({ expenditure: 800, object_name: '王强' });
    expect(deposit['payment_date']).toBeTruthy();
    const income = changeMoneyType(deposit, 60, contract);
    expect(income).toMatchObject({ income: 800, expenditure: null, loan_amount: null });
    expect(
      ['income', 'money_type', 'expenditure'].map((column) => isChargeOpen(income, column, false)),
    ).toEqual([true, true, false]);
    expect(finishAmount(deposit, 'income', '-500', contract)).toMatchObject({ income: 0, expenditure: 0 });
    expect(finishAmount(row, 'income', '900', contract)).toMatchObject({ income: '900', expenditure: 300 });
  });
});

test('what a loan comes to', () => {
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
});

describe('a loan budget that is saved', () => {
  const blank = newLoanBudget(contract, { group_id: 'g', vno_id: 11, vehicle_price_total: 300 });
  const filled = {
    ...blank.budget,
    loan_amount: '200',
    interest_rate: '6',
    period_number: '24',
    month_pay: 9,
  };
  const cases: [string | undefined, ContractRow, ContractRow[]][] = [
    [undefined, {}, []],
    ['利率(%)未填写', { interest_rate: '0' }, []],
    ['费用明细中支出不能为0', {}, [{ money_type: 40, object_name: '王强', income: 5 }]],
    ['应付日期不能为空', {}, [{ money_type: 10, expenditure: 5 }]],
    ['费用明细中收入和支出不能同时为空', {}, [{ money_type: 10, income: '0' }]],
    [undefined, {}, [{ money_type: 10, income: '0', opCode: 'DELETE' }]],
  ];
  test.each(cases)('%s', (fault, change, charges) => {
    expect(findBudgetFault({ budget: { ...filled, ...change }, charges })).toBe(fault);
  });

  test('is new until it has a number, and keeps its header', () => {
    const charge = { self_id: 's', payment_date: '2026-12-24' };
    const created = buildLoanBudget({ budget: filled, charges: [charge] });
    expect(created.vehicle_loan_budget).toMatchObject([
      { opCode: 'CREATE', document_no: 'NewId', loan_type: 20, loan_object_name: '王强' },
    ]);
    expect(created.vw_vehicle_loan_budget_charge_group).toMatchObject([
      { payment_date: '2026-12-24 00:00:00.000', money_type: 10 },
    ]);
    const header = { document_no: 'XD1', status: 50, modify_time: 'm', own: 1 };
    const budget = { ...filled, document_no: 'XD1', status: 10, loan_object_name: '李敏' };
    expect(buildLoanBudget({ header, budget, charges: [] }).vehicle_loan_budget).toMatchObject([
      { opCode: 'UPDATE', document_no: 'XD1', status: 50, own: 1, loan_object_name: '李敏' },
    ]);
  });
});
