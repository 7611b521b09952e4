/*
 * Checks a contract sent as JSON and writes it into the company's tables. The part tables are
 * changed in copies that changeParts builds, and the guard and refuse functions throw a Refusal
 * before anything is put in place, so a refused contract leaves no trace. The sender's role
 * decides what counts: the seller's changes go into the header and all parts, those of somebody
 * with a supplying right into the vehicle rows. A repeated request is recognised in two ways, by
 * its exact text and by the ids of its groups.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { statuses, usersOf } from './approval-store';
import { changedBy, isAsRead } from './changes';
import { isAllowed } from './company';
import { headerColumns, partColumns } from './contract-columns';
import { contractParts, promisedVehicles, shortVin, type ContractPart } from './contract-document';
import { readColumns } from './documents';
import { goneText, Refusal, type Call } from './endpoint';
import { malformed, readRecord, recordsOf, type JsonRecord } from './json';
import { settleLeads } from './leads';
import { saveContractBudgets } from './loan-budgets';
import type { Row, Tables } from './tables';
import { now } from './times';

/** The only table that can be changed by somebody who isn't the seller: he assigns vehicles. */
const supplied: readonly string[] = ['vehicle_sale_contract_detail'];

/** Saves either the whole contract or nothing of it. Gives its number. */
export function saveContract(call: Call): string {
  const { company, params, user } = call;
  const { tables } = company;
  const jsonData = params.get('jsonData') ?? '';
  const letters = user!.extend.userId + jsonData;
  // The same text from the same user gets the number of the first save back, with no check and no
  // second write. The user id is part of the key, so another user's identical text goes through
  // the checks.
  const repeated = company.saves.get(letters);
  if (repeated) return repeated;
  const sent = readRecord(jsonData);
  const [header, ...others] = recordsOf(sent, 'vehicle_sale_contracts');
  if (!header || others.length || !recordsOf(sent, 'vehicle_sale_contract_detail_groups').length)
    throw new Refusal(malformed);

  if (!['CREATE', 'UPDATE'].includes(header['opCode'] as string)) throw new Refusal(malformed);
  const before = findSaved(tables, sent, header);
  const isNew = header['opCode'] === 'CREATE';
  // Whoever creates a contract has the seller's rights in this save, even if the sent seller_id
  // names a colleague.
  const isSeller = isNew || before?.['seller_id'] === user!.extend.userId;
  if (isNew) guardNew(call, before);
  else guard(call, before, header, isSeller);

  // The number follows the length of the table: with 57 contracts stored the next one is HT20057,
  // then HT20058. No number is given twice as long as contracts are only added or replaced, as
  // here. A resent contract keeps its number.
  const contract_no = String(before?.['contract_no'] ?? `HT${20_000 + tables.vehicle_sale_contracts.length}`);
  // A resent contract starts from empty parts, so rows it no longer contains disappear: after d1
  // and d2, a second sending with d1 alone leaves one row.
  const stored = isNew ? withoutContract(tables, contract_no) : tables;
  const changed = changeParts(stored, sent, contract_no, isSeller, tables.vehicles);
  const own = (name: ContractPart) => changed[name].filter((row) => row['contract_no'] === contract_no);
  const details = own('vehicle_sale_contract_detail');
  refuseVehicles(call, details, contract_no);
  own('vehicle_sale_contract_detail_groups').forEach((group, index) =>
    refuseGroup(group, index + 1, details, tables.vehicles),
  );

  const { file_urls, ...columns } = readColumns(header, headerColumns);
  const time = now();
  // Later entries win: the stored row, then what the seller sent, then the values set here, so a
  // sent status has no effect. The length is tested because every() is true for no rows, and an
  // empty contract would count as delivered.
  const row: Row = {
    ...before,
    ...(isSeller && withKnownParties(call, columns, before)),
    file_urls,
    contract_no,
    document_no: contract_no,
    contract_status: details.length && details.every((vehicle) => vehicle['real_deliver_time']) ? 2 : 1,
    status: before?.['status'] ?? statuses.draft,
    user_id: before?.['user_id'] ?? user!.extend.userId,
    user_name: before?.['user_name'] ?? user!.extend.userName,
    create_time: before?.['create_time'] ?? time,
    ...changedBy(user!.extend.userId, before, time),
  };
  // All checks are done: from here on, records are changed.
  const budgets = isSeller ? saveContractBudgets(call, sent, contract_no, changed, isNew) : {};
  Object.assign(tables, changed, budgets);
  if (before) tables.vehicle_sale_contracts[tables.vehicle_sale_contracts.indexOf(before)] = row;
  else tables.vehicle_sale_contracts.unshift(row);
  settleLeads(company);
  // Remembered last, so a refused request is checked afresh when it is sent again.
  company.saves.set(letters, contract_no);
  return contract_no;
}

/** If the groups of a "new" contract are known, it was saved before, and the phone didn't get the answer. */
function findSaved(tables: Tables, sent: JsonRecord, header: JsonRecord): Row | undefined {
  const byNumber = (contractNo: unknown) =>
    tables.vehicle_sale_contracts.find((row) => row['contract_no'] === contractNo);
  // An update names its contract. In a creation the sent number is ignored, and one known group id
  // is enough to find the contract.
  if (header['opCode'] !== 'CREATE') return byNumber(header['contract_no']);
  const ids = recordsOf(sent, 'vehicle_sale_contract_detail_groups').map(({ group_id }) => group_id);
  const known = tables.vehicle_sale_contract_detail_groups.find((group) => ids.includes(group['group_id']));
  return known && byNumber(known['contract_no']);
}

export const changedMeanwhile = '合同已被他人修改，请重新打开';

/** A new contract that was saved before is replaced, unless it has been changed since. */
function guardNew({ user }: Call, before: Row | undefined): void {
  if (!isAllowed(user, PopedomCodes.Contract.NewDocuments)) throw new Refusal('您没有新建合同的权限');
  // The sender must have created the contract and it must still be a draft. Equal times then show
  // that nothing was saved after the first time.
  const isOwn = before?.['user_id'] === user!.extend.userId && before['status'] === statuses.draft;
  if (before && !(isOwn && before['modify_time'] === before['create_time']))
    throw new Refusal(changedMeanwhile);
}

/** The tables as they were before a contract was saved. */
function withoutContract(tables: Tables, contract_no: string): Pick<Tables, ContractPart> {
  const parts = Object.keys(contractParts).map((name) => [
    name,
    tables[name as ContractPart].filter((row) => row['contract_no'] !== contract_no),
  ]);
  return Object.fromEntries(parts) as Pick<Tables, ContractPart>;
}

function guard({ user }: Call, before: Row | undefined, header: JsonRecord, isSeller: boolean): void {
  const { Contract } = PopedomCodes;
  if (!before) throw new Refusal(goneText);
  const maySupply = isAllowed(user, Contract.SupplyCar) || isAllowed(user, Contract.ReplacementVehicles);
  if (!isSeller && !maySupply) throw new Refusal('您没有修改此合同的权限');
  // An agreed contract may still be saved; only a status above that closes it.
  if (Number(before['status']) > statuses.agreed) throw new Refusal('合同当前状态不能修改');
  if (!isAsRead(before, header['modify_time'])) throw new Refusal(changedMeanwhile);
}

/** Refuses an unknown customer or seller. A customer who was in the contract before may stay. */
function withKnownParties({ company, user }: Call, header: Row, before: Row | undefined): Row {
  const { interested_customers, related_objects } = company.tables;
  const { customer_id } = header;
  const isSigner = (party: Row) => party['object_id'] === customer_id;
  const isKnown =
    customer_id === before?.['customer_id'] ||
    [related_objects, interested_customers].some((rows) => rows.some(isSigner));
  if (!isKnown) throw new Refusal('签约客户不存在，请重新选择');
  // The seller is the one sent, else the stored one, else the sender. His name comes from the user
  // list, whatever name was sent.
  const seller_id = header['seller_id'] ?? before?.['seller_id'] ?? user!.extend.userId;
  const seller = usersOf(company).get(seller_id)?.['user_name'];
  if (!seller) throw new Refusal('销售员不存在，请重新选择');
  return { ...header, seller_id, seller };
}

type Parts = Pick<Tables, ContractPart>;

/** Copies of the tables with the sent changes. All rows of a deleted group are deleted with it. */
function changeParts(
  tables: Parts,
  sent: JsonRecord,
  contract_no: string,
  isSeller: boolean,
  stock: readonly Row[],
): Parts {
  // Stays empty for anybody but the seller, so a supplier's DELETE of a group takes no vehicle
  // rows along.
  const gone = new Set(
    recordsOf(sent, 'vehicle_sale_contract_detail_groups')
      .filter(({ opCode }) => isSeller && opCode === 'DELETE')
      .map(({ group_id }) => group_id),
  );
  const parts = (Object.keys(contractParts) as ContractPart[]).map((name) => {
    const rows = [...tables[name]];
    if (!isSeller && !supplied.includes(name)) return [name, rows];
    for (const record of recordsOf(sent, name)) changeRow(rows, record, name, contract_no);
    const left = rows.filter((row) => !gone.has(row['group_id']));
    if (name !== 'vehicle_sale_contract_detail') return [name, left];
    keepDelivered(tables[name], left);
    // Rows of deleted groups are left out here: an assigned vehicle may go together with its
    // group, unless it is delivered, which keepDelivered has refused by now.
    keepMatched(
      tables[name].filter((row) => !gone.has(row['group_id'])),
      recordsOf(sent, name),
    );
    const isOwn = (row: Row) => row['contract_no'] === contract_no;
    return [name, left.map((row) => (isOwn(row) ? withStock(stock, row) : row))];
  });
  return Object.fromEntries(parts) as Parts;
}

function changeRow(rows: Row[], record: JsonRecord, name: ContractPart, contract_no: string): void {
  const { opCode, [contractParts[name]]: id } = record;
  const columns = partColumns[name];
  const isNamed = (typeof id === 'string' && id) || typeof id === 'number';
  if (!columns || !isNamed || !['CREATE', 'UPDATE', 'DELETE'].includes(opCode as string))
    throw new Refusal(malformed);
  // Ids are compared as text, so 7 and '7' name the same row.
  const index = rows.findIndex((row) => String(row[contractParts[name]]) === String(id));
  const before = rows[index];
  if (before && before['contract_no'] !== contract_no) throw new Refusal('记录属于其他合同，无法保存');
  if (opCode === 'DELETE') {
    if (before) rows.splice(index, 1);
    return;
  }
  // The id and contract_no come last and overrule sent columns, which turns NewId into the real
  // number. CREATE and UPDATE do the same: a known row is merged, an unknown one added.
  const row = { ...before, ...readColumns(record, columns), [contractParts[name]]: id, contract_no } as Row;
  if (before) rows[index] = row;
  else rows.push(row);
}

const stockColumns = ['vehicle_id', 'vehicle_cost', 'warehouse_id', 'warehouse_name', 'in_stock_time'];

/**
 * Fills in what the stock knows of a vehicle. A delivered one isn't in stock any more, and keeps what was filled in
 * before.
 */
function withStock(stock: readonly Row[], row: Row): Row {
  if (row['real_deliver_time']) return row;
  const vin = row['vehicle_vin'] && shortVin(row['vehicle_vin']);
  const vehicle = stock.find(({ vehicle_vin }) => shortVin(vehicle_vin) === vin);
  // With no matching vehicle all these columns become null, so nothing remains of a vehicle that
  // was taken away.
  return { ...row, ...Object.fromEntries(stockColumns.map((column) => [column, vehicle?.[column] ?? null])) };
}

/** A delivered vehicle can't be removed from its contract. */
function keepDelivered(before: readonly Row[], after: readonly Row[]): void {
  const vins = new Map(after.map((row) => [row['contract_detail_id'], shortVin(row['vehicle_vin'])]));
  for (const { contract_detail_id, real_deliver_time, vehicle_vin } of before) {
    // A row that is gone gives undefined and a swapped vehicle another short VIN, so both are
    // refused. Sending the same VIN in its short form passes.
    if (real_deliver_time && vehicle_vin && vins.get(contract_detail_id) !== shortVin(vehicle_vin))
      throw new Refusal(`车辆${vehicle_vin}已交付，不能换车或删除`);
  }
}

/** A row can't be deleted while a vehicle is assigned to it. */
function keepMatched(before: readonly Row[], sent: readonly JsonRecord[]): void {
  const vins = new Map(before.map((row) => [row['contract_detail_id'], row['vehicle_vin']]));
  for (const { opCode, contract_detail_id, vehicle_vin } of sent) {
    const vin = vins.get(contract_detail_id as string);
    // The deleting record itself must show that the vehicle was taken off: it passes with an empty
    // vehicle_vin and is refused with one still filled in.
    if (opCode === 'DELETE' && vin && vehicle_vin) throw new Refusal(`车辆${vin}已配车，不能删除`);
  }
}

/** Refuses a quantity that differs from the number of rows, and vehicles of another model than the group's. */
function refuseGroup(group: Row, no: number, details: readonly Row[], stock: readonly Row[]): void {
  const own = details.filter((row) => row['group_id'] === group['group_id']);
  // For two rows the quantity must be 2 or '2'; 3, 2.5 and -3 are refused.
  if (Number(group['vehicle_quantity']) !== own.length) throw new Refusal(`分组${no}的数量与交付明细不符`);
  const vins = new Set(own.filter((row) => row['vehicle_vin']).map((row) => shortVin(row['vehicle_vin'])));
  const found = stock.filter((vehicle) => vins.has(shortVin(vehicle['vehicle_vin'])));
  const strange = found.find((vehicle) => String(vehicle['vno_id']) !== String(group['vno_id']));
  if (strange) throw new Refusal(`车辆${strange['vehicle_vin']}不是分组${no}的车型`);
}

function refuseVehicles({ company }: Call, details: readonly Row[], contract_no: string): void {
  // This is the state before the save, so a vehicle may turn up under this contract's own number,
  // which is allowed.
  const held = promisedVehicles(company);
  const own = new Set<string>();
  for (const { vehicle_vin } of details.filter((row) => row['vehicle_vin'])) {
    // LTESTYH4250101628 and 50101628 have the same short VIN and count as one vehicle.
    const vin = shortVin(vehicle_vin);
    const holder = held.get(vin)?.['contract_no'];
    if (holder && holder !== contract_no) throw new Refusal(`车辆${vehicle_vin}已配给合同${holder}`);
    if (own.has(vin)) throw new Refusal(`车辆${vehicle_vin}在合同中重复`);
    own.add(vin);
  }
}
