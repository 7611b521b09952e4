import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { PageName } from '../navigation/page-registry';

/** One tile of the work tab's app grid. */
export interface DashboardApp {
  title: string;
  icon: string;
  /** A tile that was stored long ago may name a page that doesn't exist any more. */
  page: PageName;
  enable: boolean;
  /** The rights that a user needs for this tile. Of several, he needs all. */
  popedom?: string | string[];
}

/** One summary of the work tab. */
export interface DashboardNotice {
  title: string;
  key: string;
  enable: boolean;
}

export const DashboardDefaults = {
  apps: [
    {
      title: '客户',
      icon: 'assets/imgs/apps/apps-customer.png',
      page: 'CustomerIndexPage',
      enable: true,
      popedom: PopedomCodes.Crm.MyCustomer,
    },
    {
      title: '意向客户',
      icon: 'assets/imgs/apps/apps-Interested-buyers.png',
      page: 'CustomerListPage',
      enable: true,
      popedom: PopedomCodes.Crm.MyCustomer,
    },
    {
      title: '合同',
      icon: 'assets/imgs/apps/apps-contract.png',
      page: 'ContractListPage',
      enable: true,
      popedom: PopedomCodes.Contract.ContractList,
    },
    { title: '报表', icon: 'assets/imgs/apps/apps-report.png', page: 'ReportIndexPage', enable: true },
    {
      title: '审批',
      icon: 'assets/imgs/apps/apps-approval.png',
      page: 'ApprovalMainPage',
      enable: true,
      popedom: PopedomCodes.Function.MyApproval,
    },
  ] satisfies DashboardApp[] as DashboardApp[],
  notices: [
    { title: '日程', key: 'calendar', enable: true },
    { title: '待审批', key: 'approval', enable: true },
  ] satisfies DashboardNotice[] as DashboardNotice[],
};
