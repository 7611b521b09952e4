import { isLive, type Cell, type DeliveryRow } from './contract-row';

/** The rows after a change of the quantity. If that quantity isn't possible, `message` says why. */
export interface FittedRows {
  rows: DeliveryRow[];
  quantity: Cell | undefined;
  message?: string;
}

/** Each vehicle has a row on the screen: a price typed into this field by mistake would freeze the phone. */
const mostVehicles = 500;

const hasVehicle = (row: DeliveryRow) => !!row.vehicle_vin;

/** Vehicles that have been found keep their own colour. */
export function painted(rows: readonly DeliveryRow[], vehicle_color: Cell | undefined): DeliveryRow[] {
  return rows.map((row) => (hasVehicle(row) ? row : { ...row, vehicle_color }));
}

/** Gives each vehicle that is sold a row of its own. */
export function fitDeliveryRows(
  rows: readonly DeliveryRow[],
  wanted: Cell | undefined,
  groupNo: number,
  makeRow: () => DeliveryRow,
): FittedRows {
  const live = rows.filter(isLive);
  const text = String(wanted ?? '').trim();
  if (!text) return { rows: [...rows], quantity: wanted };
  const quantity = Math.trunc(Number(text)) || 0;
  if (quantity < 1) {
    const message = '数量不能为小于1';
    return live.length
      ? { rows: [...rows], quantity: live.length, message }
      : { rows: [...rows, makeRow()], quantity: 1, message };
  }
  if (quantity > mostVehicles)
    return { rows: [...rows], quantity: live.length || '', message: `数量不能大于${mostVehicles}` };
  if (quantity < live.filter(hasVehicle).length)
    return { rows: [...rows], quantity: live.length, message: `分组${groupNo}车型数量不能小于已配车数量` };
  return { rows: withQuantity(rows, quantity, makeRow), quantity };
}

/**
 * Rows that were removed and not saved since come back first, as they were filled in. Rows with a vehicle are never
 * removed.
 */
export function withQuantity(
  rows: readonly DeliveryRow[],
  quantity: number,
  makeRow: () => DeliveryRow,
): DeliveryRow[] {
  const missing = quantity - rows.filter(isLive).length;
  return missing < 0 ? fewer(rows, -missing) : more(rows, missing, makeRow);
}

function more(rows: readonly DeliveryRow[], missing: number, makeRow: () => DeliveryRow): DeliveryRow[] {
  const all = rows.map((row) =>
    isLive(row) || missing-- <= 0 ? row : { ...row, opCode: 'UPDATE' as const },
  );
  while (missing-- > 0) all.push(makeRow());
  return all;
}

function fewer(rows: readonly DeliveryRow[], surplus: number): DeliveryRow[] {
  const free = rows.filter((row) => !hasVehicle(row));
  const going = new Set(free.filter(isLive).slice(0, surplus));
  return [
    ...rows.filter(hasVehicle),
    ...free
      // The server doesn't know new rows, so they needn't be marked for it.
      .filter((row) => !going.has(row) || row.opCode !== 'CREATE')
      .map((row): DeliveryRow => (going.has(row) ? { ...row, opCode: 'DELETE' } : row)),
  ];
}
