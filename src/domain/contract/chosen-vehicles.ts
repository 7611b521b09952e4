import type { ContractGroup } from './contract-by-group';
import type { ContractRow } from './contract-row';

/** What a vehicle or a model never brings along: it belongs to the contract's own record. */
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

function withoutOwn(record: ContractRow, ...columns: string[]): ContractRow {
  const strange = [...ownColumns, ...columns];
  return Object.fromEntries(Object.entries(record).filter(([column]) => !strange.includes(column)));
}

/** A vehicle of the stock takes its place on the contract. */
export const withVehicle = (row: ContractRow, vehicle: ContractRow): ContractRow => ({
  ...row,
  ...withoutOwn(vehicle),
});

/** What is known of a vehicle in stock besides its model. */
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
];

/** Another number is another vehicle than the one that was matched: nothing of that one holds any more. */
export function withVin(row: ContractRow, vehicle_vin: string): ContractRow {
  const known = stockColumns.filter((column) => row[column]);
  return { ...row, ...Object.fromEntries(known.map((column) => [column, null])), vehicle_vin };
}

/** The group sells another model, in its own colour. */
export function withModel({ group, details }: ContractGroup, model: ContractRow) {
  return {
    group: {
      ...group,
      ...withoutOwn(model, 'vehicle_color'),
      vehicle_strain: model['vehicleStrain'],
      vno_id: model['self_id'],
      vehicle_cost: model['reference_cost'],
      product_model: model['product_model'],
    },
    details: details.map((row) => ({ ...row, vehicle_sales_code: model['product_model'] })),
  };
}
