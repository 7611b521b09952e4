/** Vehicle numbers begin with a prefix that everybody knows. */
export function shortVehicleNo(vehicleNo: string | number | null | undefined): string {
  const text = String(vehicleNo ?? '');
  return text.split('-')[1] || text;
}
