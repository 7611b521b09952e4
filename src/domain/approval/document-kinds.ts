/**
 * Turns the kind of a document into the name of the page that shows it and into that page's title.
 * Both lookups convert the kind to a number first, so '101003' and 101003 give the same result.
 * They use separate tables, so a kind can have a page of its own but an empty title, as 158580
 * does.
 */
type ModuleId = number | string | null | undefined;

/** The kinds of document that the server hands out for approval. */
const ApprovalDocumentKinds: Readonly<Record<number, string>> = {
  102065: '营销活动管理',
  355555: '营销活动报销',
  351010: '资产采购计划',
  353510: '用品采购计划',
  355510: '日常费用报销',
  355520: '车辆费用报销',
  355525: '车辆移调费用报销',
  355530: '维修费用报销',
  355540: '资产费用报销',
  356510: '内部审计业务',
  401010: '业务请款业务',
  401020: '员工借款审批',
  403020: '资金调入申请',
  403025: '资金调出申请',
  404520: '应收担保管理',
  402330: '销账处理',
  409010: '应收账款分期',
  409020: '收付日期调整',
  354910: '工具采购计划',
  351530: '资产报废出库',
  355527: '配件运费报销',
  355522: '消贷费用报销',
  107017: '监控车销账',
  101522: '车辆销售合同',
  102020: '车辆销售合同',
  107030: '车辆改装',
  102410: '车辆请调',
  102025: '销售合同变更',
  151010: '配件采购计划',
  101003: '车辆采购订单',
  101002: '资源需求申报',
  359030: '通用审批',
  355526: '上装移调报销',
  104020: '车辆调拨出库',
  103020: '车辆移库出库',
};

/**
 * Only membership counts here, not the order. A kind left out falls through to
 * 'ApprovalDetailPage'.
 */
const FinanceApprovalKinds: readonly number[] = [
  359030, 102065, 355555, 401020, 355510, 355520, 355522, 355525, 355526, 355527, 102410, 355530, 104020,
  103020, 401010, 402330, 101003,
];

/** Loan budgets open in a modal of their own. */
export const loanBudgetModule = 101803;

export const purchaseOrderModule = 101003;
export const paymentRequestModule = 401010;
/** A general request, whose subject and reason its author writes freely. */
export const generalModule = 359030;

export function getApprovalDetailPage(moduleId: ModuleId) {
  // A missing kind becomes NaN and null becomes 0. Neither matches below, so both end at the
  // general page.
  const kind = Number(moduleId);
  if (kind === 102020) return 'ContractDetailPage';
  if (kind === 158580) return 'ApprovalPartCheckStockDetailPage';
  return FinanceApprovalKinds.includes(kind) ? 'FinancePaymentRequestsDetailPage' : 'ApprovalDetailPage';
}

export function getApprovalPageTitle(moduleId: ModuleId): string {
  return ApprovalDocumentKinds[Number(moduleId)] ?? '';
}
