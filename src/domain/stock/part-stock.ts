import { groupDigits, roundTo } from '../number/amounts';

/** One part in one warehouse. */
export interface PartStockRow {
  stock_id: string;
  part_no?: string | null;
  part_name?: string | null;
  producing_area?: string | null;
  warehouse_name?: string | null;
  quantity?: string | null;
  quantity_way?: string | null;
  pre_order_counts?: string | null;
  deposit_position?: string | null;
  cost?: number | null;
  price_retail_use?: number | null;
  max_quantity_manual_use?: string | null;
  min_quantity_use?: string | null;
  safe_days_manual_use?: string | null;
  stocks_days?: string | null;
  stocks_level?: string | null;
  quantity_overdue?: string | null;
  quantity_over_max?: string | null;
  quantity_under_mini?: string | null;
  last_pis_time?: string | null;
  last_pos_time?: string | null;
  is_zel_part?: string | null;
  default_supplier_name?: string | null;
}

/** Something that came into stock or left it. */
export interface PartStockMovement {
  /** "1" if the part came in. */
  outType?: string | null;
  createTime?: string | null;
  /** The kind of document that moved it. */
  pioType?: string | null;
  price?: number | null;
  quantity?: string | null;
}

/** The totals of all parts that match a question. */
export interface PartStockSummary {
  totalCost?: number | null;
  totalCount?: number | null;
}

export interface PartStockFilter {
  stationIds?: string | null;
  warehouseId?: string | null;
  /** Hides parts that are no longer in stock. The phone does that, not the server. */
  skipZero: boolean;
}

export interface PartStockQuestion {
  filter: PartStockFilter;
  by: 'last_pis_time' | 'last_pos_time';
  order: 'desc' | 'asc';
  keyword: string;
}

/** A filter that was cleared sends null, one never used sends nothing. */
export function partCriteria({
  filter: { stationIds, skipZero: _, ...columns },
  keyword,
}: PartStockQuestion): string {
  return JSON.stringify({
    stationIds: stationIds ? [stationIds] : stationIds,
    ...columns,
    partName: keyword,
  });
}

/** A part of unknown quantity doesn't count as gone. */
export function isGone({ quantity }: PartStockRow): boolean {
  return Number(quantity ?? 1) === 0;
}

/** Empty if the cost or the price is unknown, or if the part cost nothing. */
export function profitRate({ cost, price_retail_use: price }: PartStockRow): string {
  if (!cost || (price ?? undefined) === undefined) return '';
  return `${groupDigits(roundTo(0, ((price! - cost) / cost) * 100), 0)}%`;
}

const day = (time: string | null | undefined) => (time ?? '').slice(0, 10);
const price = (value: number | null | undefined) => `￥${value ?? ''}`;

/** All that is known of a part besides its row in the list. */
export function partFacts(part: PartStockRow): { label: string; value: string }[] {
  const facts: [label: string, value: string | null | undefined][] = [
    ['在途数量', part.quantity_way || '0'],
    ['预定数量', part.pre_order_counts || '0'],
    ['存放库位', part.deposit_position],
    ['成本价格', price(part.cost)],
    ['销售价', price(part.price_retail_use)],
    ['利润率', profitRate(part)],
    ['最高库存', part.max_quantity_manual_use],
    ['最低库存', part.min_quantity_use],
    ['合理库存天数', part.safe_days_manual_use],
    ['最长库龄', part.stocks_days],
    ['库存级别', part.stocks_level],
    ['超期数量', part.quantity_overdue],
    ['超高数量', part.quantity_over_max],
    ['超低数量', part.quantity_under_mini || '0'],
    ['最近入库日期', day(part.last_pis_time)],
    ['最近出库日期', day(part.last_pos_time)],
    ['是否Zeltrin配件', part.is_zel_part],
    ['默认采购渠道', part.default_supplier_name],
  ];
  return facts.map(([label, value]) => ({ label, value: value ?? '' }));
}
