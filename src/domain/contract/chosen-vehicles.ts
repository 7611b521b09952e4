import type { StockVehicle, VehicleModelRow } from '../vehicle/vehicle-choices';
import type { ContractGroup } from './contract-by-group';
import type { DeliveryRow } from './contract-row';

/** Columns of the contract's own record, which a chosen vehicle or model must not overwrite. */
const ownColumns = [
  'opCode',
  'status',
  'group_id',
  'group_no',
  'contract_no',
  'contract_detail_id',
  'vehicle_quantity',
  'vehicle_price',
];

function withoutOwn(record: object, ...columns: string[]): object {
  const strange = [...ownColumns, ...columns];
  return Object.fromEntries(Object.entries(record).filter(([column]) => !strange.includes(column)));
}

/** The row of a vehicle to deliver, with a vehicle of the stock assigned to it. */
export const withVehicle = (row: DeliveryRow, vehicle: StockVehicle | DeliveryRow): DeliveryRow => ({
  ...row,
  ...withoutOwn(vehicle),
});

/** What the stock knows of one vehicle, as opposed to its model. */
const stockColumns = [
  'vehicle_id',
  'warehouse_id',
  'warehouse_name',
  'in_stock_time',
  'vehicle_cost',
  'vehicle_carriage',
  'vehicle_engine_type',
  'vehicle_engine_no',
  'vehicle_eligible_no',
  'vehicle_out_factory_time',
  'purchase_contract_no',
  'move_stock_charge',
] as const;

/** Another VIN means another vehicle, so what the stock knew of the former one is emptied. */
export function withVin(row: DeliveryRow, vehicle_vin: string): DeliveryRow {
  const known = stockColumns.filter((column) => row[column]);
  return { ...row, ...Object.fromEntries(known.map((column) => [column, null])), vehicle_vin };
}

/** The vehicle group with another model. It keeps the colour that was chosen for it. */
export function withModel({ group, details }: ContractGroup, model: VehicleModelRow) {
  return {
    group: {
      ...group,
      ...withoutOwn(model, 'vehicle_color'),
      vehicle_strain: model.vehicleStrain,
      vno_id: model.self_id,
      vehicle_cost: model.reference_cost,
      product_model: model.product_model,
    },
    details: details.map((row) => ({ ...row, vehicle_sales_code: model.product_model })),
  };
}
