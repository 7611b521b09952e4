/**
 * An insurance company's id, with a name that may be missing or null.
 */
export interface InsuranceCompanyRow {
  object_id: string;
  object_name?: string | null;
}
