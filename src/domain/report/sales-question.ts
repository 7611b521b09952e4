/** The filters of a sales report. They are sent in this order. */
export interface SalesConditions {
  station_id?: string;
  department_id?: string;
  /** The seller's name, since the reports don't know sellers by id. */
  seller?: string;
  intent_level?: string;
  vehicle_strain?: string;
  reason__like?: string;
}

export interface SalesQuestion extends Pick<SalesConditions, 'station_id' | 'department_id' | 'seller'> {
  /** "2026-12" for a month, "2026" for a year. */
  period: string;
}
