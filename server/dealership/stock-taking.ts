/*
 * Makes documents in which the parts of a station are counted, takes the counts from phones and
 * hands finished documents over for approval. `generate` chooses the parts and copies their stock
 * and cost into lines, `save` replaces lines while the document is a draft, and `submitDocument`
 * needs a count in every line before the first submission. The documents live in
 * `company.stockTakings` and are changed in place. Counts are turned away if another user has
 * changed the document, or the stock has moved, since the phone read them.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { loginStations } from './accounts';
import { amount, cents } from './amounts';
import { isDoneBy, statuses, submit } from './approval-store';
import { changedBy, isUnchanged } from './changes';
import type { ApprovalKind, Call, Company, StaffMember, StockTaking, StockTakingLine } from './company';
import { Envelope, Refusal, type Endpoint } from './endpoint';
import { malformed, readRecord, recordsOf, textOf, type JsonRecord } from './json';
import { outflowsBetween, partEntries } from './part-store';
import { answerPage, sortRows } from './queries';
import type { Row } from './tables';
import { now, readTime } from './times';
import { warehousesOf } from './warehouses';

/**
 * This code names the module for approvals and is also the key under which `submitterStations`
 * looks up the stations of a user.
 */
const module = PopedomCodes.PartCheck.Create;

/** Documents in which parts are counted, as their approvers know them. */
export const stockTakingKind: ApprovalKind<StockTaking> = {
  moduleId: module,
  moduleName: '配件盘存',
  find: ({ stockTakings }, documentNo) => stockTakings.find((document) => document.documentNo === documentNo),
  describe,
  // Revoking is possible while `status` is below `agreed`, so the order of the numbers in
  // `statuses` matters. Voiding is possible only at exactly `agreed`.
  guard({ userId, status }, change, { user }) {
    if (userId !== user!.extend.userId) throw new Refusal('只有制单人可以进行此操作');
    const isPossible =
      (change === statuses.revoked && status < statuses.agreed) ||
      (change === statuses.voided && status === statuses.agreed);
    if (!isPossible) throw new Refusal('单据当前状态不能进行此操作');
  },
};

function findDocument(company: Company, documentNo: string): StockTaking {
  const document = stockTakingKind.find(company, documentNo);
  if (!document) throw new Refusal('盘点单不存在');
  return document;
}

/** A document without its lines, but with their totals. */
function describe({ lines, modify_time, modifier_id, modified_since: _, ...document }: StockTaking) {
  // Lines that have not been counted add nothing to the amounts.
  const counted = lines.filter(({ checkStatus }) => checkStatus);
  // A count of 8 against a stock of 5 at a cost of 10 gives 30, and a count of 3 against 5 at a
  // cost of 5 gives -10. Gains and losses are added up apart, so `profitAmount` is 30,
  // `lossesAmount` 10 and `pcsPrice` 20.
  const differences = counted.map((line) => (amount(line.quantityFact) - line.quantityStock) * line.cost);
  const worth = (sign: 1 | -1) =>
    cents(differences.reduce((sum, difference) => sum + Math.max(0, sign * difference), 0));
  const [profitAmount, lossesAmount] = [worth(1), worth(-1)];
  return {
    ...document,
    modifier: modifier_id,
    modifyTime: modify_time,
    planCheckQuantity: lines.length,
    checkQuantity: counted.length,
    profitAmount,
    lossesAmount,
    pcsPrice: cents(profitAmount - lossesAmount),
  };
}

function rangeData(call: Call) {
  // Only the stations that `guardStation` accepts are offered, with their warehouses.
  const own = loginStations(call);
  return {
    stations: call.company.stations
      .filter(({ stationId }) => own.includes(stationId))
      .map(({ stationId, stationName }) => ({ station_id: stationId, station_name: stationName })),
    partWarehouses: warehousesOf(partEntries(call.company))
      .filter(({ stationId }) => own.includes(String(stationId)))
      .map(({ stationId, warehouseId, warehouseName }) => ({
        warehouse_id: warehouseId,
        warehouse_name: warehouseName,
        station_id: stationId,
      })),
  };
}

/** The parts in a range, or some of them at random if the range asks for a number. */
function chooseParts(company: Company, range: JsonRecord): Row[] {
  const [station, warehouse] = [textOf(range, 'stationId'), textOf(range, 'warehouseId')];
  // Positions may be separated by a normal or a full-width comma, and blank ones are dropped, so "
  // A-1-1，B-1-1" gives two.
  const positions = textOf(range, 'depositPosition')
    .split(/[,，]/)
    .map((position) => position.trim())
    .filter((position) => position);
  const [first, last] = [textOf(range, 'beginDate'), textOf(range, 'endDate')];
  if ([first, last].some((day) => day && !readTime(day))) throw new Refusal('出库日期格式错误');
  // `moved` tells which stock left the store in the period. A missing last day means until now.
  // Without either day it stays undefined and limits nothing.
  const moved = first || last ? outflowsBetween(company, first, last || now()) : undefined;
  // An empty number becomes 0, which means all parts. Negative numbers, fractions and words are
  // refused.
  const count = Number(textOf(range, 'checkNum'));
  if (!Number.isInteger(count) || count < 0) throw new Refusal('抽盘品种数必须是整数');

  const entries = partEntries(company).filter(
    (entry) =>
      String(entry['station_id']) === station &&
      (!warehouse || String(entry['warehouse_id']) === warehouse) &&
      (!positions.length || positions.includes(String(entry['deposit_position'] ?? ''))) &&
      (!moved || moved.has(entry['stock_id'])),
  );
  // Random entries are removed until `count` are left, so 250 parts and a count of 4 take 246
  // rounds. The others keep their order. `filter` has made a new array, so removing entries here
  // does not take parts out of the store.
  while (count && entries.length > count) entries.splice(Math.floor(Math.random() * entries.length), 1);
  if (!entries.length) throw new Refusal('所选范围内没有配件，请重新选择');
  return entries;
}

/** Makes a document about the parts in a range. */
export function generate(
  company: Company,
  range: JsonRecord,
  { userNo, extend: { userId, userName } }: StaffMember,
  time = now(),
): StockTaking {
  const stationId = textOf(range, 'stationId');
  const { stockTakings, stations } = company;
  const day = time.slice(2, 10).replaceAll('-', '');
  // If two documents exist, the next one made on 2026-12-23 becomes PD2612230003. The counter is
  // the length of the whole list, not of the day, so numbers stay unique only while no document is
  // removed.
  const documentNo = `PD${day}${String(stockTakings.length + 1).padStart(4, '0')}`;
  // `chooseParts` can refuse while this object is built. The document is added to the list only
  // afterwards, so a bad range leaves nothing behind. Line ids contain the document number, which
  // tells them apart from those of other documents.
  const document: StockTaking = {
    documentNo,
    status: statuses.draft,
    stationId,
    stationName: stations.find((station) => station.stationId === stationId)?.stationName,
    creator: `${userName}(${userNo})`,
    userId,
    createTime: time,
    ...changedBy(userId, undefined, time),
    lines: chooseParts(company, range).map((entry, index) => ({
      pcsDetailId: `${documentNo}-${index + 1}`,
      stockId: String(entry['stock_id']),
      depositPosition: String(entry['deposit_position'] ?? ''),
      quantityStock: amount(entry['quantity']),
      cost: amount(entry['cost']),
    })),
  };
  stockTakings.push(document);
  return document;
}

/** Only users of a station may count there. */
function guardStation(call: Call, stationId: string): void {
  if (!loginStations(call).includes(stationId)) throw new Refusal('您不能盘点该站点的配件');
}

function answerNew(call: Call) {
  const range = readRecord(call.params.get('checkRange'));
  // The station is checked before `generate` runs, because that already stores the document.
  guardStation(call, textOf(range, 'stationId'));
  return describe(generate(call.company, range, call.user!));
}

/** Phones send the direction in capitals here, but `sortRows` expects small letters. */
function sortBy(rows: readonly Row[], orderBy: string | null, columns: readonly string[]): Row[] {
  // A missing direction counts as ascending, and "partNo DESC" becomes "partNo desc". Without
  // `orderBy` the column is empty, and an empty order is passed on.
  const [column, direction = 'ASC'] = (orderBy ?? '').split(' ');
  return sortRows(rows, column && `${column} ${direction.toLowerCase()}`, columns);
}

function answerList({ company, params }: Call): Envelope {
  const condition = readRecord(params.get('condition'));
  const [status, text] = [textOf(condition, 'status'), textOf(condition, 'searchString').trim()];
  const [first, last] = [textOf(condition, 'startCreateTime'), textOf(condition, 'endCreateTime')];
  // An empty condition lets every document through, as an empty search text is contained in any
  // string. Days are compared as texts, which works while they are written like the start of
  // `createTime`.
  const found = company.stockTakings.filter((document) => {
    const day = document.createTime.slice(0, 10);
    const { documentNo, creator, remark = '' } = document;
    return (
      (!status || String(document.status) === status) &&
      [documentNo, creator, remark].some((column) => column.includes(text)) &&
      (!first || day >= first) &&
      (!last || day <= last)
    );
  });
  return answerPage(sortBy(found.map(describe), params.get('orderBy'), ['createTime']), params);
}

function entriesById(company: Company): Map<string, Row> {
  return new Map(partEntries(company).map((entry) => [String(entry['stock_id']), entry]));
}

/** Counted lines keep the stock that they were compared with. All others show the current stock. */
function answerLines({ company, params }: Call): Row[] {
  const entries = entriesById(company);
  const { lines } = findDocument(company, params.get('documentNo') ?? '');
  const rows = lines.map(({ stockId, ...line }): Row => {
    // A line whose part is no longer found is still listed, but without the part's number, name
    // and warehouse.
    const entry = entries.get(stockId) ?? {};
    const quantityStockNow = amount(entry['quantity']);
    return {
      ...line,
      partNo: entry['part_no'],
      partName: entry['part_name'],
      producingArea: entry['producing_area'],
      warehouseName: entry['warehouse_name'],
      quantityStock: line.checkStatus ? line.quantityStock : quantityStockNow,
      quantityStockNow,
    };
  });
  return sortBy(rows, params.get('orderBy'), ['depositPosition', 'partNo']);
}

function readLine(sent: JsonRecord, line: StockTakingLine, { userNo, extend }: StaffMember): StockTakingLine {
  // `Number` would turn an empty text into 0, so a missing count is made NaN and refused below. A
  // count of "0" is valid, since the text itself is not empty.
  const quantityFact = Number(textOf(sent, 'quantityFact') || NaN);
  const checkTime = textOf(sent, 'checkTime');
  // The negated comparison catches NaN as well as negative counts.
  if (!(quantityFact >= 0) || !readTime(checkTime) || Number(sent['checkStatus']) !== 1)
    throw new Refusal(malformed);
  // Phones also send the lines that were counted before. These keep the name of whoever counted them.
  const isKnown = line.checkTime === checkTime && line.quantityFact === quantityFact;
  // Id, stock id and cost come from the stored line, so a phone cannot change them. Another
  // quantity or time makes this a new count under the name of the sender.
  return {
    ...line,
    depositPosition: textOf(sent, 'depositPosition'),
    quantityFact,
    quantityStock: amount(sent['quantityStock']),
    checkStatus: 1,
    checkTime,
    checkUserNo: isKnown ? line.checkUserNo : userNo,
    checkUserName: isKnown ? line.checkUserName : extend.userName,
    remark: sent['remark'] === null ? null : textOf(sent, 'remark'),
    flag: Number(sent['flag']) === 1 ? 1 : 0,
  };
}

/** Stores the sent counts, all of them or none. */
function save(call: Call) {
  const { company, params, user } = call;
  const sent = readRecord(params.get('parameter'));
  const document = findDocument(company, textOf(sent, 'documentNo'));
  guardStation(call, document.stationId);
  const lines = new Map(document.lines.map((line) => [line.pcsDetailId, line]));
  // All records are read before anything is stored, so one bad line refuses the whole request.
  // `readLine` returns new lines and leaves the stored ones as they are.
  const counted = recordsOf(sent, 'partCheckStockDetails').map((record) => {
    const line = lines.get(textOf(record, 'pcsDetailId'));
    if (!line) throw new Refusal('盘点明细不属于该盘点单');
    return readLine(record, line, user!);
  });
  const { userId } = user!.extend;
  if (document.status !== statuses.draft)
    return new Envelope({ errcode: 1, message: '盘点单已提交，不能再盘点' });
  // The user's id is passed because a change of his own is no conflict: his phone holds an old
  // time if an answer was lost.
  if (!isUnchanged(document, sent['modifyTime'], userId)) return new Envelope({ errcode: 501 });

  const entries = entriesById(company);
  const stockOf = ({ stockId }: StockTakingLine) => amount(entries.get(stockId)?.['quantity']);
  // The stock that the phone compared with must still be the current one. If it sent 7 and one
  // piece has been taken out since, the answer gives 6 as `quantityStockNow` and no count is
  // stored.
  const moved = counted.filter((line) => line.quantityStock !== stockOf(line));
  if (moved.length) {
    const data = moved.map((line) => ({ pcsDetailId: line.pcsDetailId, quantityStockNow: stockOf(line) }));
    return new Envelope({ errcode: 5, data });
  }
  // Setting a key that exists keeps its place in the map, so the lines stay in order and those
  // that were not sent remain.
  for (const line of counted) lines.set(line.pcsDetailId, line);
  document.lines = [...lines.values()];
  // The new time goes back in the answer, and the phone needs it as `modifyTime` for its next
  // save.
  Object.assign(document, changedBy(userId, document));
  return { modifier: document.modifier_id, modifyTime: document.modify_time };
}

/** The stations for which a user may submit documents. */
function submitterStations({ extend: { moduleIds, moduleStations, sysStations } }: StaffMember): string[] {
  // A user without the module has no stations here. With it, a text such as "1,12" limits him to
  // these two, and without such a text his `sysStations` count.
  if (!moduleIds?.includes(module)) return [];
  const own = moduleStations?.[module];
  return own ? own.split(',') : (sysStations ?? []).map(({ stationId }) => stationId);
}

/** Submits a document. If it is sent again before anybody has decided, only its department and remark change. */
function submitDocument({ company, params, user }: Call) {
  const sent = readRecord(params.get('parameter'));
  const document = findDocument(company, textOf(sent, 'documentNo'));
  const { userId, userName } = user!.extend;
  // The maker is known by his id or by the text that `generate` wrote into `creator`.
  if (document.userId !== userId && document.creator !== `${userName}(${user!.userNo})`)
    throw new Refusal('只有制单人可以提交盘点单');
  const unit = company.departments.find(({ unit_id }) => unit_id === textOf(sent, 'unitId'));
  if (!submitterStations(user!).includes(unit?.default_station ?? ''))
    throw new Refusal('您不能以该部门提交盘点单');
  // Once this user has submitted the document, both the check of its lines and `submit` are
  // skipped, so a repeated request does not start a second approval.
  if (!isDoneBy(company, stockTakingKind, document.documentNo, statuses.submitted, userId)) {
    if (!document.lines.length || document.lines.some(({ checkStatus }) => !checkStatus))
      throw new Refusal('当前盘存单存在未盘点的配件');
    submit(company, stockTakingKind, document.documentNo, userId);
  }
  const [departmentId, departmentName] = [unit!.unit_id, unit!.unit_name];
  // `userId` is stored as well because `guard` knows the maker by his id alone, even if he was
  // recognised by `creator` here.
  Object.assign(document, { departmentId, departmentName, remark: textOf(sent, 'remark'), userId });
  // The status is read after `submit`, so the answer shows the one that the submission has left.
  const { remark, status } = document;
  return { departmentId, departmentName, remark, status, userId };
}

const { Check } = ApiEndpoints.Part;

export const stockTakingEndpoints: Endpoint[] = [
  { path: Check.GetRangeInitData, answer: rangeData },
  { path: Check.GenPartCheckStocks, answer: answerNew },
  { path: Check.PartCheckStockList, answer: answerList },
  { path: Check.PartCheckStockDetail, answer: answerLines },
  { path: Check.CheckPartStock, answer: save },
  { path: Check.Submit, answer: submitDocument },
];
