export interface KnownAtStart {
  hasLogin: boolean;
  hasCompany: boolean;
  knownCompanies: number;
}

/** The first page after a start: as close to the user's work as the stored login and company allow. */
export function chooseFirstPage({ hasLogin, hasCompany, knownCompanies }: KnownAtStart) {
  if (hasLogin) return 'TabsPage';
  if (hasCompany) return 'LoginPage';
  return knownCompanies > 0 ? 'ApplyListPage' : 'ApplyFormPage';
}
