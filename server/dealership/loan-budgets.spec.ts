/*
 * Tests loan budgets through the endpoints, from the request to the stored rows, on freshly seeded
 * companies. The helpers read and save whole documents as a phone does, so each save carries the
 * status and modify time that were read with it. The tests cover who may change what at each
 * status, stale and repeated submissions, and the removal of a budget together with its vehicle
 * group.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import type { Row } from './tables';

const { Budget, Contract, Office } = ApiEndpoints;
const [seller, manager, other] = ['1001', '2001', '3001'];
const refused = { ret: 1, msg: expect.any(String) };

let company: Company;
// Saves change the tables in place, so each test needs its own seed. The helpers look up `company`
// when they are called and thus get the new one.
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

type Document = Record<
  'vehicle_loan_budget' | 'vw_vehicle_loan_budget_details_group' | 'vw_vehicle_loan_budget_charge_group',
  Row[]
>;
/**
 * The cast also covers refusals, which have `ret` and `msg` instead of these lists. Check for a
 * refusal before reading a list.
 */
const send = async (path: string, params: Record<string, string>, userNo: string) =>
  (await ask(company, path, params, userNo)) as unknown as Document;
const read = (documentNo: string) => send(Budget.GetLoanBudgetDetail, { documentNo }, seller);
const save = (document: object, userNo: string) =>
  send(Budget.SaveLoanBudget, { jsonData: JSON.stringify(document) }, userNo);
/**
 * The numbers are compared as text: 'XD30001' is greater than 'XD29', while 'XD28999' is not. The
 * row is the live one from the table.
 */
const budgetAt = (status: number) =>
  company.tables.vehicle_loan_budgets.find(
    (row) => row['status'] === status && String(row['document_no']) > 'XD29',
  )!;

// At 50 the loan stays at 89000 because only the payment and the interest are still open, and the
// save succeeds all the same. From 40 on the dropped charge stays in the list with status 30,
// while before that it disappears.
test.each([
  // The loan and the charges after a save that changes the loan and drops a charge; undefined if the save is refused.
  [10, seller, { loan_amount: 1, charges: [10, 10] }],
  [10, other, undefined],
  [20, manager, { loan_amount: 1, charges: [10, 10] }],
  [40, seller, undefined],
  [40, manager, { loan_amount: 1, charges: [30, 10, 10] }],
  [50, manager, { loan_amount: 89000, charges: [30, 10, 10] }],
  [60, manager, undefined],
])('a loan budget at %s, changed by %s', async (status, userNo, left) => {
  const document = await read(String(budgetAt(status)['document_no']));
  const [detail] = document.vw_vehicle_loan_budget_details_group;
  const [first, ...rest] = document.vw_vehicle_loan_budget_charge_group;
  // Deleting a charge of an approved budget would be refused, so from 40 on the test terminates it
  // instead.
  const gone = status < 40 ? { ...first, opCode: 'DELETE' } : { ...first, status: 30 };
  const saved = await save(
    {
      ...document,
      vw_vehicle_loan_budget_details_group: [{ ...detail, loan_amount: 1 }],
      vw_vehicle_loan_budget_charge_group: [gone, ...rest],
    },
    userNo,
  );
  if (!left) return expect(saved).toMatchObject(refused);
  expect(saved.vw_vehicle_loan_budget_details_group[0]['loan_amount']).toBe(left.loan_amount);
  expect(saved.vw_vehicle_loan_budget_charge_group.map((charge) => charge['status'])).toEqual(left.charges);
});

test('an old copy of a loan budget undoes no colleague’s change, and a repeated submission counts once', async () => {
  const { document_no } = budgetAt(10);
  const documentNo = String(document_no);
  const document = await read(documentNo);
  // Every document made here comes from the one copy read above and so carries its old modify
  // time.
  const changeLoan = (loan_amount: number) => {
    const [detail] = document.vw_vehicle_loan_budget_details_group;
    return { ...document, vw_vehicle_loan_budget_details_group: [{ ...detail, loan_amount }] };
  };
  // The refused save must leave the modify time alone, or the manager's save from the same copy
  // would fail next.
  expect(await save(changeLoan(-5), seller)).toMatchObject(refused);
  expect(await save(changeLoan(7), manager)).toMatchObject({ ret: 0 });
  expect(await save(changeLoan(8), seller)).toMatchObject(refused);
  // The same text again is a retry. A different one comes from another phone.
  expect(await save(changeLoan(7), manager)).toMatchObject({ ret: 0 });
  // The manager made the last change himself, yet his old copy is refused too: what counts is the
  // time it was read, not who changed the budget.
  expect(await save(changeLoan(9), manager)).toMatchObject(refused);

  // Submitting needs the current modify time, so the budget is read again after the manager's
  // save.
  const [{ modify_time }] = (await read(documentNo)).vehicle_loan_budget;
  const command = { documentNo, moduleId: '101803', modifyTime: String(modify_time) };
  const submit = () => send(Office.Approval.SubmitRecordByMobile, command, seller);
  expect(await submit()).toMatchObject({ ret: 0 });
  // The identical command, with the same modify time, must succeed a second time.
  expect(await submit()).toMatchObject({ ret: 0 });
  expect(budgetAt(20)).toBeDefined();
});

test('a loan budget that is deleted with its vehicle group no longer waits for approval', async () => {
  const budget = budgetAt(20);
  const contractNo = String(budget['sale_contract_no']);
  company.tables.vehicle_sale_contracts.find((row) => row['contract_no'] === contractNo)!['status'] = 10;
  const waiting = async () => {
    const { data } = await ask(company, Office.Approval.Approving, {}, manager);
    return (data as Row[]).filter((row) => row['documentNo'] === budget['document_no']);
  };
  // Makes sure that the budget is in the manager's list at first. Without this, the empty list at
  // the end would prove nothing.
  expect(await waiting()).toHaveLength(1);
  const contract = (await ask(company, Contract.ContractDetail, { contractNo }, seller)) as unknown as Record<
    string,
    Row[]
  >;
  const [group] = contract['vehicle_sale_contract_detail_groups'];
  // The budget itself isn't mentioned in what is sent. It has to go because its `group_id` is no
  // longer among the groups of the contract.
  const jsonData = JSON.stringify({
    vehicle_sale_contracts: [{ ...contract['vehicle_sale_contracts'][0], opCode: 'UPDATE' }],
    vehicle_sale_contract_detail_groups: [{ ...group, opCode: 'DELETE' }],
  });
  expect(await ask(company, Contract.SaveContract, { jsonData }, seller)).toMatchObject({ ret: 0 });
  expect(await waiting()).toHaveLength(0);
});
