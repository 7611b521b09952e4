/*
 * Answers searches for vehicle models and for vehicles that are still free, and looks up lowest
 * prices and conversions. Both searches combine a condition on columns with a keyword. Columns are
 * renamed or added before the filters run, so conditions use the names that the answer shows.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { freeVehicles } from './contract-document';
import { type Envelope, type Call, type Endpoint } from './endpoint';
import { readRecord, textOf } from './json';
import { answerPage, makeFilter, readCondition } from './queries';
import type { Row } from './tables';
import { daysSince } from './times';

/**
 * `vehicleStrain` is written this way because `findModels` renames the column before it filters.
 * The stored name would match nothing there.
 */
const modelColumns = ['vehicleStrain', 'short_name', 'vehicle_vno'];
const vehicleColumns = ['vehicle_vno', 'sale_status', 'entity_status'];

/**
 * Without a keyword each row passes. Otherwise one column that contains it is enough, and upper
 * and lower case differ.
 */
const includes = (row: Row, columns: readonly string[], keyword: string) =>
  !keyword || columns.some((column) => String(row[column] ?? '').includes(keyword));

function findModels({ company, params }: Call): Row[] {
  const matches = makeFilter(readCondition(params.get('filter')), modelColumns);
  return company.tables.vehicle_models
    .map(({ vehicle_strain, ...model }): Row => ({ ...model, vehicleStrain: vehicle_strain }))
    .filter(
      (model) =>
        matches(model) && includes(model, ['vehicle_vno', 'vehicle_name'], params.get('keyword') ?? ''),
    );
}

function answerModels(call: Call): Envelope {
  return answerPage(findModels(call), call.params);
}

/** This reply is the bare list, without an envelope. */
function lowestPrice({ company, params }: Call): Response {
  // The sent `vnoId` is compared with `self_id`, while the answer carries `vno_id`. Models without
  // a lowest price are left out, so the list can be empty.
  const vnoId = textOf(readRecord(params.get('jsonData')), 'vnoId');
  const rows = company.tables.vehicle_models
    .filter((model) => String(model['self_id']) === vnoId && model['min_sale_price'])
    .map(({ vno_id, min_sale_price }) => ({ vno_id, min_sale_price }));
  return Response.json(rows);
}

function optionalVehicles({ company, params }: Call): Envelope {
  const matches = makeFilter(readCondition(params.get('jsonData')), vehicleColumns);
  // Station and warehouse come as parameters of their own, beside the condition in `jsonData`, and
  // a vehicle must pass both filters.
  const place = makeFilter(
    { station_id: params.get('stationIds'), warehouse_id: params.get('wareHouseId') },
    ['station_id', 'warehouse_id'],
  );
  const columns = ['vehicle_vin', 'vehicle_color', 'warehouse_name'];
  // The sale status is set before filtering, because conditions may ask for it. Unlike in the
  // stock list, a vehicle without a time of arrival has the age 0 here, not null.
  const rows = freeVehicles(company)
    .map((vehicle) => ({
      ...vehicle,
      stock_age: vehicle['in_stock_time'] ? daysSince(vehicle['in_stock_time']) : 0,
      sale_status: 10,
      sale_status_meaning: '未配车',
    }))
    .filter(
      (vehicle) =>
        matches(vehicle) && place(vehicle) && includes(vehicle, columns, params.get('keyword') ?? ''),
    );
  return answerPage(rows, params);
}

const { Contract, Crm, StockBrowse } = ApiEndpoints;

export const vehicleEndpoints: Endpoint[] = [
  {
    path: StockBrowse.Vehicle.GetVehicleShortName,
    answer: ({ company }) =>
      company.tables.vehicle_models.map(({ vehicle_strain, short_name }) => ({
        vehicleStrain: vehicle_strain,
        short_name,
      })),
  },
  { path: Contract.VehicleModel, answer: answerModels },
  { path: Crm.VehicleStore, answer: answerModels },
  { path: Contract.GetVehicleMinPrice, answer: lowestPrice },
  { path: Contract.GetOptionalVehicles, answer: optionalVehicles },
  {
    path: Contract.OptionalVehiclesConversion,
    // The parameter is compared as a whole, as one id. Without it the list is empty.
    answer: ({ company, params }) =>
      company.tables.vehicle_conversions
        .filter((item) => String(item['vehicle_id']) === params.get('vehicleIds'))
        .map(({ vehicle_id, item_name, item_cost }) => ({ vehicle_id, item_name, item_cost })),
  },
];
