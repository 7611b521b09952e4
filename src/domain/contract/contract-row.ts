import { dayOf } from '../time/days';

/** What the server is to do with a record. Records that come from the server have no such code. */
export type OpCode = 'CREATE' | 'UPDATE' | 'DELETE';

/** What a column holds. Servers write numbers also as texts; times and flags have types of their own. */
export type Cell = string | number | null;

/** A flag as servers write it. `isGiven` reads it. */
type Flag = boolean | Cell;

/**
 * What the rows of all tables have in common. The types below name the columns that the application reads or writes, and
 * a further one is added there first. Rows hold more columns than these, which are sent back as they came.
 */
export interface ContractRow {
  opCode?: OpCode;
  group_id?: string;
}

/** The contract itself: who buys and sells, the terms and the totals. */
export interface ContractInfo extends ContractRow {
  appointed_time?: string | null;
  buy_type?: Cell;
  certificate_type?: Cell;
  commission_amt?: Cell;
  commission_merchant_id?: Cell;
  commission_merchant_name?: Cell;
  commission_merchant_no?: Cell;
  concise_configure?: Cell;
  contract_code?: Cell;
  contract_comment?: Cell;
  contract_money?: Cell;
  contract_no?: Cell;
  contract_status?: Cell;
  conversion_amt?: Cell;
  conversion_configure?: Cell;
  customer_address?: Cell;
  customer_area?: Cell;
  customer_certificate_no?: Cell;
  customer_certificate_type?: Cell;
  customer_city?: Cell;
  customer_id?: Cell;
  customer_kind?: Cell;
  customer_mobile?: Cell;
  customer_name?: Cell;
  customer_no?: Cell;
  customer_phone?: Cell;
  customer_profession?: string | null;
  customer_province?: Cell;
  customer_source?: Cell;
  customerTag?: Cell;
  delivery_locus?: Cell;
  department_id?: Cell;
  department_name?: Cell;
  department_no?: Cell;
  deposit?: Cell;
  document_no?: Cell;
  expense_amt?: Cell;
  file_urls?: string | null;
  insurance_amt?: Cell;
  introducer?: Cell;
  introducer_id?: Cell;
  introducer_no?: Cell;
  linkman?: Cell;
  modify_time?: string | null;
  object_property?: string | null;
  pay_mode?: Cell;
  pics?: string | null;
  plan_finish_time?: string | null;
  plan_finish_times?: Cell;
  present_amt?: Cell;
  quotation_id?: Cell;
  receive_money?: Cell;
  sale_mode?: Cell;
  seller?: Cell;
  seller_id?: Cell;
  short_name?: Cell;
  sign_time?: string | null;
  station_id?: Cell;
  status?: Cell;
  status_meaning?: Cell;
  superstructure_configure?: Cell;
  vehicle_amt?: Cell;
  visitor_id?: Cell;
  visitor_name?: Cell;
  visitor_no?: Cell;
}

/** Vehicles of one model that are sold on the same terms. Amounts are those of one vehicle. */
export interface VehicleGroup extends ContractRow {
  belong_to_supplier_id?: Cell;
  belong_to_supplier_name?: Cell;
  belong_to_supplier_no?: Cell;
  can_use_qty?: Cell;
  card_no?: Cell;
  card_type?: Cell;
  charge_income?: Cell;
  container_inside_size?: Cell;
  container_size?: Cell;
  contract_no?: Cell;
  conversion_income?: Cell;
  curb_weight?: Cell;
  customer_id_profit?: Cell;
  customer_name_profit?: Cell;
  customer_no_profit?: Cell;
  deposit?: Cell;
  discount_amount?: Cell;
  distance?: Cell;
  end_point?: Cell;
  ep_notice?: Cell;
  group_no?: Cell;
  insurance_income?: Cell;
  is_contain_insurance_cost?: Flag;
  largess_amount?: Cell;
  oil_notice?: Cell;
  people_number?: Cell;
  present_income?: Cell;
  price_sale_base?: Cell;
  product_model?: Cell;
  registration_address?: Cell;
  registration_tonnage?: Cell;
  self_id?: Cell;
  short_name_vno?: Cell;
  start_point?: Cell;
  subject_matter?: Cell;
  tractive_tonnage?: Cell;
  transport_routes?: Cell;
  use_property?: Cell;
  vehicle_color?: Cell;
  vehicle_comment?: string | null;
  vehicle_cost?: Cell;
  vehicle_cost_ref?: Cell;
  vehicle_name?: Cell;
  vehicle_owner_id?: Cell;
  vehicle_owner_name?: Cell;
  vehicle_price?: Cell;
  vehicle_price_total?: Cell;
  vehicle_profit?: Cell;
  vehicle_quantity?: Cell;
  vehicle_size?: Cell;
  vehicle_strain?: Cell;
  vehicle_vno?: Cell;
  vehicle_vno_new?: Cell;
  vehicle_weight?: Cell;
  vno_id?: Cell;
  ways_point?: string | null;
}

/** One vehicle to deliver. */
export interface DeliveryRow extends ContractRow {
  approve_status?: Cell;
  contract_detail_id?: Cell;
  contract_no?: Cell;
  customer_id_profit?: Cell;
  customer_name_profit?: Cell;
  customer_no_profit?: Cell;
  delay_deliver_reason?: Cell;
  deliver_address?: Cell;
  in_stock_time?: string | null;
  is_contain_insurance_cost?: Flag;
  isModify?: boolean | null;
  move_stock_charge?: Cell;
  order_no?: Cell;
  plan_deliver_time?: string | null;
  purchase_contract_no?: Cell;
  real_deliver_time?: string | null;
  vehicle_carriage?: Cell;
  vehicle_color?: Cell;
  vehicle_comment?: string | null;
  vehicle_cost?: Cell;
  vehicle_eligible_no?: Cell;
  vehicle_engine_no?: Cell;
  vehicle_engine_type?: Cell;
  vehicle_id?: Cell;
  vehicle_out_factory_time?: string | null;
  vehicle_profit?: Cell;
  vehicle_sales_code?: Cell;
  vehicle_vin?: Cell;
  vehicle_vno?: Cell;
  warehouse_id?: Cell;
  warehouse_name?: Cell;
}

/** A conversion of the vehicles (车辆改装). */
export interface ItemRow extends ContractRow {
  charge_id?: Cell;
  charge_name?: Cell;
  comment?: Cell;
  contract_no?: Cell;
  income?: Cell;
  item_cost?: Cell;
  item_group_id?: Cell;
  item_id?: Cell;
  item_name?: Cell;
  remark?: Cell;
}

/** An insurance (保险). */
export interface InsuranceRow extends ContractRow {
  category_cost?: Cell;
  category_income?: Cell;
  category_name?: Cell;
  charge_id?: Cell;
  charge_name?: Cell;
  comment?: Cell;
  contract_no?: Cell;
  income?: Cell;
  insurance_begin_date?: string | null;
  insurance_group_id?: Cell;
  insurance_pf?: Cell;
  is_free?: Flag;
  item_id?: Cell;
  object_name?: Cell;
  rebate_ratio?: Cell;
  remark?: Cell;
  supplier_id?: Cell;
}

/** Another charge (其他费用). */
export interface ChargeRow extends ContractRow {
  charge_group_id?: Cell;
  charge_id?: Cell;
  charge_name?: Cell;
  charge_pf?: Cell;
  contract_no?: Cell;
  default_cost?: Cell;
  income?: Cell;
  is_reimbursed?: Flag;
  paid_by_bill?: Flag;
  remark?: Cell;
}

/** An accessory that is fitted to the vehicles (精品). */
export interface PresentRow extends ContractRow {
  income?: Cell;
  part_name?: Cell;
  plan_quantity?: Cell;
  pos_price?: Cell;
  remark?: Cell;
}

/** An invoice (发票). */
export interface InvoiceRow extends ContractRow {
  invoice_amount?: Cell;
  invoice_type?: Cell;
  object_name?: Cell;
  remark?: Cell;
}

/** The loan for the vehicles of one group. */
export interface LoanRow extends ContractRow {
  affiliated_company_id?: Cell;
  affiliated_company_name?: Cell;
  affiliated_company_no?: Cell;
  agent_amount?: Cell;
  ap_loan_amount?: Cell;
  charge_first_pay?: Cell;
  charge_loan_amount?: Cell;
  customer_id?: Cell;
  document_no?: Cell;
  down_payment?: Cell;
  first_pay_tot?: Cell;
  interest?: Cell;
  interest_rate?: Cell;
  loan_amount?: Cell;
  loan_amount_all?: Cell;
  loan_amount_tot?: Cell;
  loan_mode?: Cell;
  loan_mode_meaning?: Cell;
  loan_object_id?: Cell;
  loan_object_name?: Cell;
  loan_object_no?: Cell;
  loan_type?: Cell;
  month_pay?: Cell;
  payment_ratio?: Cell;
  period_number?: Cell;
  rate_type?: Cell;
  rate_type_meaning?: Cell;
  reimbursement_coefficient?: Cell;
  remark?: Cell;
  sale_contract_no?: Cell;
  sale_loan_budget_id?: Cell;
  self_id?: Cell;
  status?: Cell;
  vehicle_first_pay?: Cell;
  vehicle_price?: Cell;
  vehicle_price_total?: Cell;
  vno_id?: Cell;
}

/** A charge that comes with a loan, such as a fee or a deposit. */
export interface LoanChargeRow extends ContractRow {
  abort_person_id?: Cell;
  abort_reason?: Cell;
  charge_group_id?: Cell;
  charge_id?: Cell;
  charge_name?: Cell;
  contract_no?: Cell;
  cost?: Cell;
  customer_no?: Cell;
  document_no?: Cell;
  expenditure?: Cell;
  income?: Cell;
  is_reimbursed?: Flag;
  isDisabled?: boolean | null;
  loan_amount?: Cell;
  money_type?: Cell;
  money_type_meaning?: Cell;
  object_id?: Cell;
  object_name?: Cell;
  object_no?: Cell;
  payment_date?: string | null;
  remark?: Cell;
  self_id?: Cell;
  status?: Cell;
}

/** The document of a loan budget, whose loans are `LoanRow`s. */
export interface LoanHeader extends ContractRow {
  customer_id?: Cell;
  document_no?: Cell;
  loan_mode?: Cell;
  loan_object_id?: Cell;
  loan_type?: Cell;
  modify_time?: string | null;
  remark?: Cell;
  sale_contract_no?: Cell;
  status?: Cell;
}

/** Something that can be charged for. */
export interface CatalogueEntry extends ContractRow {
  charge_id?: Cell;
  charge_name?: Cell;
  default_cost?: Cell;
  default_money?: Cell;
  expenditure?: Cell;
  income?: Cell;
  loan_amount?: Cell;
  money_type?: Cell;
  money_type_meaning?: Cell;
  payment_date?: string | null;
}

/** What a vehicle group earns, as calculated by the server. */
export interface GroupOverview extends ContractRow {
  vehicle_vno?: Cell;
  vehicle_quantity?: Cell;
  deposit?: Cell;
  can_use_qty?: Cell;
  vinLength?: Cell;
  remark?: Cell;
  裸车限价?: Cell;
  裸车参考成本?: Cell;
  合同收入?: Cell;
  合同成本?: Cell;
  合同利润?: Cell;
  消贷收益?: Cell;
}

/** One line of what a vehicle group earns. */
export interface EarningsLine extends ContractRow {
  cost?: Cell;
  income?: Cell;
  item_name?: Cell;
  item_type?: Cell;
  profit?: Cell;
}

/** The row type of each kind of costs. */
export interface ChargeRows {
  item: ItemRow;
  insurance: InsuranceRow;
  charge: ChargeRow;
  present: PresentRow;
  invoices: InvoiceRow;
  budgetChargeList: LoanChargeRow;
}

/** A row of costs where only the running application knows their kind. */
export interface AnyCharge extends ItemRow, InsuranceRow, ChargeRow, PresentRow, InvoiceRow, LoanChargeRow {}

/** A contract as it is sent and received: flat tables, whose rows name their vehicle group in `group_id`. */
export interface SaleContractDocument {
  vehicle_sale_contracts: ContractInfo[];
  vehicle_sale_contract_detail_groups: VehicleGroup[];
  vehicle_sale_contract_detail: DeliveryRow[];
  vehicle_sale_contract_item_groups: ItemRow[];
  vehicle_sale_contract_insurance_groups: InsuranceRow[];
  vehicle_sale_contract_charge_groups: ChargeRow[];
  vehicle_sale_contract_present_groups: PresentRow[];
  vehicle_invoices_groups: InvoiceRow[];
  vehicle_sale_loan_budget: LoanRow[];
  vehicle_sale_loan_budget_charge?: LoanChargeRow[];
}

/** "add": a new contract, "alter": a stored one being changed, "check": one that is only looked at. */
export type ContractMode = 'add' | 'alter' | 'check';

/** Removed rows stay in their list until a save has deleted them on the server. */
export function isLive(row: ContractRow): boolean {
  return row.opCode !== 'DELETE';
}

/** The row as a save deletes it. */
export function removed<Row extends ContractRow>(row: Row): Row {
  return { ...row, opCode: 'DELETE' };
}

/** A column's name as the record writes it: "customer_name" or "customerName". */
export function columnName<Column extends string>(name: Column, isUnderline: boolean): Column {
  return isUnderline ? name : (name.replace(/_(.)/g, (_, letter: string) => letter.toUpperCase()) as Column);
}

/** Ids are compared as texts, since servers send them both as numbers and as texts. */
export function ofGroup<Row extends ContractRow>(
  rows: readonly Row[] | undefined,
  group: VehicleGroup,
): Row[] {
  return (rows ?? []).filter(({ group_id }) => String(group_id) === String(group.group_id));
}

/** Servers want a time behind each date. */
export function withTime(value: string | null | undefined): string | null | undefined {
  const day = dayOf(value);
  return day ? `${day} 00:00:00.000` : value;
}
