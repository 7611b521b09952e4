/*
 * Builds a company's catalogue of models, its vehicles and its vehicle orders. `toModel` turns a
 * short tuple into a catalogue row; `addVehicle` copies what it needs from such a row, derives
 * place and dates from the status, and adds the vehicle's conversions. `seedStock` works in a
 * fixed order: five models, their vehicles, the trailer with its own, and finally one order for
 * each model in the catalogue.
 */
import type { Company } from '../dealership/company';
import type { Row } from '../dealership/tables';
import { conversions } from './contract-lists';
import { onDay, pick } from './turns';

const strains = ['远航', '山岳', '城际', '通途'];
const kindCodes: Record<string, number> = { 牵引车: 1, 挂车: 2, 自卸车: 3, 载货车: 4 };
const colours = ['中国红', '宝石蓝', '白色'];

type Model = [vno: string, name: string, price: number | null, least: number | null, cost: number];
/**
 * The order matters: ids follow from the position, and the sales seed takes positions 0, 2 and 4,
 * which all have a list price. A name must consist of strain, power and kind, because `toModel`
 * splits it at the spaces.
 */
const models: Model[] = [
  ['YH-4250560', '远航 560 牵引车', 386_000, 372_000, 351_200.5],
  ['YH-4250500', '远航 500 牵引车', 358_000, 345_000, 327_400],
  ['SY-3310430', '山岳 430 自卸车', 412_000, 398_000, 374_900],
  ['SY-3310380', '山岳 380 自卸车', null, 361_000, 342_300],
  ['CJ-1180220', '城际 220 载货车', 168_000, null, 149_800],
];
const trailer: Model = ['TT-9400130', '通途 130 挂车', 86_000, 82_000, 74_500];

/** A model that was sold once and isn't in the catalogue any more. It has no short name. */
export const formerModel: Row = {
  vno_id: 19,
  vehicle_vno: 'CJ-1160180',
  vehicle_name: '城际 180 载货车',
  vehicle_kind: '载货车',
  vehicle_strain: '城际',
  price_sale: 152_000,
  reference_cost: 139_500,
};

/**
 * The first model, `YH-4250560`, gets id 11, the short name `4250560` and the product model
 * `CPYH4250560`.
 */
function toModel(
  [vehicle_vno, vehicle_name, price_sale, min_sale_price, reference_cost]: Model,
  index: number,
) {
  const [strain, power, kind] = vehicle_name.split(' ');
  const short_name_vno = vehicle_vno.split('-')[1];
  return {
    self_id: 11 + index,
    vno_id: 11 + index,
    vehicle_vno,
    short_name_vno,
    short_name: short_name_vno,
    vehicle_name,
    vehicle_kind: kind,
    vehicle_kind_code: kindCodes[kind],
    vehicle_strain: strains.find((name) => name === strain),
    product_model: `CP${vehicle_vno.replace('-', '')}`,
    price_sale,
    min_sale_price,
    reference_cost,
    horsepower: power,
    remark: index === 3 ? null : '国六，液力缓速器，前双后八',
    detail_config: `${vehicle_name}，${power}马力，12挡自动变速箱，双油箱，真空胎`,
  };
}

/** Texts for the places of a vehicle, by `entity_status`. */
const places = { 20: '在途', 30: '在库', 40: '已出库', 50: '退货出库' };

/** Adds a vehicle to the stock; several columns follow from where it stands. */
export function addVehicle(
  { tables, stations }: Company,
  model: Row | undefined,
  {
    station_id,
    entity_status,
    ...changes
  }: { station_id?: Row[string]; entity_status: keyof typeof places } & Row,
): Row {
  const index = tables.vehicles.length;
  // A station that is missing or unknown is replaced by the next one in turn.
  const station = stations.find(({ stationId }) => stationId === station_id) ?? pick(stations, index);
  // Derived from the table's length, so ids stay unique only while no vehicle is removed.
  const vehicle_id = 5001 + index;
  // Eleven fixed characters and six digits make the 17 of a VIN. If the caller gives one,
  // `underpan_no` follows it.
  const vehicle_vin = String(changes['vehicle_vin'] ?? `LTESTYH4250${String(100_000 + index * 37)}`);
  // A vehicle on its way (20) has no warehouse and no stock date. The invoice is twelve days older
  // than the arrival: index 41 gives -3 and -15. `changes` comes last, so the caller's values win
  // over the derived ones.
  const vehicle: Row = {
    vehicle_id,
    vehicle_vin,
    underpan_no: vehicle_vin.slice(-8),
    vno_id: model?.['vno_id'],
    vehicle_vno: model?.['vehicle_vno'],
    vehicle_name: model?.['vehicle_name'],
    short_name: model?.['short_name'],
    vehicle_kind: model?.['vehicle_kind_code'] ?? kindCodes[String(model?.['vehicle_kind'])],
    vehicle_kind_meaning: model?.['vehicle_kind'],
    vehicle_strain: model?.['vehicle_strain'],
    vehicle_sales_code: model?.['product_model'],
    vehicle_color: pick(colours, Math.floor(index / 5)),
    station_id: station.stationId,
    station_name: station.stationName,
    ...(entity_status !== 20 && {
      warehouse_id: 2 + (index % 3),
      warehouse_name: pick(['一号库', '二号库', '露天停车场'], index),
    }),
    entity_status,
    entity_status_meaning: places[entity_status],
    in_stock_time: entity_status === 20 ? null : onDay(-(index * 3) % 120),
    invoice_time: index % 6 === 4 ? null : onDay(-((index * 3) % 120) - 12),
    vehicle_cost: Number(model?.['reference_cost'] ?? 0) + (index % 4) * 500,
    vi_pay_type: pick([10, 20, 30], index),
    future_pay_date: onDay((index % 90) - 10),
    write_off_flag: index % 3 === 0 ? 1 : 0,
    certificate_time: index % 4 === 1 ? null : onDay(-(index % 40)),
    ...changes,
  };
  tables.vehicles.push(vehicle);
  // Some vehicles have been converted, in one of two ways.
  const items = [[], conversions.slice(1, 3), conversions.slice(0, 1)][Math.floor(vehicle_id / 5) % 3];
  tables.vehicle_conversions.push(
    ...items.map(({ charge_id, charge_name, default_cost }, place) => ({
      vehicle_id,
      conversion_no: `GZ${vehicle_id}${place}`,
      item_no: String(charge_id),
      item_name: charge_name,
      item_cost: default_cost,
      item_cost_ori: default_cost,
      conversion_type_meaning: place ? '选装' : '标准改装',
      supplier_name: '徐州恒通汽车改装有限公司',
      vehicle_kind_meaning: vehicle['vehicle_kind_meaning'],
      remark: place ? null : '随车附合格证',
    })),
  );
  return vehicle;
}

/** The catalogue of models, and the vehicles in the yards, on their way and ordered. */
export function seedStock(company: Company): void {
  const { tables, stations } = company;
  tables.vehicle_models = models.map(toModel);
  // Models and statuses both repeat after five, so the nine vehicles on their way are all of the
  // fifth model.
  for (let index = 0; index < 46; index++) {
    addVehicle(company, pick(tables.vehicle_models, index), { entity_status: index % 5 === 4 ? 20 : 30 });
  }
  // Added only after the loop, so that `pick` goes through five models there. Its position gives
  // it id 16.
  tables.vehicle_models.push(toModel(trailer, models.length));
  for (let index = 0; index < 2; index++)
    addVehicle(company, tables.vehicle_models.at(-1), { entity_status: 30 });
  addVehicle(company, tables.vehicle_models[0], { entity_status: 50 });
  tables.vehicle_orders = tables.vehicle_models.map(({ vno_id }, index) => ({
    order_id: `o${index + 1}`,
    vno_id,
    station_id: pick(stations, index).stationId,
    vehicle_color: pick(colours, index),
    quantity: 2 + (index % 4),
    start_date: onDay(-20 - index),
    end_date: onDay(40 + index * 5),
  }));
}
