/** Storage keys of data that belongs to one company. All of it is deleted when the user changes to another company. */
export const CompanyRecords = {
  /** Station with which the user's new contracts begin. */
  defaultStationId: 'defaultStationId',
  baseData: 'baseData',
  initData: 'initData',
} as const;
