/*
 * Sends requests through ask to a freshly seeded company and checks the replies as well as the
 * company's tables. Many tests save newContract or a variation of it, take rows from the reply and
 * send them back with another opCode. Where a test needs a delivery, another seller or a change
 * made by somebody else, it writes into company.tables directly. Since a new contract is put at
 * the front of its table, index 0 is the one saved last.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import type { ContractPart, readContract } from './contract-document';
import type { Row } from './tables';

const { Contract, Office } = ApiEndpoints;
const [seller, manager, other] = ['1001', '2001', '3001'];
/**
 * Matches a refusal with any text. A test that expects it doesn't tell which check refused, so
 * everything else in the request has to be valid.
 */
const refused = { ret: 1, msg: expect.any(String) };

let company: Company;
// Saves change the tables and are remembered in the company, so each test needs a new one.
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

/** The reply has the contract's tables at its top level. */
type Document = ReturnType<typeof readContract> & Record<ContractPart, Row[]>;
/**
 * Refusals come back the same way as documents. The cast only spares the tests a distinction; it
 * checks nothing.
 */
const send = async (path: string, params: Record<string, string>, userNo = seller) =>
  (await ask(company, path, params, userNo)) as unknown as Document;
const save = (document: object, userNo?: string) =>
  send(Contract.SaveContract, { jsonData: JSON.stringify(document) }, userNo);
const read = (contractNo: string) => send(Contract.ContractDetail, { contractNo });

/**
 * A valid contract: two rows for a quantity of 2, and a loan of 150 against 2 × 100 = 200. The
 * number NewId and the status 50 are sent to show that the server sets its own.
 */
const newContract = {
  vehicle_sale_contracts: [
    { opCode: 'CREATE', contract_no: 'NewId', customer_id: 'c1003', seller_id: 'u1001', status: 50 },
  ],
  vehicle_sale_contract_detail_groups: [
    {
      opCode: 'CREATE',
      group_id: 'g-new',
      contract_no: 'NewId',
      vno_id: 11,
      vehicle_price: 100,
      vehicle_quantity: 2,
    },
  ],
  vehicle_sale_contract_detail: [
    { opCode: 'CREATE', contract_detail_id: 'd1', group_id: 'g-new', contract_no: 'NewId' },
    { opCode: 'CREATE', contract_detail_id: 'd2', group_id: 'g-new', contract_no: 'NewId' },
  ],
  vehicle_sale_loan_budget: [
    { opCode: 'CREATE', group_id: 'g-new', document_no: 'NewID', loan_amount: '150' },
  ],
  vehicle_sale_loan_budget_charge: [
    { opCode: 'CREATE', self_id: 's1', group_id: 'g-new', income: 8, cost: 3 },
  ],
};

test('a contract gets its number once, whatever the network does', async () => {
  const saved = await save(newContract);
  const [header] = saved.vehicle_sale_contracts;
  expect(header).toMatchObject({
    contract_no: expect.stringMatching(/^HT\d+$/),
    status: 10,
    contract_status: 1,
  });
  // The rows were sent with NewId and must carry the number of the header now.
  const parts = ['vehicle_sale_contract_detail_groups', 'vehicle_sale_contract_detail'] as const;
  for (const row of parts.flatMap((name) => saved[name]))
    expect(row['contract_no']).toBe(header['contract_no']);
  expect(saved.vehicle_sale_loan_budget).toMatchObject([
    { document_no: expect.stringMatching(/^XD/), status: 10 },
  ]);
  expect(saved.vw_vehicle_loan_budget_charge_group).toMatchObject([{ self_id: 's1', expenditure: 3 }]);

  const count = company.tables.vehicle_sale_contracts.length;
  // The identical text is answered with the number remembered from the first time, and no contract
  // is added.
  expect((await save(newContract)).vehicle_sale_contracts).toEqual([header]);
  expect(company.tables.vehicle_sale_contracts).toHaveLength(count);

  const [kept] = newContract.vehicle_sale_contract_detail;
  // Another text with the same group id: the server finds the saved contract by that id and
  // replaces it, with one row and no loan left.
  const changed = {
    ...newContract,
    vehicle_sale_contract_detail_groups: [{ ...group, vehicle_quantity: 1 }],
    vehicle_sale_contract_detail: [kept],
    vehicle_sale_loan_budget: [],
    vehicle_sale_loan_budget_charge: [],
  };
  const replaced = await save(changed);
  expect(replaced.vehicle_sale_contract_detail).toHaveLength(1);
  expect(replaced.vehicle_sale_loan_budget).toEqual([]);
  expect(company.tables.vehicle_sale_contracts).toHaveLength(count);
  // The remembered answers are kept per user, so the manager's identical text isn't answered from
  // them.
  expect(await save(newContract, manager)).toMatchObject(refused);
  // No longer a draft, so it can't be replaced. The loan is added to make the text a new one; a
  // text sent before would get its remembered answer without a check.
  company.tables.vehicle_sale_contracts[0]['status'] = 50;
  expect(await save({ ...changed, vehicle_sale_loan_budget: [loan] })).toMatchObject(refused);
});

test('a loan takes no charge of another one along', async () => {
  // The id of a charge that is stored already, sent along with a new contract.
  const [{ self_id }] = company.tables.vehicle_loan_budget_charges;
  const [charge] = newContract.vehicle_sale_loan_budget_charge;
  for (const opCode of ['UPDATE', 'DELETE']) {
    const vehicle_sale_loan_budget_charge = [{ ...charge, opCode, self_id }];
    expect(await save({ ...newContract, vehicle_sale_loan_budget_charge })).toMatchObject(refused);
  }
});

test('a group takes all it has along, and who comes late is refused', async () => {
  const { vehicle_sale_contracts, vehicle_sale_contract_detail_groups } = await save(newContract);
  const [header] = vehicle_sale_contracts;
  const [group] = vehicle_sale_contract_detail_groups;
  // Sends the header as it was read, with its modify_time, and deletes the only group without a
  // word about its rows or its loan.
  const update = (changes: object) => ({
    vehicle_sale_contracts: [{ ...header, opCode: 'UPDATE', ...changes }],
    vehicle_sale_contract_detail_groups: [{ ...group, opCode: 'DELETE' }],
  });
  expect(await save(update({}), other)).toMatchObject(refused);
  const [stored] = company.tables.vehicle_sale_contracts;
  const { modify_time } = stored;
  // Stands for a change by somebody else: the modify_time in the sent header no longer agrees with
  // the stored one.
  stored['modify_time'] = '2999-01-01 00:00:00';
  expect(await save(update({}))).toMatchObject(refused);
  // Without this the next save would be refused too. Its text is the same as before, which is no
  // obstacle because refused requests aren't remembered.
  stored['modify_time'] = modify_time;
  const rest = await save(update({}));
  expect(rest.vehicle_sale_contract_detail).toEqual([]);
  expect(rest.vehicle_sale_loan_budget).toEqual([]);
});

/**
 * A vehicle of model 11, the model of the group in newContract; one of another model would be
 * refused for that reason. It is a function because every test has its own company.
 */
const inStock = () =>
  company.tables.vehicles
    .filter(({ entity_status, vno_id }) => entity_status === 30 && vno_id === 11)
    .at(-1)!;

test('who supplies vehicles changes nothing else, and takes none of another contract', async () => {
  const { vehicle_sale_contracts, vehicle_sale_contract_detail } = await save(newContract);
  const [header] = vehicle_sale_contracts;
  const [row] = vehicle_sale_contract_detail;
  // The first seeded vehicle is expected to belong to another contract already.
  const [free, held] = [inStock(), company.tables.vehicles[0]];
  // Besides the vehicle, the manager tries to change the customer and the price.
  const supply = (vehicle: Row) => ({
    vehicle_sale_contracts: [{ ...header, opCode: 'UPDATE', customer_id: 'c1' }],
    vehicle_sale_contract_detail_groups: [{ opCode: 'UPDATE', group_id: 'g-new', vehicle_price: 1 }],
    vehicle_sale_contract_detail: [{ ...row, opCode: 'UPDATE', vehicle_vin: vehicle['vehicle_vin'] }],
  });
  expect(await save(supply(held), manager)).toMatchObject(refused);
  // The save succeeds and drops what the manager may not change: the customer stays c1003 and the
  // price 100.
  const saved = await save(supply(free), manager);
  expect(saved.vehicle_sale_contracts[0]['customer_id']).toBe('c1003');
  expect(saved.vehicle_sale_contract_detail_groups[0]['vehicle_price']).toBe(100);
  expect(saved.vehicle_sale_contract_detail[0]['vehicle_vin']).toBe(free['vehicle_vin']);
});

/**
 * These constants may stand below tests that use them, as a test's body runs later. The table of
 * test.each is built at once, so they must stay above it.
 */
const [group] = newContract.vehicle_sale_contract_detail_groups;
const [loan] = newContract.vehicle_sale_loan_budget;
const header = newContract.vehicle_sale_contracts[0];
/**
 * Gives the VINs to the rows by position. A row without one gets undefined, which JSON.stringify
 * leaves out.
 */
const supplied = (...vins: string[]) => ({
  vehicle_sale_contract_detail: newContract.vehicle_sale_contract_detail.map((row, index) => ({
    ...row,
    vehicle_vin: vins[index],
  })),
});

// Each case replaces one part of the valid contract, so that part alone is the reason for the
// refusal. For example, a loan of 201 is just above 2 × 100, and the second VIN of the vehicle
// sent twice is the end of the first.
test.each([
  ['fewer vehicles than none', { vehicle_sale_contract_detail_groups: [{ ...group, vehicle_quantity: -3 }] }],
  ['half a vehicle', { vehicle_sale_contract_detail_groups: [{ ...group, vehicle_quantity: 2.5 }] }],
  ['more vehicles than places', { vehicle_sale_contract_detail_groups: [{ ...group, vehicle_quantity: 3 }] }],
  ['a word as a price', { vehicle_sale_contract_detail_groups: [{ ...group, vehicle_price: 'abc' }] }],
  ['an unknown customer', { vehicle_sale_contracts: [{ ...header, customer_id: 'nobody' }] }],
  ['an unknown seller', { vehicle_sale_contracts: [{ ...header, seller_id: 'nobody' }] }],
  ['an unknown command', { vehicle_sale_contract_detail_groups: [{ ...group, opCode: 'DROP' }] }],
  ['one vehicle twice', supplied('LTESTYH4250101628', '50101628')],
  ['a vehicle of another model', supplied('LTESTYH4250100037')],
  ['a loan below 0', { vehicle_sale_loan_budget: [{ ...loan, loan_amount: -5 }] }],
  ['a loan above the price', { vehicle_sale_loan_budget: [{ ...loan, loan_amount: 201 }] }],
])('a contract with %s is refused and changes nothing', async (_, changes) => {
  // A deep copy is needed: a mere reference would show the same changes, and the comparison would
  // hold whatever happened.
  const before = structuredClone(company.tables);
  expect(await save({ ...newContract, ...changes })).toMatchObject(refused);
  expect(company.tables).toEqual(before);
});

test('a place goes only once its vehicle has been taken away', async () => {
  const saved = await save({ ...newContract, ...supplied(String(inStock()['vehicle_vin'])) });
  const [stored] = saved.vehicle_sale_contracts;
  const [place] = saved.vehicle_sale_contract_detail;
  // The quantity is 1 because one of the two rows is left. With 2 the contract would be refused
  // for its quantity, not for the vehicle.
  const remove = (change: object) =>
    save({
      vehicle_sale_contracts: [{ ...stored, opCode: 'UPDATE' }],
      vehicle_sale_contract_detail_groups: [{ ...group, opCode: 'UPDATE', vehicle_quantity: 1 }],
      vehicle_sale_contract_detail: [{ ...place, opCode: 'DELETE', ...change }],
    });
  expect(await remove({})).toMatchObject(refused);
  // The refusal before changed nothing, so the modify_time in stored is still the current one.
  expect(await remove({ vehicle_vin: '' })).toMatchObject({ ret: 0 });
});

test('whoever has no right to the list reads his own contracts alone', async () => {
  const [contract] = company.tables.vehicle_sale_contracts;
  const contractNo = String(contract['contract_no']);
  const readAsClerk = () => send(Contract.ContractDetail, { contractNo }, '4009');
  expect(await readAsClerk()).toMatchObject(refused);
  // Now the clerk is the seller, which is enough to read the contract without the right to the
  // list.
  contract['seller_id'] = 'u4009';
  expect(await readAsClerk()).toMatchObject({ ret: 0 });
});

test('what has been paid is nothing that a seller says, and a delivered vehicle stays', async () => {
  const vehicle_vin = String(inStock()['vehicle_vin']);
  const saved = await save({
    ...newContract,
    ...supplied(vehicle_vin),
    vehicle_sale_contracts: [{ ...header, arrived_money: 200 }],
  });
  expect(saved.vehicle_sale_contracts[0]['arrived_money']).toBeUndefined();
  // Looks up the row in the tables, not in the reply, so that the delivery is noted where the
  // server reads it.
  const row = company.tables.vehicle_sale_contract_detail.find((row) => row['vehicle_vin'] === vehicle_vin)!;
  row['real_deliver_time'] = '2026-01-05 00:00:00';
  const update = (change: object) =>
    save({
      vehicle_sale_contracts: [{ ...saved.vehicle_sale_contracts[0], opCode: 'UPDATE' }],
      vehicle_sale_contract_detail_groups: [{ ...group, opCode: 'UPDATE' }],
      vehicle_sale_contract_detail: [{ ...row, opCode: 'UPDATE', ...change }],
    });
  // Taking the vehicle off and deleting its row are both refused once it is delivered.
  expect(await update({ vehicle_vin: '' })).toMatchObject(refused);
  expect(await update({ opCode: 'DELETE' })).toMatchObject(refused);
  // The last eight characters name the same vehicle, so this is no exchange.
  expect(await update({ vehicle_vin: vehicle_vin.slice(-8) })).toMatchObject({ ret: 0 });
});

test('a contract goes to its approver, and back', async () => {
  const [{ contract_no }] = (await save(newContract)).vehicle_sale_contracts;
  const objId = String(contract_no);
  expect(await send(Contract.SubmitContract, { objId }, other)).toMatchObject(refused);
  // The general way to submit a record must refuse this user just as the contract's own endpoint
  // does.
  const command = { documentNo: objId, moduleId: '102020' };
  expect(await send(Office.Approval.SubmitRecordByMobile, command, other)).toMatchObject(refused);
  expect((await send(Contract.SubmitContract, { objId })).vehicle_sale_contracts[0]['status']).toBe(20);
  const inbox = (await ask<Row[]>(company, Office.Approval.Approving, {}, manager)).data!;
  const waiting = inbox.find((row) => row['documentNo'] === contract_no)!;
  expect(waiting).toMatchObject({ moduleId: 102020 });
  // Parameters are text, so the decision is sent as 'false'.
  const refusal = { documentId: String(waiting['documentId']), agree: 'false', comment: '价格' };
  await ask(company, Office.Approval.Approve, refusal, manager);
  expect((await read(objId)).vehicle_sale_contracts[0]['status']).toBe(5);
});

test('income and costs agree with their lines', async () => {
  const { group_overview_info, vw_vehicle_sale_item_details: lines } = await read('HT19002');
  // Without this check the loop would pass for a contract that has no groups.
  expect(group_overview_info).toHaveLength(2);
  for (const overview of group_overview_info) {
    // Lines of the type 消贷 are no part of the income compared here.
    const own = lines.filter(
      (line) => line['group_id'] === overview['group_id'] && line['item_type'] !== '消贷',
    );
    const income = own.reduce((sum, line) => sum + Number(line['income']), 0);
    // Sums of fractions can differ in the last digits, so they are compared to two decimals.
    expect(overview['合同收入']).toBeCloseTo(income, 2);
  }
});
