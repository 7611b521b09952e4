/*
 * Describes as plain data which contract fields and kinds of charges are listed together, and in
 * which order. Lists of field keys are turned into field definitions by fieldsOf, or into rows of
 * two by buildFieldRows, and ContractLayouts combines them with the charge kinds into titled or
 * typed sections. The order also matters outside the screens: findContractFault reports the first
 * empty required field of some of these lists, so moving a key can change which message a user
 * gets. Everything is built once when the module loads, so the lists and kinds must stand above
 * the layouts that use them.
 */
import type { AnyCharge, ChargeRows } from './contract-row';
import { ContractFieldDefs, type ContractFieldKey } from './field-definitions';

/** Fields in the order in which they stand on a screen, or in which a save checks them. */
export const ContractFieldGroups = {
  contractInfo: [
    [
      'contractNo',
      'contractCode',
      'contractDeposit',
      'buyType',
      'signTime',
      'planFinishTime',
      'deliveryLocus',
      'appointedTime',
      'seller',
      'saleMode',
      'commissionMerchantName',
    ],
    [
      'visitorName',
      'customerName',
      'linkman',
      'customerPhone',
      'customerCertificateType',
      'customerCertificateNo',
      'customerProfession',
      'customerProvince',
      'customerAddress',
      'contractComment',
    ],
  ],
  contract: [
    'visitorName',
    'customerName',
    'linkman',
    'customerPhone',
    'customerCertificateType',
    'customerCertificateNo',
    'customerSource',
    'introducerName',
    'customerKind',
    'objectProperty',
    'customerProvince',
  ],
  salesMessage: [
    'contractNo',
    'contractCode',
    'signTime',
    'planDeliverTime',
    'buyType',
    'payMode',
    'contractDeposit',
    'appointedTime',
    'saleMode',
    'seller',
    'deliveryLocus',
    'commissionMerchantName',
    'conciseConfigure',
    'conversionConfigure',
    'superstructureConfigure',
    'contractComment',
  ],
  vehicleGroup: [
    'vehicleOwnerName',
    'belongToSupplierName',
    'vehicleVno',
    'vehicleColor',
    'vehicleStrain',
    'vehicleName',
    'vehiclePrice',
    'vehicleQuantity',
    'vehicleCostRef',
    'deposit',
    'vehicleProfit',
    'customerNameProfit',
    'vehicleVnoNews',
    'vehicleWeight',
    'curbWeight',
    'registrationTonnage',
    'tractiveTonnage',
    'vehicleSize',
    'containerSize',
    'containerInsideSize',
    'peopleNumber',
    'registrationAddress',
    'cardType',
    'useProperty',
    'oilNotice',
    'epNotice',
    'transportRoutes',
    'distance',
    'vehicleComment',
  ],
  basicInfo: [
    'customerName',
    'planFinishTime',
    'linkman',
    'vehicleVno',
    'buyType',
    'vehicleColor',
    'vehicleQuantity',
    'vehiclePrice',
    'vehicleComment',
  ],
  vehicleInfo: [
    'vehicleVno',
    'vehicleStrain',
    'vehicleColor',
    'vehicleQuantity',
    'belongToSupplierName',
    'vehicleOwnerName',
    'vehiclePrice',
    'isContainInsuranceCost',
    'deposit',
    'vehicleProfit',
    'customerNameProfit',
    'discountAmount',
    'subjectMatter',
    'vehicleComment',
  ],
  budget: [
    'loanObjectName',
    'affiliatedCompanyName',
    'vehiclePriceTotal',
    'firstPayTot',
    'loan_amount',
    'rateType',
    'arInterestRate',
    'periodNumber',
    'monthPay',
  ],
  budgets: [
    'documentNo',
    'loanType',
    'loanObjectName',
    'vehiclePriceTotal',
    'firstPayTot',
    'vehicleFirstPay',
    'chargeFirstPay',
    'loanAmount',
    'chargeLoanAmount',
    'agentAmount',
    'loanAmountAll',
    'arInterestRate',
    'periodNumber',
    'rateType',
    'monthPay',
  ],
  budgetList: [
    'arVehiclePrice',
    'arVehiclePriceTotal',
    'arLoanAmountTot',
    'paymentRatio',
    'interestRate',
    'periodNumber',
    'loanAmount',
    'arReimbursementCoefficient',
    'arFirstPayTot',
    'arMonthPay',
  ],
} satisfies Record<string, readonly (ContractFieldKey | readonly ContractFieldKey[])[]>;

/** The title of a kind of costs, and the columns that its rows are read from. */
export interface ChargeKind<Column extends string = string> {
  title: string;
  /**
   * The property that holds the rows. Five of the kinds are named like the lists in GroupCharges;
   * budgetChargeList is named like the one in GroupBudget.
   */
  key: ChargeKindKey;
  iconUrl: string;
  name?: Column;
  /**
   * The one column that each kind has: `kind` fills in 'income' where a kind names no other.
   */
  income: Column;
  incomeName?: string;
  cost?: Column;
  costName?: string;
  remark?: Column;
  placeholder?: 'unit' | 'piece';
}

/**
 * Taken from the row types, so that a kind of rows added there won't compile until
 * ContractChargeKinds has an entry for it.
 */
export type ChargeKindKey = keyof ChargeRows;

/**
 * The key decides which columns are accepted: with 'insurance', only columns of insurance rows
 * compile. The result is widened to the columns of AnyCharge, so that kinds of different rows fit
 * into one list.
 */
function kind<Key extends ChargeKindKey>(
  title: string,
  key: Key,
  icon: string,
  columns: Partial<ChargeKind<keyof ChargeRows[Key] & keyof AnyCharge>> = {},
): ChargeKind<keyof AnyCharge> {
  // The columns are spread last so that they can replace the default: insurance reads
  // 'category_income' instead of 'income', while items keep 'income'.
  return { title, key, iconUrl: `assets/imgs/contract/${icon}.png`, income: 'income', ...columns };
}

/**
 * The keys here repeat the second argument of each call. The compiler checks that both are valid
 * kinds, but not that they are the same one, so keep them equal when copying an entry.
 */
export const ContractChargeKinds: Readonly<Record<ChargeKindKey, ChargeKind<keyof AnyCharge>>> = {
  insurance: kind('保险信息', 'insurance', 'insurance', {
    name: 'category_name',
    income: 'category_income',
    incomeName: '险种金额',
    cost: 'category_cost',
    remark: 'remark',
  }),
  item: kind('车辆改装', 'item', 'tools', {
    name: 'item_name',
    incomeName: '销售金额',
    cost: 'item_cost',
    costName: '参考成本',
    remark: 'comment',
    placeholder: 'unit',
  }),
  charge: kind('其他费用', 'charge', 'part', {
    name: 'charge_name',
    incomeName: '收入金额',
    cost: 'charge_pf',
    costName: '预估成本',
    remark: 'remark',
    placeholder: 'unit',
  }),
  present: kind('精品安装', 'present', 'setting', {
    name: 'part_name',
    incomeName: '精品单价',
    // For gifts, this column holds the number of pieces instead of a cost.
    cost: 'plan_quantity',
    remark: 'remark',
    placeholder: 'piece',
  }),
  invoices: kind('发票明细', 'invoices', 'card', { name: 'invoice_type' }),
  budgetChargeList: kind('消贷信息', 'budgetChargeList', 'eliminate'),
};

/** The definitions keep the names of their columns, so that they fit only records that have these. */
export const fieldsOf = <Key extends ContractFieldKey>(keys: readonly Key[]) =>
  keys.map((key) => ContractFieldDefs[key]);

/**
 * Two fields to a row. A field of `alone` has a row of its own, and so has the field before it if it would share that
 * row.
 */
function buildFieldRows<Key extends ContractFieldKey>(keys: readonly Key[], alone: readonly Key[] = []) {
  const rows: (typeof ContractFieldDefs)[Key][][] = [];
  // Advances by the length of the row just added, so a key that was held back starts the next row.
  // Each row has at least one field, so the loop ends, and no keys at all give no rows.
  for (let place = 0; place < keys.length; place += rows.at(-1)!.length) {
    // At the end of an odd number of keys, the pair has a single one: the 15 keys of `budgets`
    // make seven pairs and a last row with 'monthPay'.
    const pair = keys.slice(place, place + 2);
    // It doesn't matter which of the two is to stand alone, as only the first is taken. In
    // `vehicleInfo`, the 13th and 14th keys are 'subjectMatter' and 'vehicleComment': the first
    // gets a row of its own, and the next round finds 'vehicleComment' without a partner. In
    // `basicInfo`, four pairs come before it, so it is the ninth key and is alone anyway.
    rows.push(fieldsOf(pair.some((key) => alone.includes(key)) ? pair.slice(0, 1) : pair));
  }
  return rows;
}

/**
 * The layouts below share these objects instead of copying them. Changing a kind in place would
 * change it in every section that lists it.
 */
const { insurance, item, charge, present, invoices, budgetChargeList } = ContractChargeKinds;
const groups = ContractFieldGroups;

/** The sections of the screens that show a contract, from top to bottom. */
export const ContractLayouts = {
  contractInfo: [
    { title: '客户信息', list: fieldsOf(groups.contract) },
    { title: '合同信息', list: fieldsOf(groups.salesMessage) },
    { title: '车辆信息', toolbar: true, list: fieldsOf(groups.vehicleGroup) },
    { title: '交付跟踪', list: fieldsOf(groups.vehicleGroup) },
  ] as const,
  basicInfo: [{ type: 'default', item: buildFieldRows(groups.basicInfo, ['vehicleComment']) }],
  vehicleInfo: [{ type: 'default', item: buildFieldRows(groups.vehicleInfo, ['vehicleComment']) }],
  costDetail: [{ type: 'chargeList', item: [insurance, item, charge, present, invoices] }],
  chargeList: [item, insurance, charge],
  costDetailList: [{ type: 'chargeList', item: [insurance, item, charge, present] }],
  vehicleDetail: [{ type: 'subsidiary' }],
  budgetList: [{ type: 'list', item: budgetChargeList, list: buildFieldRows(groups.budgetList) }],
  budgetInfo: { list: fieldsOf(groups.budget) },
  budgets: [{ type: 'list', item: budgetChargeList, list: buildFieldRows(groups.budgets) }],
  earnings: [{ type: 'earnings' }],
};
