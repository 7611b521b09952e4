/*
 * Lets users browse the parts in stock, with one search behind both the list and its totals, so
 * that the two can't disagree about which parts match. The history of a part comes from the
 * movements instead and is looked up by its stock id.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { amount, cents, sum } from './amounts';
import type { Call, Endpoint } from './endpoint';
import { readRecord, textOf } from './json';
import { answerPage, makeFilter, sortRows } from './queries';
import type { Row } from './tables';
import { warehousesOf } from './warehouses';

/** The parts that a user asks for, by name or number and by where they lie. */
function findParts({ company, params }: Call): Row[] {
  const criteria = readRecord(params.get('searchCriteria'));
  const isThere = makeFilter(
    { station_id: criteria['stationIds'] ?? null, warehouse_id: criteria['warehouseId'] ?? null },
    ['station_id', 'warehouse_id'],
  );
  // Both sides are compared in lower case, so 'pj-1000' finds 'PJ-1000'. An empty text is
  // contained in every name, so a search without one keeps all parts that lie in the right place.
  const text = textOf(criteria, 'partName').trim().toLowerCase();
  const isNamed = (part: Row) =>
    [part['part_name'], part['part_no']].some((name) =>
      String(name ?? '')
        .toLowerCase()
        .includes(text),
    );
  return company.tables.part_stocks.filter((part) => isThere(part) && isNamed(part));
}

const { Part } = ApiEndpoints.StockBrowse;

export const partStockEndpoints: Endpoint[] = [
  {
    path: Part.WareHouse,
    answer: ({ company }) => ({ partWarehouse: warehousesOf(company.tables.part_stocks) }),
  },
  {
    path: Part.Query,
    answer: (call) => {
      const order = call.params.get('orderBy');
      return answerPage(sortRows(findParts(call), order, ['last_pis_time', 'last_pos_time']), call.params);
    },
  },
  {
    path: Part.Summary,
    answer: (call) => {
      const parts = findParts(call);
      // The totals cover every match, not only the page on show. Products are added before the
      // conversion, so that small remainders don't add up.
      const cost = parts.reduce((total, part) => total + amount(part['quantity']) * amount(part['cost']), 0);
      return { totalCost: cents(cost), totalCount: sum(parts, 'quantity') };
    },
  },
  {
    path: Part.History,
    answer: ({ company, params }) => {
      const { stockId, outType } = readRecord(params.get('historySearchCriteria'));
      // `outType` can be 0, for parts taken out. `??` keeps that value, where `||` would turn it
      // into null and lose the condition.
      const matches = makeFilter({ stock_id: stockId, out_type: outType ?? null }, ['stock_id', 'out_type']);
      // Without a stock id the history is empty, so the filter never runs without a part to look
      // for.
      const movements = stockId ? company.tables.part_movements.filter(matches) : [];
      const rows = sortRows(movements, 'create_time desc', ['create_time']);
      return answerPage(
        rows.map((movement) => ({
          outType: movement['out_type'],
          createTime: movement['create_time'],
          pioType: movement['pio_type'],
          price: movement['price'],
          quantity: movement['quantity'],
        })),
        params,
      );
    },
  },
];
