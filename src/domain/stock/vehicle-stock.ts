import type { WarehouseRecord } from '../company/organisation';
import { groupDigits } from '../number/amounts';
import { withoutEmpty } from '../server/conditions';

/** Vehicles that are there, on their way, or only ordered. */
export type VehicleMode = 'stock' | 'onway' | 'order';
/** Since when a vehicle's age is counted: its invoice, or the day it came. */
export type AgeBasis = 'storageAgeInvoice' | 'storageAgeStock';

/** The choices that filters for vehicles offer. Any list may be missing. */
export interface VehicleStockCondition {
  vehicleKinds?: readonly { code: string | number; meaning: string }[] | null;
  vehicleWarehouse: WarehouseRecord[];
  vehicleColors?: readonly string[] | null;
  statusMean?: readonly string[] | null;
  vehicleStrains?: readonly string[] | Record<string, string> | null;
  viPayTypes?: Record<string, string> | null;
  vehicleCatalogShortNames?: readonly string[] | null;
  vehicleNames?: readonly string[] | null;
}

/** The members have the server's own names. */
export interface VehicleStockFilter {
  vehicleKind?: readonly string[];
  vehicleStatus?: readonly string[];
  stationIds?: string;
  wareHouseId?: string;
  vehicleColor?: string;
  vehicleName?: string;
  vehicleCatalogShortName?: string;
  vehicleVnos?: readonly string[];
  vehicleStrain?: string;
  vehicleVin?: string;
  /** Bounds are kept as typed texts, since "0" is a bound too. */
  stockAgeMin?: string;
  stockAgeMax?: string;
  viPayType?: string;
  wirteOffFlag?: readonly string[];
  payDayMin?: string;
  payDayMax?: string;
}

export interface VehicleQuestion {
  /** Undefined until the user confirms a filter. Until then, `defaultVehicleFilter` is used. */
  filter?: VehicleStockFilter;
  type: VehicleMode;
  storageAgeType: AgeBasis;
  order: 'asc' | 'desc';
  keyword: string;
}

export interface VehicleStockRow {
  vno_id?: string | null;
  vehicle_id?: string | null;
  vehicle_vno?: string | null;
  vehicle_strain?: string | null;
  vehicle_color?: string | null;
  vehicle_name?: string | null;
  vehicle_kind_meaning?: string | null;
  vehicle_vin?: string | null;
  underpan_no?: string | null;
  realStatus?: string | null;
  station_name?: string | null;
  warehouse_name?: string | null;
  stock_age?: string | null;
  invoice_age?: string | null;
  OnWayQty?: string | null;
  quantity?: string | null;
  start_date?: string | null;
  end_date?: string | null;
  vehicle_cost?: number | null;
  vehicle_sale_price_reference?: number | null;
  vehicle_price?: number | null;
  conversion_status?: string | null;
  modified_fee?: number | null;
  plan_deliver_time?: string | null;
  real_deliver_time?: string | null;
  certificate_time?: string | null;
  future_pay_date?: string | null;
  write_off_flag?: string | null;
  customer_name?: string | null;
  seller?: string | null;
  buy_type_meaning?: string | null;
}

export interface VehicleConversionItem {
  conversionNo?: string | null;
  itemName?: string | null;
  itemNo?: string | null;
  itemCost?: number | null;
  itemCostOri?: number | null;
  conversionTypeMeaning?: string | null;
  supplierName?: string | null;
  vehicleKindMeaning?: string | null;
  remark?: string | null;
}

/** A vehicle that was looked at, as its list showed it then. */
export interface RecentVehicleEntry {
  vehicle: VehicleStockRow;
  storageAgeType: AgeBasis;
  type: VehicleMode;
}

/** Vehicles that can still be sold, of every kind except code 2. */
export function defaultVehicleFilter({ vehicleKinds }: VehicleStockCondition): VehicleStockFilter {
  return {
    vehicleKind: vehicleKinds?.filter(({ code }) => Number(code) !== 2).map(({ code }) => String(code)),
    vehicleStatus: ['未订购'],
  };
}

/** What a request for rows or totals sends. The whole filter is sent in every mode. */
export function vehicleParameters(
  { filter, type, storageAgeType, order, keyword }: VehicleQuestion,
  condition: VehicleStockCondition,
): Record<string, string> {
  const own = filter ?? defaultVehicleFilter(condition);
  const kinds = (condition.vehicleKinds ?? []).map(({ code }) => code);
  const criteria = {
    ...withoutEmpty({
      ...own,
      // Chips hold texts, but the server wants its own codes.
      vehicleKind: kinds.filter((code) => own.vehicleKind?.includes(String(code))),
      vehicleStatus: own.vehicleStatus?.join("','"),
      wirteOffFlag: own.wirteOffFlag?.map(Number),
    }),
    filterStr: keyword,
    storageAgeType,
    orderBy: order,
  };
  return {
    searchCriteria: JSON.stringify(criteria),
    ...(own.stationIds && { stationIds: own.stationIds }),
    ...(type !== 'stock' && { onWayType: type === 'onway' ? 'onWay' : 'order' }),
  };
}

export type VehicleStockSummary = Partial<Record<string, number | null>>;

const totals: Record<VehicleMode, [amount: string, ...counts: [label: string, member: string][]]> = {
  stock: ['totalCost', ['订购台数', 'orderCount'], ['总台数', 'totalCount'], ['可售台数', 'vendibleCount']],
  onway: ['vehicle_price', ['在途台数', 'invoiced_onway_qty']],
  order: ['vehicle_price', ['可开票台数', 'unbilled_qty']],
};

/** The totals of all vehicles found, two to a line. Unknown ones show a dash, since 0 would look like a real figure. */
export function readTotals(type: VehicleMode, summary: VehicleStockSummary | undefined): string[][] {
  const [amount, ...counts] = totals[type];
  const figures = [
    `金额：${summary ? groupDigits(summary[amount], 2, 0) : '–'}`,
    ...counts.map(([label, member]) => `${label}：${summary ? (summary[member] ?? 0) : '–'}`),
  ];
  return [figures.slice(0, 2), figures.slice(2)].filter((line) => line.length);
}
