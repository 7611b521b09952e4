import { amount } from './amounts';
import type { Company } from './company';
import { Refusal } from './endpoint';
import type { Row, Tables } from './tables';
import { now } from './times';

/** Each entry is a part in one warehouse. Its quantity follows from its movements. */
export const partEntries = ({ tables }: Company): Row[] => tables.part_stocks;

interface Movement {
  /** Whether parts are taken out or put in. */
  isOut: boolean;
  /** The kind of the document behind the movement. */
  type: string;
  /** Below 0 if it takes back an earlier movement. */
  quantity: number;
  price?: number;
  department_id?: Row[string];
  time?: string;
}

/** Moves parts in or out. The movement keeps the part's cost, station and department of that time. */
export function movePart(
  { part_movements }: Pick<Tables, 'part_movements'>,
  entry: Row,
  { isOut, type, quantity, price = amount(entry['price_retail_use']), department_id, time = now() }: Movement,
): void {
  const left = amount(entry['quantity']) + (isOut ? -quantity : quantity);
  if (left < 0) throw new Refusal(`配件${entry['part_name']}的库存不足`);
  entry['quantity'] = left;
  const column = isOut ? 'last_pos_time' : 'last_pis_time';
  if (String(entry[column] ?? '') < time) entry[column] = time;
  part_movements.push({
    stock_id: entry['stock_id'],
    station_id: entry['station_id'],
    part_no: entry['part_no'],
    // The codes that phones know.
    out_type: isOut ? 0 : 1,
    pio_type: type,
    quantity,
    price,
    cost: amount(entry['cost']),
    department_id: department_id ?? null,
    create_time: time,
  });
}

/** Sells parts over the counter, which may happen while they are being counted. */
export function takeOut({ tables }: Company, stockId: string, quantity: number): void {
  const entry = tables.part_stocks.find((row) => String(row['stock_id']) === stockId);
  if (!entry) throw new Refusal('没有找到该配件');
  movePart(tables, entry, { isOut: true, type: '零售出库', quantity });
}

/** The ids of the entries from which something was taken between two days, including both. */
export function outflowsBetween({ tables }: Company, first: string, last: string): Set<Row[string]> {
  const isMeant = ({ out_type, create_time }: Row) => {
    const day = String(create_time).slice(0, 10);
    return out_type === 0 && day >= first && day <= last;
  };
  return new Set(tables.part_movements.filter(isMeant).map((movement) => movement['stock_id']));
}
