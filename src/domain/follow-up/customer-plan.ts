/** A planned visit of a customer, and how it went. */
export interface CustomerVisitPlan {
  back_id?: string | null;
  customerId?: string | null;
  visitorName?: string | null;
  visitorMobile?: string | null;
  visitorAddress?: string | null;
  planBackTime?: string | null;
  backWay?: string | null;
  backPurpose?: string | null;
  realBackTime?: string | null;
  backContent?: string | null;
  address?: string | null;
  longitude?: number | string | null;
  latitude?: number | string | null;
  /** Addresses of photos, joined by ",". */
  pics?: string | null;
}
