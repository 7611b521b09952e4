/*
 * Links the name of a page, its part of the address and the code that draws it, so that navigation
 * can go from any of them to the others. Each entry is built by page and checked by register
 * against its own key, which happens in the compiler alone. Code that opens a page picks an entry
 * by name and calls its load, while findPageBySegment goes the other way, from an address to a
 * name. The table is built once, when this module is first evaluated, and that fetches no page. A
 * new page needs one entry here, and PageName then includes it.
 */
import type { Type } from '@angular/core';

/** A page's own part of the address, and its code, which is loaded when the page is first opened. */
export interface PageEntry<Name extends PropertyKey = never> {
  /**
   * Has to differ from page to page, since findPageBySegment stops at the first entry that
   * matches. It can't be worked out from the name: CorrelationPage has
   * 'account-query-correlation', for example. So it is written out for each page, and renaming a
   * class leaves the address as it was. Changing the segment itself means that an address with the
   * old one no longer finds the page.
   */
  readonly segment: string;
  /**
   * Resolves to the whole module, not to the class, so the caller still has to take the export
   * that bears the page's name. For PartListPage that is the export PartListPage. Further exports
   * do no harm, which lets the four ReportPart pages share one module. A module that has been
   * loaded is kept by the platform, so another call gives the same classes. The promise rejects if
   * the code can't be fetched, and whoever calls this has to deal with that. Without a Name the
   * record demands no export, so a plain PageEntry fits every page.
   */
  readonly load: () => Promise<Record<Name, Type<unknown>>>;
}

/**
 * Load is left open on purpose, so that the compiler infers the exact type of the import, with the
 * names of all exports of that module. Declared as the load of a plain PageEntry, it would lose
 * those names, and register would have nothing to compare with the key. The function itself
 * therefore checks nothing about the module. An entry made with it is checked only once it stands
 * in the object given to register.
 */
function page<Load>(segment: string, load: Load) {
  // Stores load without calling it. The import inside the arrow function runs when a page is asked
  // for, so the start of the application doesn't wait for the code of all pages.
  return { segment, load };
}

/** The compiler refuses a page whose class has another name than the page. */
function register<Pages extends { readonly [Name in keyof Pages]: PageEntry<Name> }>(pages: Pages): Pages {
  // Hands back the very object it was given, as all its work is done by the type above. There each
  // key is put in as the Name of its own entry: under LoginPage, load must promise a module with a
  // class LoginPage. If the class is renamed and the key isn't, the build fails here rather than
  // the page when a user opens it. Returning Pages instead of a general record keeps the exact
  // keys, from which PageName is made.
  return pages;
}

/** Every page under its name, which is the name of its class too. */
export const pageRegistry = register({
  AccountListPage: page('account-list', () => import('@app/pages/finance/account-list/account-list')),
  CorrelationPage: page(
    'account-query-correlation',
    () => import('@app/pages/finance/account-query-correlation/account-query-correlation'),
  ),
  AccountQueryDetailPage: page(
    'account-query-detail',
    () => import('@app/pages/finance/account-query-detail/account-query-detail'),
  ),
  PayableReceivablePage: page(
    'payable-receivable',
    () => import('@app/pages/finance/payable-receivable/payable-receivable'),
  ),
  ListDetailPage: page('list-detail', () => import('@app/pages/finance/list-detail/list-detail')),
  PaymentDetailPage: page('payment-detail', () => import('@app/pages/finance/payment-detail/payment-detail')),
  PaymentListPage: page('payment-list', () => import('@app/pages/finance/payment-list/payment-list')),
  SummayPage: page('summay', () => import('@app/pages/finance/summay/summay')),
  ApplyFormPage: page('apply-form', () => import('@app/pages/account/apply-form/apply-form')),
  ApplyListPage: page('apply-list', () => import('@app/pages/account/apply-list/apply-list')),
  ApprovalCommentPage: page('approval-comment', () => import('@app/pages/approval/comment/approval-comment')),
  ApprovalContractPage: page(
    'approval-contract',
    () => import('@app/pages/approval/contract/approval-contract'),
  ),
  PaymentRequestPage: page(
    'payment-request',
    () => import('@app/pages/approval/payment-request/payment-request'),
  ),
  ApprovalDetailPage: page('approval-detail', () => import('@app/pages/approval/detail/approval-detail')),
  FinancePaymentRequestsDetailPage: page(
    'finance-payment-requests-detail',
    () => import('@app/pages/approval/finance-detail/finance-detail'),
  ),
  ApprovalPartCheckStockDetailPage: page(
    'approval-part-check-stock-detail',
    () => import('@app/pages/approval/part-check-stock-detail/approval-part-check-stock-detail'),
  ),
  ApprovalHistoryPage: page('approval-history', () => import('@app/pages/approval/history/approval-history')),
  ApprovalListPage: page('approval-list', () => import('@app/pages/approval/list/approval-list')),
  ApprovalLogPage: page('approval-log', () => import('@app/pages/approval/log/approval-log')),
  ApprovalMainPage: page('approval-main', () => import('@app/pages/approval/main/approval-main')),
  ContactDetailPage: page('contact-detail', () => import('@app/pages/staff/contact-detail/contact-detail')),
  ContractDetailPage: page('contract-detail', () => import('@app/pages/contract/detail/contract-detail')),
  EarningsPage: page('earnings', () => import('@app/pages/contract/earnings/earnings')),
  ContractListPage: page('contract-list', () => import('@app/pages/contract/list/contract-list')),
  CustomerCallbackAddPage: page(
    'customer-callback-add',
    () => import('@app/pages/follow-up/plan-add/customer-callback-add'),
  ),
  CustomerCallbackDetailPage: page(
    'customer-callback-detail',
    () => import('@app/pages/follow-up/plan-detail/customer-callback-detail'),
  ),
  CustomerCallbackReportPage: page(
    'customer-callback-report',
    () => import('@app/pages/follow-up/plan-report/customer-callback-report'),
  ),
  CustomerClueBackAddPage: page(
    'customer-clue-back-add',
    () => import('@app/pages/follow-up/clue-back-add/customer-clue-back-add'),
  ),
  CustomerClueBackDetailPage: page(
    'customer-clue-back-detail',
    () => import('@app/pages/follow-up/clue-back-detail/customer-clue-back-detail'),
  ),
  CustomerClueBackEditPage: page(
    'customer-clue-back-edit',
    () => import('@app/pages/follow-up/clue-back-edit/customer-clue-back-edit'),
  ),
  CustomerClueBackListPage: page(
    'customer-clue-back-list',
    () => import('@app/pages/follow-up/clue-back-list/customer-clue-back-list'),
  ),
  CustomerClueDetailPage: page(
    'customer-clue-detail',
    () => import('@app/pages/lead/clue-detail/customer-clue-detail'),
  ),
  CustomerClueHistoryPage: page(
    'customer-clue-history',
    () => import('@app/pages/lead/clue-history/customer-clue-history'),
  ),
  CustomerClueListPage: page(
    'customer-clue-list',
    () => import('@app/pages/lead/clue-list/customer-clue-list'),
  ),
  CustomerCheckListPage: page(
    'customer-check-list',
    () => import('@app/pages/follow-up/check-list/check-list'),
  ),
  CustomerCommentPage: page('customer-comment', () => import('@app/pages/lead/comment/customer-comment')),
  CustomerDetailPage: page('customer-detail', () => import('@app/pages/customer/detail/customer-detail')),
  CustomerDynamicFollowEditPage: page(
    'customer-dynamic-follow-edit',
    () => import('@app/pages/follow-up/form/follow-up-form'),
  ),
  CustomerEditPage: page('customer-edit', () => import('@app/pages/customer/edit/customer-edit')),
  CustomerHistoryPage: page('customer-history', () => import('@app/pages/customer/history/customer-history')),
  CustomerIndexPage: page('customer-index', () => import('@app/pages/customer/index/customer-index')),
  CustomerIntentionClueDetailPage: page(
    'customer-intention-clue-detail',
    () => import('@app/pages/lead/intention-clue-detail/customer-intention-clue-detail'),
  ),
  CustomerKeepVehicleDetailPage: page(
    'customer-keep-vehicle-detail',
    () => import('@app/pages/customer/keep-vehicle-detail/customer-keep-vehicle-detail'),
  ),
  CustomerListPage: page('customer-list', () => import('@app/pages/customer/list/customer-list')),
  CustomerMapPage: page('customer-map', () => import('@app/pages/customer/map/customer-map')),
  MapCustomerPage: page('map-customer', () => import('@app/pages/customer/map-customer/map-customer')),
  CustomerPublicPage: page('customer-public', () => import('@app/pages/customer/public/customer-public')),
  RemindListPage: page('remind-list', () => import('@app/pages/customer/remind-list/remind-list')),
  ItemCreatePage: page('item-create', () => import('@app/pages/sample/item-create/item-create')),
  ItemDetailPage: page('item-detail', () => import('@app/pages/sample/item-detail/item-detail')),
  ListMasterPage: page('list-master', () => import('@app/pages/sample/list-master/list-master')),
  LoginPage: page('login', () => import('@app/pages/account/login/login')),
  PartDetailPage: page('part-detail', () => import('@app/pages/stock/part-detail/part-detail')),
  PartHistoryPage: page('part-history', () => import('@app/pages/stock/part-history/part-history')),
  PartListPage: page('part-list', () => import('@app/pages/stock/part-list/part-list')),
  PartStockPage: page('part-stock', () => import('@app/pages/stock/part-stock/part-stock')),
  PartCheckStockDetailPage: page(
    'part-check-stock-detail',
    () => import('@app/pages/stock-taking/detail/part-check-stock-detail'),
  ),
  PartCheckStockListPage: page(
    'part-check-stock-list',
    () => import('@app/pages/stock-taking/list/part-check-stock-list'),
  ),
  PartCheckStockIndexPage: page(
    'part-check-stock-index',
    () => import('@app/pages/stock-taking/index/part-check-stock-index'),
  ),
  PartCheckStockOperationPage: page(
    'part-check-stock-operation',
    () => import('@app/pages/stock-taking/operation/part-check-stock-operation'),
  ),
  PartCheckStockRangePage: page(
    'part-check-stock-range',
    () => import('@app/pages/stock-taking/range/part-check-stock-range'),
  ),
  PartCheckStockSubmitPage: page(
    'part-check-stock-submit',
    () => import('@app/pages/stock-taking/submit/part-check-stock-submit'),
  ),
  ReportCustomerPage: page('report-customer', () => import('@app/pages/report/customer/report-customer')),
  ReportCustomerDetailPage: page(
    'report-customer-detail',
    () => import('@app/pages/report/customer-detail/report-customer-detail'),
  ),
  ReportDeliveryPage: page('report-delivery', () => import('@app/pages/report/delivery/report-delivery')),
  ReportDeliveryDetailPage: page(
    'report-delivery-detail',
    () => import('@app/pages/report/delivery-detail/report-delivery-detail'),
  ),
  ReportIndexPage: page('report-index', () => import('@app/pages/report/index/report-index')),
  ReportPartFixPage: page('report-part-fix', () => import('@app/pages/report/part-report/part-reports')),
  ReportPartInPage: page('report-part-in', () => import('@app/pages/report/part-report/part-reports')),
  ReportPartOutPage: page('report-part-out', () => import('@app/pages/report/part-report/part-reports')),
  ReportPartTrendPage: page('report-part-trend', () => import('@app/pages/report/part-report/part-reports')),
  ReportPeripheryPage: page('report-periphery', () => import('@app/pages/report/periphery/report-periphery')),
  ReportPeripheryDetailPage: page(
    'report-periphery-detail',
    () => import('@app/pages/report/periphery-detail/report-periphery-detail'),
  ),
  ReportRealTimePage: page('report-real-time', () => import('@app/pages/report/real-time/report-real-time')),
  ReportSalesPage: page('report-sales', () => import('@app/pages/report/sales/report-sales')),
  ReportSalesDetailPage: page(
    'report-sales-detail',
    () => import('@app/pages/report/sales-detail/report-sales-detail'),
  ),
  ReportSellPage: page('report-sell', () => import('@app/pages/report/sell/report-sell')),
  ReportSellDetailPage: page(
    'report-sell-detail',
    () => import('@app/pages/report/sell-detail/report-sell-detail'),
  ),
  ReportSellYearPage: page('report-sell-year', () => import('@app/pages/report/sell-year/report-sell-year')),
  ReportSellYearDetailPage: page(
    'report-sell-year-detail',
    () => import('@app/pages/report/sell-year-detail/report-sell-year-detail'),
  ),
  SettingAboutPage: page('setting-about', () => import('@app/pages/setting/about/setting-about')),
  SettingCustomerPage: page('setting-customer', () => import('@app/pages/setting/customer/setting-customer')),
  SettingFeedbackPage: page('setting-feedback', () => import('@app/pages/setting/feedback/setting-feedback')),
  SettingSystemPage: page('setting-system', () => import('@app/pages/setting/system/setting-system')),
  SignupPage: page('signup', () => import('@app/pages/sample/signup/signup')),
  TabsPage: page('tabs', () => import('@app/pages/tabs/tabs')),
  TabCalendarPage: page('tab-calendar', () => import('@app/pages/tabs/tab-calendar/tab-calendar')),
  TabContactsPage: page('tab-contacts', () => import('@app/pages/tabs/tab-contacts/tab-contacts')),
  TabMePage: page('tab-me', () => import('@app/pages/tabs/tab-me/tab-me')),
  TabWorkPage: page('tab-work', () => import('@app/pages/tabs/tab-work/tab-work')),
  TutorialPage: page('tutorial', () => import('@app/pages/sample/tutorial/tutorial')),
  VehicleConversionPage: page(
    'vehicle-conversion',
    () => import('@app/pages/stock/vehicle-conversion/vehicle-conversion'),
  ),
  VehicleDetailPage: page('vehicle-detail', () => import('@app/pages/stock/vehicle-detail/vehicle-detail')),
  VehicleHistoryPage: page(
    'vehicle-history',
    () => import('@app/pages/stock/vehicle-history/vehicle-history'),
  ),
  VehicleListPage: page('vehicle-list', () => import('@app/pages/stock/vehicle-list/vehicle-list')),
  WelcomePage: page('welcome', () => import('@app/pages/sample/welcome/welcome')),
});

/**
 * The union of the keys above, so it grows and shrinks with the table and is never edited by hand.
 * Once an entry is removed, the compiler points out each place that still names that page. It
 * exists only as a type, so a file that imports nothing else from here doesn't load the table.
 */
export type PageName = keyof typeof pageRegistry;

/**
 * Takes a single segment, not a whole path: 'part-list' gives 'PartListPage', but 'part-list/7'
 * gives undefined, as does an empty text. Upper and lower case count as different. Undefined is
 * the normal answer for an address that belongs to no page, so the caller has to decide what to
 * show then. Only the name is returned, and nothing is loaded yet.
 */
export function findPageBySegment(segment: string): PageName | undefined {
  // Goes through the entries in the order they are written and compares their segments. Using the
  // text as a key instead would look for names, not segments, and would also hit what every object
  // inherits, such as 'constructor'. The cast is needed because Object.keys promises only strings.
  // It holds as long as nobody adds keys to the table at run time.
  return (Object.keys(pageRegistry) as PageName[]).find((name) => pageRegistry[name].segment === segment);
}
