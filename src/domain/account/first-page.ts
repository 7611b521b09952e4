export interface KnownAtStart {
  hasLogin: boolean;
  hasCompany: boolean;
  knownCompanies: number;
}

/** Where the application begins: as near to the user's work as what the phone remembers allows. */
export function chooseFirstPage({ hasLogin, hasCompany, knownCompanies }: KnownAtStart) {
  if (hasLogin) return 'TabsPage';
  if (hasCompany) return 'LoginPage';
  return knownCompanies > 0 ? 'ApplyListPage' : 'ApplyFormPage';
}
