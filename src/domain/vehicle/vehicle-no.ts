/** Leaves out the prefix of a vehicle number, which everybody knows. */
export function shortVehicleNo(vehicleNo: string | number | null | undefined): string {
  const text = String(vehicleNo ?? '');
  return text.split('-')[1] || text;
}

/** The last eight characters of a VIN. Two VINs that end in the same ones mean the same vehicle. */
export function shortVin(vin: unknown): string {
  return String(vin ?? '')
    .slice(-8)
    .toUpperCase();
}
