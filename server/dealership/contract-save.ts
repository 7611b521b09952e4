import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { statuses } from './approval-store';
import { isAllowed } from './company';
import { contractParts, heldVehicles, shortVin, type ContractPart } from './contract-document';
import { Refusal, type Call } from './endpoint';
import { malformed, readRecord, recordsOf, type JsonRecord } from './json';
import { settleLeads } from './leads';
import { saveContractBudgets } from './loan-budgets';
import type { Row, Tables } from './tables';
import { now } from './times';

/** Whoever sends them has read them here. */
const ownColumns = [
  'opCode',
  'status',
  'status_meaning',
  'contract_status',
  'user_id',
  'user_no',
  'user_name',
  'unit_name',
  'create_time',
  'modify_time',
  'creator',
  'modifier',
];

/** What may be asked of whoever only supplies vehicles. */
const supplied: readonly string[] = ['vehicle_sale_contract_detail'];

/** Records are kept as they are sent: most of their columns belong to other programs of the dealership. */
function readColumns(record: JsonRecord): Row {
  const columns = Object.entries(record).filter(
    ([name, value]) => !ownColumns.includes(name) && !name.endsWith('_meaning') && typeof value !== 'object',
  );
  const emptied = Object.entries(record).filter(
    ([name, value]) => value === null && !ownColumns.includes(name),
  );
  return Object.fromEntries([...columns, ...emptied]) as Row;
}

/** Saves a contract whole, or nothing of it. Gives its number. */
export function saveContract(call: Call): string {
  const { company, params, user } = call;
  const { tables } = company;
  const jsonData = params.get('jsonData') ?? '';
  const sent = readRecord(jsonData);
  const [header, ...others] = recordsOf(sent, 'vehicle_sale_contracts');
  if (!header || others.length || !recordsOf(sent, 'vehicle_sale_contract_detail_groups').length)
    throw new Refusal(malformed);

  const before = findSaved(tables, sent, header);
  const last = before && company.lastSaves.get(String(before['contract_no']));
  if (last?.jsonData === jsonData) return String(before!['contract_no']);
  const isNew = header['opCode'] === 'CREATE';
  const isSeller = isNew || before?.['seller_id'] === user!.extend.userId;
  if (isNew) guardNew(call, before, !!last?.isNew);
  else guard(call, before, header, isSeller);

  const contract_no = String(before?.['contract_no'] ?? `HT${20_000 + tables.vehicle_sale_contracts.length}`);
  const stored = isNew ? withoutContract(tables, contract_no) : tables;
  const changed = changeParts(stored, sent, contract_no, isSeller);
  const details = changed.vehicle_sale_contract_detail.filter((row) => row['contract_no'] === contract_no);
  refuseHeldVehicles(call, details, contract_no);

  const row: Row = {
    ...before,
    ...(isSeller ? readColumns(header) : { file_urls: textOrNull(header['file_urls']) }),
    contract_no,
    document_no: contract_no,
    contract_status: details.length && details.every((vehicle) => vehicle['real_deliver_time']) ? 2 : 1,
    status: before?.['status'] ?? statuses.draft,
    user_id: before?.['user_id'] ?? user!.extend.userId,
    user_name: before?.['user_name'] ?? user!.extend.userName,
    create_time: before?.['create_time'] ?? now(),
    modify_time: now(),
  };
  // Nothing is refused from here on.
  const budgets = isSeller ? saveContractBudgets(call, sent, contract_no, changed, isNew) : {};
  Object.assign(tables, changed, budgets);
  if (before) tables.vehicle_sale_contracts[tables.vehicle_sale_contracts.indexOf(before)] = row;
  else tables.vehicle_sale_contracts.unshift(row);
  settleLeads(company);
  company.lastSaves.set(contract_no, { jsonData, isNew });
  return contract_no;
}

/** A new contract whose groups are known has been saved already: its answer was lost. */
function findSaved(tables: Tables, sent: JsonRecord, header: JsonRecord): Row | undefined {
  const byNumber = (contractNo: unknown) =>
    tables.vehicle_sale_contracts.find((row) => row['contract_no'] === contractNo);
  if (header['opCode'] !== 'CREATE') return byNumber(header['contract_no']);
  const ids = recordsOf(sent, 'vehicle_sale_contract_detail_groups').map(({ group_id }) => group_id);
  const known = tables.vehicle_sale_contract_detail_groups.find((group) => ids.includes(group['group_id']));
  return known && byNumber(known['contract_no']);
}

const changedMeanwhile = '合同已被他人修改，请重新打开';

/** One that was saved already is replaced, unless something has happened to it since. */
function guardNew({ user }: Call, before: Row | undefined, isUntouched: boolean): void {
  if (!isAllowed(user, PopedomCodes.Contract.NewDocuments)) throw new Refusal('您没有新建合同的权限');
  const isOwn = before?.['user_id'] === user!.extend.userId && before['status'] === statuses.draft;
  if (before && !(isOwn && isUntouched)) throw new Refusal(changedMeanwhile);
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
  if (!before) throw new Refusal('合同不存在，请刷新后重试');
  const maySupply = isAllowed(user, Contract.SupplyCar) || isAllowed(user, Contract.ReplacementVehicles);
  if (!isSeller && !maySupply) throw new Refusal('您没有修改此合同的权限');
  if (Number(before['status']) > statuses.agreed) throw new Refusal('合同当前状态不能修改');
  if (header['modify_time'] !== before['modify_time']) throw new Refusal(changedMeanwhile);
}

type Parts = Pick<Tables, ContractPart>;

/** Copies of all tables with what has been sent, by `opCode`; a group that goes takes everything with it. */
function changeParts(tables: Parts, sent: JsonRecord, contract_no: string, isSeller: boolean): Parts {
  const gone = new Set(
    recordsOf(sent, 'vehicle_sale_contract_detail_groups')
      .filter(({ opCode }) => isSeller && opCode === 'DELETE')
      .map(({ group_id }) => group_id),
  );
  const parts = Object.entries(contractParts).map(([name, key]) => {
    const rows = [...tables[name as ContractPart]];
    if (!isSeller && !supplied.includes(name)) return [name, rows];
    for (const record of recordsOf(sent, name)) changeRow(rows, record, key, contract_no);
    return [name, rows.filter((row) => !gone.has(row['group_id']))];
  });
  return Object.fromEntries(parts) as Parts;
}

function changeRow(rows: Row[], record: JsonRecord, key: string, contract_no: string): void {
  const id = record[key];
  if (typeof id !== 'string' && typeof id !== 'number') throw new Refusal(malformed);
  const index = rows.findIndex((row) => String(row[key]) === String(id));
  const before = rows[index];
  if (before && before['contract_no'] !== contract_no) throw new Refusal('记录属于其他合同，无法保存');
  if (record['opCode'] === 'DELETE') {
    if (before) rows.splice(index, 1);
    return;
  }
  const row = { ...before, ...readColumns(record), contract_no };
  if (before) rows[index] = row;
  else rows.push(row);
}

function refuseHeldVehicles({ company }: Call, details: readonly Row[], contract_no: string): void {
  const held = heldVehicles(company);
  for (const { vehicle_vin } of details) {
    const holder = vehicle_vin && held.get(shortVin(vehicle_vin));
    if (holder && holder !== contract_no) throw new Refusal(`车辆${vehicle_vin}已配给合同${holder}`);
  }
}

function textOrNull(value: unknown): string | null {
  return typeof value === 'string' ? value : null;
}
