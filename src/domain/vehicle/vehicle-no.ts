/** Vehicle numbers begin with a prefix that everybody knows. */
export function shortVehicleNo(vehicleNo: string | number | null | undefined): string {
  const text = String(vehicleNo ?? '');
  return text.split('-')[1] || text;
}

/** Vehicles are known by the end of their VIN too; where two are compared, only that counts. */
export function shortVin(vin: unknown): string {
  return String(vin ?? '')
    .slice(-8)
    .toUpperCase();
}
