/*
 * Defines the fields that a contract's records can show: label, control, column, icon and options
 * of each. Small builders such as `text`, `select` and `picker` preset the control and the
 * placeholder and hand over to `entry`, which puts one definition together. The definitions are
 * collected in `entries`, and `ContractFieldDefs` gives each of them a name before they are used
 * elsewhere. The builders are generic in the column, so the exact column of a field survives in
 * its type and can be checked against the record that the field is used with. It is all constant
 * data, built once when the module loads.
 */
import type { ContractInfo, LoanRow, VehicleGroup } from './contract-row';
import { CardTypes, CustomerKinds, LoanTypes, RateTypes, type ContractOption } from './contract-options';

/** One field of a contract's records: its label, its control and its column. */
export interface FieldDef<Column extends string = string> {
  /** Fields that edit the same column under different labels have the same name. */
  name: string;
  label: string;
  /**
   * The key under which the value is read from the record and put into the form. It also finds the
   * field's list in `codes` and its entry in `modifiableField`, so a wrong column affects options
   * and locking as well as the value.
   */
  fieldName: Column;
  /**
   * Picks the control, but only after `component` and the type `toggle` have been looked at, which
   * both win over it. `picker` stands for the choice of a place and `baseOtherSelect` for a tree,
   * while fields with a `component` open the other pickers.
   */
  textType?: 'input' | 'textarea' | 'select' | 'date' | 'picker' | 'component' | 'baseOtherSelect';
  /**
   * Refines a field of one line: `number` empties amounts below 0, `tel` makes it a phone field,
   * and without a type it is plain text. `toggle` makes a switch and needs no `textType`.
   */
  type?: 'number' | 'tel' | 'toggle';
  /** Shown in the empty field while the contract is edited. */
  placeholder: string;
  /** The placeholder in another kind of panel. */
  displayPlaceholder?: string;
  /**
   * Only marks the field as required in the form; nothing is checked here.
   */
  require?: boolean;
  /**
   * While the contract's status doesn't lock it, this closes a field that has no `component`. 分销商
   * is disabled and can still open its picker.
   */
  isDisabled?: boolean;
  iconUrl?: string;
  /**
   * The last resort for a select: a list that the base data has for the field is used instead of
   * these. Without base data they are the only options.
   */
  options?: readonly ContractOption[];
  /** Which picker the field opens. */
  component?: ContractPicker;
  /** The columns of a place. */
  formValuesName?: readonly Column[];
  /** Whether the deposit is entered for the contract or for each vehicle. */
  text?: '合同' | '车辆';
  className?: string;
}

/**
 * Whichever of these a field names, the form treats it as a picker. The names are checked where
 * `entries` uses them, so a new picker has to be added here first.
 */
export type ContractPicker =
  | 'customer'
  | 'visitorComponent'
  | 'seller'
  | 'VehicleSelectorComponent'
  | 'introducerComponent'
  | 'RelatedObjectSelectorComponent'
  | 'selectLines'
  | 'ReclassifyComponent';

/** The columns that fields can show: those of the contract, of its vehicle groups and of their loans. */
export type FieldColumn = keyof ContractInfo | keyof VehicleGroup | keyof LoanRow;

/**
 * What a builder may be told beyond label and column. `icon` is the bare name of an image and
 * replaces `iconUrl`, which `entry` derives from it. `formValuesName` is left out because only
 * `region` sets it, with columns that are checked by type.
 */
type Details = Partial<Omit<FieldDef, 'label' | 'fieldName' | 'iconUrl' | 'formValuesName'>> & {
  icon?: string;
};
/**
 * The name is optional at this stage: where it is missing, `ContractFieldDefs` fills in the key of
 * the entry.
 */
type Entry<Column extends FieldColumn> = Omit<FieldDef<Column>, 'name'> & { name?: string };

/**
 * Called by the builders, with their own placeholder and preset control. `Column` is inferred from
 * the argument, so that `'vehicle_price'` stays this very text in the type instead of widening to
 * any column.
 */
function entry<Column extends FieldColumn>(
  label: string,
  fieldName: Column,
  placeholder: string,
  { icon, ...details }: Details,
): Entry<Column> {
  // `calendar` becomes `assets/imgs/contract/calendar.png`. Without an icon this stays undefined,
  // and the spread below then adds no `iconUrl` at all.
  const iconUrl = icon && `assets/imgs/contract/${icon}.png`;
  // The details come last, so a placeholder among them replaces the builder's, even an empty one:
  // 车辆首付 shows none, although number fields normally have 点击录入.
  return { label, fieldName, placeholder, ...(iconUrl && { iconUrl }), ...details };
}

/**
 * Works in two steps: the first call fixes the kind of control, and the function it returns is
 * generic anew for each field. In a single step, `text` or `number` couldn't keep a different
 * column for each call. The details follow the kind and could override it.
 */
const typed =
  (kind: Pick<FieldDef, 'textType' | 'type'>) =>
  <Column extends FieldColumn>(label: string, fieldName: Column, details: Details = {}) =>
    entry(label, fieldName, '点击录入', { ...kind, ...details });
/**
 * The counterpart of `typed` for fields in which something is picked from a list, a calendar or a
 * tree; only the default placeholder and the missing `type` differ.
 */
const chosen =
  (textType: FieldDef['textType']) =>
  <Column extends FieldColumn>(label: string, fieldName: Column, details: Details = {}) =>
    entry(label, fieldName, '点击选择', { textType, ...details });

/**
 * Blanks are removed from what is entered in such a field. Ratios and coefficients are partly
 * defined with it too, and these are then shown as stored, not formatted as numbers.
 */
const text = typed({ textType: 'input' });
const number = typed({ textType: 'input', type: 'number' });
const phone = typed({ textType: 'input', type: 'tel' });
/**
 * Keeps the blanks that a text field of one line would lose, and takes the full width where the
 * record is only read.
 */
const area = typed({ textType: 'textarea' });
/**
 * A field made with this needs a source for its options: its own `options`, a list in `codes`
 * under its column, or a rule under its name in `form-rows.ts`. Without one it offers nothing to
 * choose.
 */
const select = chosen('select');
const date = chosen('date');
/**
 * The form gives each field of this kind the tree of professions, so it doesn't suit another tree
 * as it is.
 */
const tree = chosen('baseOtherSelect');

function toggle<Column extends FieldColumn>(label: string, fieldName: Column, details: Details) {
  // There is nothing to type in a switch, hence the empty placeholder.
  return entry(label, fieldName, '', { type: 'toggle', ...details });
}

/**
 * `Column` covers the field's own column and those in `formValuesName` together. A record
 * therefore has to have all of them: for 省市区 these are province, city and area, which are read as
 * one text joined by blanks.
 */
function region<Column extends FieldColumn>(
  label: string,
  fieldName: Column,
  formValuesName: Column[],
  details: Details = {},
): Entry<Column> {
  return { ...entry(label, fieldName, '点击选择', { textType: 'picker', ...details }), formValuesName };
}

function picker<Column extends FieldColumn>(
  label: string,
  fieldName: Column,
  component: ContractPicker,
  details: Details = {},
) {
  // `component` decides that a picker opens and which one; the `textType` agrees with it, but the
  // form looks at `component` first.
  return entry(label, fieldName, '点击选择', { textType: 'component', component, ...details });
}

/**
 * The key is what other code asks for, while the name is what `form-rows.ts` goes by when it looks
 * for options or hides a field. Without a `name` of its own, an entry takes its key: renaming
 * `deliveryLocus` would cut it off from its list of places. Several entries may share a column and
 * a name, as `vehiclePrice` and `arVehiclePrice` do, to appear differently in different records.
 * There is no type annotation here on purpose of the types below: a general one would widen the
 * columns that are inferred for each entry.
 */
const entries = {
  customerKind: select('客户类别', 'customer_kind', { require: true, options: CustomerKinds }),
  objectProperty: select('客户地位', 'object_property', { require: true }),
  distance: select('运输距离', 'distance'),
  vehicleVnoNews: text('上牌型号', 'vehicle_vno_new', { name: 'vehicleVnoNew' }),
  vehicleCostRef: number('单车成本', 'vehicle_cost_ref', { require: true }),
  vehicleName: text('车辆名称', 'vehicle_name', { placeholder: '点击选择' }),
  customerSource: select('客户来源', 'customer_source', { require: true }),
  planDeliverTime: date('计划交付', 'plan_finish_time', { require: true, icon: 'calendar' }),
  introducerName: picker('介绍人', 'introducer', 'introducerComponent', { name: 'introducer' }),
  cardType: select('上牌类别', 'card_type', { options: CardTypes }),
  vehicleWeight: text('总质量（kg）', 'vehicle_weight'),
  curbWeight: text('整备质量（kg）', 'curb_weight'),
  registrationTonnage: text('额定质量（kg）', 'registration_tonnage'),
  vehicleSize: text('整车尺寸 ', 'vehicle_size'),
  containerSize: text('货箱外尺寸', 'container_size'),
  peopleNumber: number('准乘人数', 'people_number'),
  registrationAddress: text('上牌地点', 'registration_address'),
  useProperty: select('使用性质', 'use_property'),
  oilNotice: select('燃油公告', 'oil_notice'),
  epNotice: select('环保公告', 'ep_notice'),
  transportRoutes: text('运输路线', 'transport_routes', { placeholder: '点击填写' }),
  tractiveTonnage: text('准牵引质量', 'tractive_tonnage'),
  containerInsideSize: text('车厢内尺寸', 'container_inside_size'),
  conciseConfigure: area('简明配置', 'concise_configure', {
    icon: 'file',
    placeholder: '点击录入简明配置',
  }),
  conversionConfigure: area('加装项目', 'conversion_configure', {
    icon: 'file',
    placeholder: '点击录入加装项目',
  }),
  superstructureConfigure: area('上装配置', 'superstructure_configure', {
    icon: 'file',
    placeholder: '点击录入上装配置',
  }),
  contractNo: text('系统编号', 'contract_no', { isDisabled: true, icon: 'file', placeholder: '自动生成' }),
  appointedTime: date('约定回款', 'appointed_time', {
    require: true,
    icon: 'calendar',
    placeholder: '点击录入',
  }),
  documentNo: text('预算单号', 'document_no', { isDisabled: true, icon: 'file', placeholder: '自动生成' }),
  isContainInsuranceCost: toggle('是否含保费', 'is_contain_insurance_cost', { icon: 'insurance' }),
  loanObjectName: picker('贷款人', 'loan_object_name', 'customer', { require: true, icon: 'person' }),
  visitorName: picker('线索客户', 'visitor_name', 'visitorComponent', { require: true, icon: 'person' }),
  customerProvince: region(
    '省市区',
    'customer_province',
    ['customer_province', 'customer_city', 'customer_area'],
    { require: true, icon: 'position', placeholder: '' },
  ),
  contractDeposit: number('预付订金', 'deposit', { name: 'deposit', icon: 'rmb-2', text: '合同' }),
  chargeFirstPay: number('费用首付', 'charge_first_pay', {
    isDisabled: true,
    icon: 'rmb-2',
    placeholder: '',
  }),
  contractCode: text('合同单号', 'contract_code', { icon: 'order', className: 'uppercase' }),
  affiliatedCompanyName: picker('挂靠公司', 'affiliated_company_name', 'customer', {
    require: true,
    icon: 'person',
    displayPlaceholder: '点击录入',
  }),
  belongToSupplierName: picker('挂靠公司', 'belong_to_supplier_name', 'customer', {
    require: true,
    icon: 'person',
    displayPlaceholder: '点击录入',
  }),
  payMode: select('付款方式', 'pay_mode', { require: true, icon: 'card' }),
  signTime: date('签订日期', 'sign_time', { require: true, icon: 'calendar' }),
  planFinishTime: date('计划交付', 'plan_finish_time', { require: true, icon: 'appstore' }),
  deliveryLocus: select('销售网点', 'delivery_locus', { require: true, icon: 'location' }),
  seller: picker('销售员', 'seller', 'seller', { require: true, icon: 'person-2' }),
  vehicleComment: area('备注', 'vehicle_comment', {
    icon: 'file',
    placeholder: '点击录入备注',
    className: 'contractComment',
    displayPlaceholder: '无',
  }),
  contractComment: area('合同说明', 'contract_comment', {
    icon: 'file',
    placeholder: '请填合同说明',
    className: 'contractComment',
    displayPlaceholder: '请填合同说明',
  }),
  customerName: picker('签约客户', 'customer_name', 'customer', {
    require: true,
    icon: 'person',
    displayPlaceholder: '暂无',
  }),
  customerNameProfit: picker('佣金客户', 'customer_name_profit', 'customer', {
    icon: 'person',
    displayPlaceholder: '选填',
  }),
  linkman: text('联系人', 'linkman', { require: true, icon: 'profile-2', displayPlaceholder: '暂无' }),
  customerPhone: phone('联系电话', 'customer_mobile', {
    name: 'customerMobile',
    require: true,
    icon: 'phone',
    displayPlaceholder: '暂无',
  }),
  customerCertificateType: select('证件类型', 'customer_certificate_type', { require: true, icon: 'id' }),
  customerCertificateNo: text('证件号码', 'customer_certificate_no', { require: true, icon: 'id_2' }),
  saleMode: select('销售模式', 'sale_mode', { require: true, icon: 'pattern' }),
  commissionMerchantName: picker('分销商', 'commission_merchant_name', 'RelatedObjectSelectorComponent', {
    isDisabled: true,
    icon: 'distributor',
    displayPlaceholder: '暂无',
  }),
  vehicleVno: picker('车型', 'vehicle_vno', 'VehicleSelectorComponent', { require: true, icon: 'vehicle' }),
  vehicleStrain: text('品系', 'vehicle_strain', {
    require: true,
    isDisabled: true,
    icon: 'sop_car',
    placeholder: '',
  }),
  vehicleColor: picker('颜色', 'vehicle_color', 'ReclassifyComponent', { require: true, icon: 'photo' }),
  vehicleQuantity: number('数量', 'vehicle_quantity', { require: true, icon: 'add' }),
  vehiclePrice: number('单车售价', 'vehicle_price', { require: true, icon: 'money' }),
  arVehiclePrice: number('单价', 'vehicle_price', {
    name: 'vehiclePrice',
    require: true,
    isDisabled: true,
    icon: 'money',
  }),
  vehicleProfit: number('佣金', 'vehicle_profit', { icon: 'icon', displayPlaceholder: '暂无' }),
  discountAmount: number('优惠', 'discount_amount', { icon: 'rmb-3', displayPlaceholder: '暂无' }),
  deposit: number('预付订金', 'deposit', { icon: 'rmb', text: '车辆', displayPlaceholder: '暂无' }),
  loanType: select('贷款方式', 'loan_type', { require: true, icon: 'loan-marshalling', options: LoanTypes }),
  vehiclePriceTotal: number('车款合计', 'vehicle_price_total', { isDisabled: true, icon: 'money' }),
  vehicleFirstPay: number('车辆首付', 'vehicle_first_pay', {
    isDisabled: true,
    icon: 'money',
    placeholder: '',
  }),
  firstPayTot: number('首付金额', 'first_pay_tot', { isDisabled: true, icon: 'money', placeholder: '' }),
  loanAmountAll: number('单台贷款', 'loan_amount_all', { isDisabled: true, icon: 'money', placeholder: '' }),
  arVehiclePriceTotal: number('车款合计', 'vehicle_price_total', {
    name: 'vehiclePriceTotal',
    require: true,
    isDisabled: true,
    icon: 'money',
    placeholder: '',
  }),
  chargeLoanAmount: number('费用贷款', 'charge_loan_amount', {
    isDisabled: true,
    icon: 'coin',
    placeholder: '',
  }),
  agentAmount: number('代理贷款', 'agent_amount', { icon: 'coin' }),
  rateType: select('计息方式', 'rate_type', { icon: 'coin', placeholder: '', options: RateTypes }),
  paymentRatio: text('首付比例（%）', 'payment_ratio', { require: true, icon: 'charts' }),
  arInterestRate: number('利率(%)', 'interest_rate', { name: 'interestRate', require: true, icon: 'calc' }),
  interestRate: number('年利率（%）', 'interest_rate', { icon: 'calc' }),
  arReimbursementCoefficient: text('万元月供系数', 'reimbursement_coefficient', {
    name: 'reimbursementCoefficient',
    isDisabled: true,
    icon: 'trend',
    placeholder: '',
  }),
  loan_amount: number('贷款金额', 'loan_amount', { require: true, icon: 'rmb-hand' }),
  arFirstPayTot: number('首付款（元）', 'first_pay_tot', {
    name: 'firstPayTot',
    require: true,
    isDisabled: true,
    icon: 'rmb-2',
    placeholder: '',
  }),
  monthPay: number('月供', 'month_pay', { require: true, isDisabled: true, icon: 'rmb', placeholder: '' }),
  arMonthPay: number('月供（元）', 'month_pay', {
    name: 'monthPay',
    require: true,
    isDisabled: true,
    icon: 'rmb',
    placeholder: '',
  }),
  periodNumber: number('期数', 'period_number', { require: true, icon: 'date' }),
  buyType: select('购车方式', 'buy_type', { require: true, icon: 'sop_car' }),
  vehicleOwnerName: picker('车主', 'vehicle_owner_name', 'customer', {
    require: true,
    icon: 'profile-2',
    placeholder: '点击录入',
    displayPlaceholder: '暂无',
  }),
  arLoanAmountTot: number('贷款标的金额（元）', 'loan_amount_tot', {
    name: 'loanAmountTot',
    require: true,
    icon: 'coin',
  }),
  loanAmount: number('车辆贷款', 'loan_amount', { require: true, icon: 'rmb-hand' }),
  customerAddress: text('详细地址', 'customer_address', { require: true, icon: 'address' }),
  customerProfession: tree('行业', 'customer_profession', {
    require: true,
    icon: 'industry',
    placeholder: '点击录入',
  }),
  subjectMatter: select('标的物', 'subject_matter', { require: true, icon: 'id_2', placeholder: '点击录入' }),
  vehicleVnoNew: text('公告型号', 'vehicle_vno_new'),
  cardNo: text('上牌型号', 'card_no'),
  startPoint: region('起点', 'start_point', ['start_point']),
  waysPoint: picker('途径', 'ways_point', 'selectLines'),
  endPoint: region('终点', 'end_point', ['end_point']),
  budgetNo: text('预算单号', 'contract_no', {
    name: 'contractNo',
    isDisabled: true,
    icon: 'file',
    placeholder: '自动生成',
  }),
  contractMoney: number('合同金额', 'contract_money', { isDisabled: true, icon: 'rmb-2', placeholder: '' }),
  remark: area('合同说明', 'remark', {
    icon: 'file',
    placeholder: '合同说明',
  }),
  arCustomerName: picker('贷款人', 'customer_name', 'customer', {
    name: 'customerName',
    require: true,
    icon: 'person',
    displayPlaceholder: '暂无',
  }),
  budgetCustomerName: text('客户', 'customer_name', {
    name: 'customerName',
    require: true,
    isDisabled: true,
    icon: 'person',
    placeholder: '自动填入合同客户',
  }),
  loanModeMeaning: select('贷款模式', 'loan_mode_meaning', {
    require: true,
    icon: 'loan-marshalling',
    options: LoanTypes,
  }),
  loanMode: select('贷款模式', 'loan_mode', { require: true, icon: 'loan-marshalling', options: LoanTypes }),
  loanAmountTot: number('贷款标的金额', 'loan_amount_tot', { icon: 'coin' }),
  downPayment: text('首付比例', 'down_payment', {
    require: true,
    isDisabled: true,
    icon: 'charts',
    placeholder: '',
  }),
  reimbursementCoefficient: text('万元还款系数', 'reimbursement_coefficient', {
    require: true,
    isDisabled: true,
    icon: 'trend',
    placeholder: '',
  }),
  apLoanAmount: number('贷款金额', 'ap_loan_amount', { require: true, icon: 'rmb-hand' }),
  planFinishTimes: date('交车周期', 'plan_finish_times', {
    require: true,
    icon: 'date',
    placeholder: '点击录入',
  }),
  customerArea: text('区域', 'customer_area', { require: true, icon: 'rmb-hand' }),
};

/**
 * Follows from the entries, so a new field needs no second list of keys.
 */
export type ContractFieldKey = keyof typeof entries;

/**
 * The key comes first and the entry's own name, if it has one, replaces it: `arVehiclePrice` is
 * named `vehiclePrice`, and `vehicleCostRef` keeps its key. `Object.fromEntries` forgets which key
 * has which column, so the cast restores this; without it, a field couldn't be checked against its
 * record.
 */
export const ContractFieldDefs = Object.fromEntries(
  Object.entries(entries).map(([name, field]) => [name, { name, ...field }]),
) as { [Key in ContractFieldKey]: FieldDef<(typeof entries)[Key]['fieldName']> };
