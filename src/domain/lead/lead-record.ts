/** The number columns of leads, the same in all lists. */
export const leadNumbers = ['purpose_quantity', 'vehicle_price'] as const;

/** A single lead as the server returns it, with its customer's phone numbers. Lists use other column names. */
export interface LeadRecord {
  visitorNo?: string | null;
  /** The customer's id. */
  visitorId?: string | null;
  visitorName?: string | null;
  visitorPhone?: string | null;
  visitorMobile?: string | null;
  visitorAddress?: string | null;
  visitTime?: string | null;
  visitResult?: string | null;
  intentLevel?: string | null;
  visitorLevel?: string | null;
  knowWay?: string | null;
  visitAddr?: string | null;
  seller?: string | null;
  deliveryLocus?: string | null;
  firstTalkComment?: string | null;
  shortNameVno?: string | null;
  vehicleVno?: string | null;
  vehicleName?: string | null;
  vehicleStrain?: string | null;
  vehicleColor?: string | null;
  planPurchaseTime?: string | null;
  purposeQuantity?: string | number | null;
  vehiclePrice?: string | number | null;
  buyType?: string | null;
  remark?: string | null;
  tryDriveFlag?: unknown;
  insuranceFlag?: unknown;
  partFlag?: unknown;
  serviceFlag?: unknown;
  purchaseUse?: string | null;
  subjectMatter?: string | null;
  factLoad?: string | null;
  distance?: string | null;
  transportRoutes?: string | null;
}
