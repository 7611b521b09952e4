/** One dealership company's server, as the gateway directory gives it. */
export interface CompanyServer {
  companyName: string;
  companyNo: string;
  serverUrl: string;
}

/** Compares the companies' numbers, or their names where a number is missing. */
export function isSameCompany(a: CompanyServer | null, b: CompanyServer | null): boolean {
  return !!a && !!b && (a.companyNo || a.companyName) === (b.companyNo || b.companyName);
}
