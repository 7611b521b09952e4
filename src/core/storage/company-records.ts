/** Keys of what is stored of one company. None of it may outlive a change to another. */
export const CompanyRecords = {
  /** Station with which the user's new contracts begin. */
  defaultStationId: 'defaultStationId',
  baseData: 'baseData',
  initData: 'initData',
} as const;
