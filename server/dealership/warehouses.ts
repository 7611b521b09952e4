/*
 * Reduces stock rows to one entry for each pair of station and warehouse, leaving out rows that
 * name no warehouse.
 */
import type { Row } from './tables';

/** The warehouses in which some vehicles or parts lie. */
export function warehousesOf(stock: readonly Row[]) {
  const houses = stock
    .filter(({ warehouse_id }) => warehouse_id)
    .map(({ station_id, warehouse_id, warehouse_name }) => ({
      stationId: station_id,
      warehouseId: warehouse_id,
      warehouseName: warehouse_name,
    }));
  // Of rows with the same pair, the last one gives the name, at the position of the first.
  return [...new Map(houses.map((house) => [`${house.stationId} ${house.warehouseId}`, house])).values()];
}
