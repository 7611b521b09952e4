/*
 * Answers the stock pages: vehicles in stock, vehicles still to come, the totals of both, the
 * choices for the search form and the conversions of one vehicle. Rows are computed from the
 * company's tables at each request and nothing is written back. `vehicleRows` joins a vehicle with
 * its contract, `narrow` applies the criteria, and the two finders put these together. A list and
 * its summary share one finder, so the totals cover all matches and not just one page.
 */
import { BuyTypes } from '../../src/domain/contract/contract-options';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { amount, cents, sum } from './amounts';
import type { Company } from './company';
import { promisedVehicles, shortVin } from './contract-document';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { readRecord, textOf, type JsonRecord } from './json';
import { answerPage, contains, makeFilter, sortRows } from './queries';
import { groupBy, type Row } from './tables';
import { daysSince } from './times';
import { warehousesOf } from './warehouses';

/**
 * These are the choices offered to clients, so each text that `stateOf` can return has to be among
 * them.
 */
const states = ['未订购', '已订购', '已出库', '在途', '退货出库'];
/** How the dealership pays the maker for a vehicle. */
const payTypes = { 10: '现款', 20: '承兑汇票', 30: '库存融资' };

/**
 * Every vehicle with its current state, which follows from its contract and not from what was stored at its arrival.
 */
function vehicleRows(company: Company): Row[] {
  const { tables } = company;
  const promised = promisedVehicles(company);
  const contracts = groupBy(tables.vehicle_sale_contracts, 'contract_no');
  const groups = groupBy(tables.vehicle_sale_contract_detail_groups, 'group_id');
  const conversions = groupBy(tables.vehicle_conversions, 'vehicle_id');
  return tables.vehicles.map((vehicle) => {
    // Contracts and stock are joined by the shortened number, so both sides must shorten it with
    // the same function.
    const promise = promised.get(shortVin(vehicle['vehicle_vin']));
    // Without a promise the key is undefined, so this relies on no contract being stored without
    // its number. The same holds for the group below.
    const contract = contracts.get(promise?.['contract_no'])?.[0];
    const group = groups.get(promise?.['group_id'])?.[0];
    // The age of a delivered vehicle ends with its delivery.
    const gone = promise?.['real_deliver_time'] ? daysSince(promise['real_deliver_time']) : 0;
    // A vehicle that arrived 40 days ago and was delivered 10 days ago has the age 40 - 10 = 30,
    // and keeps it tomorrow as 41 - 11. Without a starting time the age is null, not 0.
    const ageFrom = (time: Row[string]) => (time ? daysSince(time) - gone : null);
    const items = conversions.get(vehicle['vehicle_id']) ?? [];
    // Later entries win: the model's price replaces one stored with the vehicle, and the price
    // agreed in the contract replaces the model's. `pay_days` turns the sign of `daysSince`, so a
    // payment due in 5 days gives 5 and one that was due 5 days ago gives -5.
    return {
      ...vehicle,
      ...priceOf(company, vehicle),
      ...(promise && { vehicle_price: group?.['vehicle_price'] }),
      realStatus: stateOf(vehicle, promise),
      stock_age: ageFrom(vehicle['in_stock_time']),
      invoice_age: ageFrom(vehicle['invoice_time']),
      pay_days: -daysSince(vehicle['future_pay_date']),
      conversion_status: Number(!!items.length),
      modified_fee: cents(sum(items, 'item_cost')),
      plan_deliver_time: promise?.['plan_deliver_time'],
      real_deliver_time: promise?.['real_deliver_time'],
      customer_name: contract?.['customer_name'],
      seller: contract?.['seller'],
      buy_type_meaning: BuyTypes.find(({ value }) => String(value) === String(contract?.['buy_type']))?.name,
    };
  });
}

/**
 * The order of the checks decides. A returned vehicle stays returned whatever its contract says,
 * and a contract outranks the stored status, so a promised vehicle that is still on its way counts
 * as 已订购. The stored status matters only without a contract, and any other value there means 未订购.
 */
function stateOf({ entity_status }: Row, promise: Row | undefined): string {
  if (Number(entity_status) === 50) return '退货出库';
  if (promise) return promise['real_deliver_time'] ? '已出库' : '已订购';
  return { 20: '在途', 40: '已出库' }[Number(entity_status)] ?? '未订购';
}

/**
 * Both prices are undefined where the model isn't found. As callers spread the result after the
 * row, it then hides a price that the row itself had.
 */
function priceOf({ tables }: Company, { vno_id }: Row): Row {
  const model = tables.vehicle_models.find((row) => row['vno_id'] === vno_id);
  return { vehicle_price: model?.['price_sale'], vehicle_sale_price_reference: model?.['min_sale_price'] };
}

/** The column for each condition that phones send. */
const columns = {
  vehicleKind: 'vehicle_kind',
  vehicleStatus: 'realStatus',
  stationIds: 'station_id',
  wareHouseId: 'warehouse_id',
  vehicleName: 'vehicle_name',
  vehicleCatalogShortName: 'short_name',
  stockAgeMin: 'stock_age__gte',
  stockAgeMax: 'stock_age__lte',
  viPayType: 'vi_pay_type',
  wirteOffFlag: 'write_off_flag',
  payDayMin: 'pay_days__gte',
  payDayMax: 'pay_days__lte',
};
/** The conditions that also apply to vehicles that haven't arrived. */
const commonColumns = {
  vehicleColor: 'vehicle_color',
  vehicleVnos: 'vehicle_vno',
  vehicleStrain: 'vehicle_strain',
  vehicleVin: 'vehicle_vin__like',
};

/**
 * Criteria without an entry in `names` are ignored, not refused. This is how a stock status has no
 * effect on vehicles still to come: `commonColumns` doesn't list it.
 */
function narrow(rows: readonly Row[], criteria: JsonRecord, names: Readonly<Record<string, string>>): Row[] {
  const asked = Object.entries(names).filter(([name]) => name in criteria);
  // The filter gets conditions with their operators, such as `stock_age__gte`, but the list beside
  // them holds bare columns, so the part from `__` on is cut off: `stock_age`.
  const matches = makeFilter(
    Object.fromEntries(asked.map(([name, column]) => [column, criteria[name]])),
    Object.values(names).map((column) => column.split('__')[0]),
  );
  const text = textOf(criteria, 'filterStr');
  // One matching column of the four is enough. A column without a value is searched as an empty
  // text, not as "null".
  const isNamed = (row: Row) =>
    ['vehicle_vno', 'short_name', 'vehicle_vin', 'underpan_no'].some((column) =>
      contains(String(row[column] ?? ''), text),
    );
  return rows.filter((row) => matches(row) && isNamed(row));
}

function findVehicles({ company, params }: Call): Row[] {
  const criteria = readRecord(params.get('searchCriteria'));
  // Several states come as one text.
  const status = textOf(criteria, 'vehicleStatus');
  // Splitting an empty text would give a list with one empty state, so an empty list is passed
  // instead. `未订购','已订购` becomes two states.
  const asked = { ...criteria, vehicleStatus: status ? status.split("','") : [] };
  // Without a type, the age counts from the invoice.
  const age = { storageAgeInvoice: 'invoice_age', storageAgeStock: 'stock_age' }[
    textOf(criteria, 'storageAgeType') || 'storageAgeInvoice'
  ];
  // The order is a text like "stock_age desc". Descending is the default, which puts the oldest
  // vehicles first.
  return sortRows(
    narrow(vehicleRows(company), asked, { ...columns, ...commonColumns }),
    `${age} ${textOf(criteria, 'orderBy') || 'desc'}`,
    ['invoice_age', 'stock_age'],
  );
}

/** Vehicles that are on their way, one by one, or those that are only ordered, by model. */
function findComing({ company, params }: Call): Row[] {
  const criteria = readRecord(params.get('searchCriteria'));
  const type = params.get('onWayType');
  if (type === 'onWay') {
    // The stored status is tested here because `realStatus` would miss vehicles that are on their
    // way but already promised to a customer.
    const coming = vehicleRows(company).filter((vehicle) => Number(vehicle['entity_status']) === 20);
    // The state is overwritten for the same reason. Each row stands for one vehicle, and the
    // summary adds up `OnWayQty`.
    const rows = coming.map((vehicle) => ({ ...vehicle, realStatus: '在途', OnWayQty: 1 }));
    return narrow(rows, criteria, commonColumns);
  }
  if (type !== 'order') throw new Refusal('未知的在途类型');
  const { tables, stations } = company;
  // An order names its model just by `vno_id`. The model's columns are joined before narrowing,
  // since the criteria ask for them and would otherwise find nothing to compare.
  const rows = tables.vehicle_orders.map((order): Row => {
    const model = tables.vehicle_models.find(({ vno_id }) => vno_id === order['vno_id']);
    return {
      ...order,
      ...priceOf(company, order),
      realStatus: '在途',
      vehicle_vno: model?.['vehicle_vno'],
      short_name: model?.['short_name'],
      vehicle_strain: model?.['vehicle_strain'],
      station_name: stations.find(({ stationId }) => stationId === order['station_id'])?.stationName,
    };
  });
  return narrow(rows, criteria, commonColumns);
}

/** The different texts of a column, in the order in which they first come. */
function textsIn(rows: readonly Row[], column: string): string[] {
  // Empty values are dropped before the texts are made, or null would become the choice "null".
  return [...new Set(rows.map((row) => row[column]).filter((value) => value))].map(String);
}

const { Vehicle } = ApiEndpoints.StockBrowse;

export const vehicleStockEndpoints: Endpoint[] = [
  {
    path: Vehicle.Condition,
    answer: ({ company: { tables } }) => {
      const kinds = groupBy(tables.vehicle_models, 'vehicle_kind_code');
      // `groupBy` makes no empty groups, so each kind has a first model, whose text serves as the
      // meaning of the code.
      return {
        vehicleKinds: [...kinds].map(([code, [model]]) => ({ code, meaning: model['vehicle_kind'] })),
        vehicleWarehouse: warehousesOf(tables.vehicles),
        vehicleColors: textsIn(tables.vehicles, 'vehicle_color'),
        statusMean: states,
        vehicleStrains: textsIn(tables.vehicle_models, 'vehicle_strain'),
        viPayTypes: payTypes,
        vehicleCatalogShortNames: textsIn(tables.vehicle_models, 'short_name'),
        vehicleNames: textsIn(tables.vehicle_models, 'vehicle_name'),
      };
    },
  },
  { path: Vehicle.Query, answer: (call) => answerPage(findVehicles(call), call.params) },
  {
    path: Vehicle.Summary,
    // Vehicles in other states are in `totalCount` but in neither of the two counts, so these may
    // add up to less.
    answer: (call) => {
      const rows = findVehicles(call);
      const count = (state: string) => rows.filter(({ realStatus }) => realStatus === state).length;
      return {
        totalCost: cents(sum(rows, 'vehicle_cost')),
        totalCount: rows.length,
        orderCount: count('已订购'),
        vendibleCount: count('未订购'),
      };
    },
  },
  { path: Vehicle.QueryOnWay, answer: (call) => answerPage(findComing(call), call.params) },
  {
    path: Vehicle.SummaryOnWay,
    answer: (call) => {
      const rows = findComing(call);
      // A row without a quantity counts as one vehicle. An order for 3 vehicles at 100 adds 300.
      const priceOfAll = rows.reduce(
        (total, row) => total + amount(row['vehicle_price']) * amount(row['quantity'] ?? 1),
        0,
      );
      // `findComing` has already refused other types, so the second case can only be "order". Each
      // type has its own quantity column and its own name in the answer.
      const quantity =
        call.params.get('onWayType') === 'onWay'
          ? { invoiced_onway_qty: sum(rows, 'OnWayQty') }
          : { unbilled_qty: sum(rows, 'quantity') };
      return { vehicle_price: cents(priceOfAll), ...quantity };
    },
  },
  {
    path: Vehicle.ConversionDetail,
    // Ids are compared as texts because parameters are texts. A missing parameter is null, which
    // equals no text, so the answer is then an empty list.
    answer: ({ company, params }) =>
      company.tables.vehicle_conversions
        .filter((item) => String(item['vehicle_id']) === params.get('vehicleId'))
        .map((item) => ({
          conversionNo: item['conversion_no'],
          itemName: item['item_name'],
          itemNo: item['item_no'],
          itemCost: item['item_cost'],
          itemCostOri: item['item_cost_ori'],
          conversionTypeMeaning: item['conversion_type_meaning'],
          supplierName: item['supplier_name'],
          vehicleKindMeaning: item['vehicle_kind_meaning'],
          remark: item['remark'],
        })),
  },
];
