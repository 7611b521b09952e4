/*
 * Seeds the stock of parts with its movements, and a list of repairs. A stock row starts with
 * quantity 0 and is then passed to movePart for each receipt and issue, so stock and history come
 * from the same calls. Both functions choose departments from the company, which must therefore
 * have its departments already. Part rows are added to their table, while the repairs replace
 * theirs.
 */
import type { Company } from '../dealership/company';
import { movePart } from '../dealership/part-store';
import type { Row } from '../dealership/tables';
import { onDay, pick } from './turns';

type Part = [name: string, cost: number | null, price: number];
/**
 * The rows include a part without a cost and one that sells below its cost.
 */
const parts: Part[] = [
  ['机油滤清器', 46, 68],
  ['柴油滤清器总成', 118.5, 165],
  ['制动蹄片', 210, 288],
  ['离合器从动盘', 685, 860],
  ['右前组合大灯总成（带日间行车灯、转向灯和高度调节电机）', 1234.56, 1580],
  ['空气滤芯', 132, 190],
  ['轮胎螺栓', 9.8, 9.5],
  ['雨刮片', 28, 45],
  ['脚垫', null, 260],
];

/**
 * The first two rows must belong to the first station and the last two to others, because
 * seedParts picks them by position.
 */
const warehouses: [station: string, id: number, name: string][] = [
  ['1', 2, '精品仓'],
  ['1', 21, '维修配件仓'],
  ['12', 31, '城东配件仓'],
  ['3', 41, '新站配件仓'],
];

const ins = ['采购入库', '调拨入库', '盘盈入库'];
const outs = ['维修出库', '零售出库', '调拨出库'];

const count = 450;
/** Most parts are at the first station, and the last ones of these are sold out. */
const atFirstStation = 250;
/**
 * Rows with an index below this number get a last issue that takes everything they have left.
 */
const soldOut = 100;

/** Parts of all stations, with what came in and went out since. */
export function seedParts({ tables, departments }: Company): void {
  for (let index = 0; index < count; index++) {
    const isFirst = index < atFirstStation;
    // Even and odd indexes alternate between two warehouses: index 7 gets row 1, and index 301
    // gets row 2 + 1 = 3.
    const [station_id, warehouse_id, warehouse_name] = warehouses[(isFirst ? 0 : 2) + (index % 2)];
    // Some parts lie at several stations.
    const part = index % 280;
    const [part_name, cost, price_retail_use] = pick(parts, part);
    const entry: Row = {
      stock_id: 9001 + index,
      part_no: `PJ-${100_000 + part * 7}`,
      part_name,
      producing_area: part % 9 === 4 ? null : pick(['山东潍坊', '浙江玉环', '江苏常州'], part),
      station_id,
      warehouse_id,
      warehouse_name,
      deposit_position:
        index % 17 === 5 ? null : `${pick(['A', 'B', 'C'], index)}-${1 + (index % 12)}-${1 + (index % 4)}`,
      quantity: 0,
      quantity_way: index % 6 ? null : 4,
      pre_order_counts: index % 8 ? null : 2,
      cost,
      price_retail_use,
      max_quantity_manual_use: 60,
      min_quantity_use: 5,
      safe_days_manual_use: 45,
      stocks_days: 10 + (index % 90),
      stocks_level: pick(['A', 'B', 'C'], index),
      quantity_overdue: index % 11 ? 0 : 3,
      quantity_over_max: 0,
      quantity_under_mini: index % 7 ? null : 1,
      last_pis_time: null,
      last_pos_time: null,
      is_zel_part: index % 3 ? '是' : '否',
      default_supplier_name: '潍坊配件中心库',
    };
    tables.part_stocks.push(entry);

    const own = departments.filter(
      ({ unit_type, default_station }) => unit_type && default_station === station_id,
    );
    // Every tenth row has no department, and neither has a station without units of its own.
    const department_id = own.length && index % 10 ? pick(own, index).unit_id : null;
    const move = (days: number, isOut: boolean, quantity: number) =>
      movePart(tables, entry, {
        isOut,
        type: pick(isOut ? outs : ins, index),
        quantity,
        price: isOut ? undefined : (cost ?? 0),
        department_id,
        time: onDay(days),
      });
    // Twelve rows share a day. The moves run from oldest to newest, so the stock is there before
    // it is issued.
    const day = -Math.floor(index / 12);
    // The balance after three moves is bought - 2 + 5, which is why bought + 3 empties the row. At
    // index 40, 8 come in, 2 go out, 5 come in and 11 go out. A return is an issue of -1, and
    // Math.min keeps its day from lying in the future.
    const bought = 3 + (index % 35);
    move(day - 60, false, bought);
    move(day - 30, true, 2);
    move(day, false, 5);
    if (index < soldOut) move(day, true, bought + 3);
    // A customer has returned a part.
    else if (index % 25 === 0) move(Math.min(0, day + 12), true, -1);
  }
}

/** Four repairs a day; two of three have a payment date. */
export function seedRepairs({ tables, departments }: Company): void {
  const workshops = departments.filter(({ unit_type, default_station }) => unit_type && default_station);
  tables.repairs = Array.from({ length: 360 }, (_, index) => {
    const unit = pick(workshops, Math.floor(index / 2));
    // Four repairs a day reach back 89 days. Those from day -2 or earlier are settled two days
    // after arrival. For the first eight that would be in the future, so they are settled today
    // or, at indexes 0, 3 and 6, not yet.
    const day = -Math.floor(index / 4);
    return {
      repair_no: `WX${10_000 + index}`,
      station_id: unit.default_station,
      department_id: unit.unit_id,
      receiver: pick(['徐明', '孙立新', '高海涛'], index),
      arrived_time: onDay(day),
      settled_time: day + 2 > 0 ? (index % 3 ? onDay(0) : null) : onDay(day + 2),
      income: 380.5 + ((index * 97) % 4200),
    };
  });
}
