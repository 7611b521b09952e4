/** One dealership company's server, as the gateway directory gives it. */
export interface CompanyServer {
  companyName: string;
  companyNo: string;
  serverUrl: string;
}

export function isSameCompany(a: CompanyServer | null, b: CompanyServer | null): boolean {
  return !!a && !!b && a.companyNo === b.companyNo;
}
