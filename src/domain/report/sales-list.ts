/*
 * Defines the tables that list the records behind a sales figure, along with their totals and
 * filters. A layout number is the link between the parts: it selects the columns in `listColumns`,
 * the quantity that `listTotals` adds up and, for a year, the filters. The lists of a month look
 * up their filters by the kind of count instead, since the same number can mean something else
 * there. Small factories build the columns and decide how a missing value is shown.
 */
import type { TableColumn } from '../table/table-column';

/** The tables that show the records behind a figure. */
export enum SellDetailLayout {
  Leads = 1,
  Orders,
  Deliveries,
  Defeats,
  Customers,
  /**
   * Set explicitly, since counting on from `Customers` would give 6.
   */
  Stock = 7,
}

/** A record behind a figure. Everything may be missing. */
export interface SellDetailRow {
  customer_name?: string;
  object_name?: string;
  seller?: string;
  create_time?: string;
  intent_level?: string;
  vehicle_vno?: string;
  vehicle_strain?: string;
  purpose_quantity?: number;
  vehicle_quantity?: number;
  deposit?: number;
  deliver_days?: number;
  sign_time?: string;
  plan_deliver_time?: string;
  resources_quantity?: number;
  real_deliver_time?: string;
  finish_date?: string;
  reason?: string;
  vehicle_color?: string;
  underpan_no?: string;
  stock_age?: number;
  stock_status?: string;
  warehouse_name?: string;
}

/**
 * The numeric fields of a record. `Figure` and `Text` are both derived from this list, so a
 * numeric field that is left out here would be taken for a text.
 */
export const listFigures = [
  'purpose_quantity',
  'vehicle_quantity',
  'deposit',
  'deliver_days',
  'resources_quantity',
  'stock_age',
] as const satisfies readonly (keyof SellDetailRow)[];
type Figure = (typeof listFigures)[number];
type Text = Exclude<keyof SellDetailRow, Figure>;
type Column = TableColumn<SellDetailRow>;

const text = (title: string, width: number, name: Text): Column => ({
  title,
  width,
  isText: true,
  cell: (row) => row[name] ?? '',
});
const day = (title: string, width: number, name: Text): Column => ({
  ...text(title, width, name),
  // Keeps what comes before the first space, so "2026-12-01 08:30:00" is shown as "2026-12-01".
  // This has to follow the spread, which brings a `cell` of its own.
  cell: (row) => row[name]?.split(' ')[0] ?? '',
});
/** A count of 0 leaves its cell empty. */
const count = (title: string, width: number, name: Figure): Column => ({
  title,
  width,
  cell: (row) => String(row[name] || ''),
});
/**
 * Unlike in `count`, a 0 stays visible here, and a missing value is shown as 0 too.
 */
const amount = (title: string, width: number, name: Figure): Column => ({
  title,
  width,
  cell: (row) => String(row[name] ?? 0),
});

const customer: Column = {
  ...text('客户', 35, 'customer_name'),
  // `||` also passes over an empty name, which `??` would keep. If both names are missing, the
  // cell is empty.
  cell: ({ customer_name, object_name }) => customer_name || (object_name ?? ''),
};
const model = text('车型', 48, 'vehicle_vno');
const seller = text('销售员', 21, 'seller');
const strain = text('品系', 21, 'vehicle_strain');

/**
 * The record must cover every layout, so a new one doesn't compile until it has columns.
 * `customer`, `model`, `seller` and `strain` are single objects shared by several tables; changing
 * one of them affects all of these.
 */
export const listColumns: Readonly<Record<SellDetailLayout, readonly Column[]>> = {
  [SellDetailLayout.Leads]: [
    text('意向级别', 21, 'intent_level'),
    customer,
    model,
    count('台数', 13, 'purpose_quantity'),
    seller,
    strain,
    day('线索日期', 32, 'create_time'),
  ],
  [SellDetailLayout.Orders]: [
    customer,
    model,
    count('台数', 13, 'vehicle_quantity'),
    amount('订金', 16, 'deposit'),
    count('距交车天数', 21, 'deliver_days'),
    day('订车日期', 32, 'sign_time'),
    seller,
    strain,
    day('计划交车', 32, 'plan_deliver_time'),
    count('可用资源', 21, 'resources_quantity'),
  ],
  [SellDetailLayout.Deliveries]: [
    customer,
    model,
    count('台数', 13, 'vehicle_quantity'),
    day('交车日期', 27, 'real_deliver_time'),
    seller,
    strain,
  ],
  [SellDetailLayout.Defeats]: [
    customer,
    model,
    count('台数', 13, 'purpose_quantity'),
    day('战败日期', 27, 'finish_date'),
    text('战败原因', 27, 'reason'),
    seller,
    strain,
  ],
  [SellDetailLayout.Customers]: [customer, seller, day('建档日期', 32, 'create_time')],
  [SellDetailLayout.Stock]: [
    model,
    text('颜色', 21, 'vehicle_color'),
    text('底盘号', 27, 'underpan_no'),
    amount('库龄', 16, 'stock_age'),
    text('实物状态', 27, 'stock_status'),
    text('仓库', 27, 'warehouse_name'),
  ],
};

/**
 * The quantity that counts vehicles in each table. `Customers` has none, as its rows stand for
 * customers alone.
 */
const vehiclesIn: Partial<Record<SellDetailLayout, Figure>> = {
  [SellDetailLayout.Leads]: 'purpose_quantity',
  [SellDetailLayout.Orders]: 'vehicle_quantity',
  [SellDetailLayout.Deliveries]: 'vehicle_quantity',
  [SellDetailLayout.Defeats]: 'purpose_quantity',
  [SellDetailLayout.Stock]: 'vehicle_quantity',
};

/** The totals below the rows. Each row counts as one customer. */
export function listTotals(layout: SellDetailLayout, rows: readonly SellDetailRow[]): string[] {
  const column = vehiclesIn[layout];
  // A layout without a column, including an unknown number, gives 0 instead of failing. Rows
  // without the quantity add nothing.
  const vehicles = column ? rows.reduce((sum, row) => sum + (row[column] ?? 0), 0) : 0;
  // Stock shows vehicles only and `Customers` shows customers only. Other layouts get both texts,
  // customers first.
  return [
    ...(layout === SellDetailLayout.Stock ? [] : [`客户总数：${rows.length}`]),
    ...(layout === SellDetailLayout.Customers ? [] : [`台数：${vehicles}`]),
  ];
}

export type SalesFilter = 'seller' | 'strain' | 'level' | 'reason';

/** The filters of the lists behind the month's counts, by kind of count. */
const monthFilters: Readonly<Record<number, readonly SalesFilter[]>> = {
  1: ['seller', 'strain', 'level'],
  2: ['seller', 'strain'],
  3: ['seller', 'strain'],
  4: ['seller', 'strain', 'reason'],
};
/** The filters of the lists behind the year's counts, by the table that shows them. */
const yearFilters: Readonly<Record<number, readonly SalesFilter[]>> = {
  [SellDetailLayout.Leads]: ['seller', 'strain', 'level'],
  [SellDetailLayout.Orders]: ['seller', 'strain'],
  [SellDetailLayout.Deliveries]: ['seller', 'strain'],
};

/**
 * `kind` matters only for a month and `layout` only for a year. Kind 4 of a month offers `reason`,
 * whereas a year's list with the `Deliveries` layout, also 4, does not. Whatever has no entry,
 * such as kind 5 of a month, gets no filters.
 */
export function filtersOf(isMonth: boolean, kind: number, layout: SellDetailLayout): readonly SalesFilter[] {
  return (isMonth ? monthFilters[kind] : yearFilters[layout]) ?? [];
}

/** The lines (`vehicleStrain`) of the models on sale, each once, and "其他" at the end. */
export function strainsOf(models: readonly { vehicleStrain?: string; short_name?: string }[]): string[] {
  const other = '其他';
  // A model without a `short_name` doesn't count, so a line that has only such models isn't
  // offered.
  const strains = models.filter(({ short_name }) => short_name).map(({ vehicleStrain }) => vehicleStrain);
  // "其他" is taken out first. Otherwise the set would keep it at the place where it first occurred.
  const known = strains.filter((strain): strain is string => !!strain && strain !== other);
  // A set keeps the order of first occurrence, so 远航, 远航 and 其他 become 远航, 其他. Without any models,
  // "其他" is still offered.
  return [...new Set(known), other];
}
