/*
 * Lists the contract columns that are accepted from phones, sorted by the kind of value they hold:
 * text, number, quantity, flag or time. The header has one list, and the contract's other tables
 * have theirs under the table's name. That map is partial, so whoever looks up a table must expect
 * undefined, as for vehicle_sale_contract_present_groups. Columns such as status, contract_no and
 * arrived_money are absent from the header on purpose of this rule: a name added to a list becomes
 * open to phones.
 */
import { contractInitData } from '../seed/contract-lists';
import type { ContractPart } from './contract-document';
import type { SentColumns } from './documents';

/**
 * Takes the bare codes out of a list of options: [{ code: 1 }, { code: 2 }] gives [1, 2]. The
 * header's sale and pay modes are limited by this to the codes in contractInitData, so a new
 * option there is accepted here without another change.
 */
const codesOf = (codes: readonly { code: number | string }[]) => codes.map(({ code }) => code);

/** The columns of a contract that phones may change. All others are kept by the server or by other programs. */
export const headerColumns: SentColumns = {
  columns: {
    text: [
      'contract_code',
      'station_id',
      'department_id',
      'department_no',
      'department_name',
      'seller_id',
      'delivery_locus',
      'commission_merchant_id',
      'commission_merchant_no',
      'commission_merchant_name',
      'visitor_id',
      'visitor_no',
      'visitor_name',
      'customer_id',
      'customer_no',
      'customer_name',
      'linkman',
      'customer_mobile',
      'customer_phone',
      'customer_certificate_type',
      'customer_certificate_no',
      'customer_profession',
      'customer_source',
      'customer_kind',
      'object_property',
      'customer_province',
      'customer_city',
      'customer_area',
      'customer_address',
      'introducer_id',
      'introducer',
      'concise_configure',
      'conversion_configure',
      'superstructure_configure',
      'contract_comment',
      'quotation_id',
      'file_urls',
    ],
    number: ['sale_mode', 'pay_mode', 'buy_type'],
    quantity: [
      'deposit',
      'contract_money',
      'vehicle_amt',
      'present_amt',
      'insurance_amt',
      'conversion_amt',
      'expense_amt',
      'commission_amt',
    ],
    time: ['sign_time', 'plan_finish_time', 'appointed_time'],
  },
  codes: {
    sale_mode: codesOf(contractInitData.sale_mode),
    pay_mode: codesOf(contractInitData.pay_mode),
    buy_type: [5, 10, 20, 30],
  },
};

/** Columns that vehicles to deliver share with their group. */
const vehicleTexts = [
  'vehicle_vno',
  'vehicle_color',
  'container_size',
  'vehicle_size',
  'vehicle_weight',
  'curb_weight',
  'registration_tonnage',
  'registration_address',
  'card_type',
  'use_property',
  'people_number',
  'oil_notice',
  'ep_notice',
  'tractive_tonnage',
  'container_inside_size',
  'vehicle_comment',
  'customer_id_profit',
  'customer_no_profit',
  'customer_name_profit',
];
/**
 * Amounts that a group and a single vehicle have in common. The group adds further quantities to
 * them, while the vehicle has no others, so a name added here is opened in both tables at once.
 * The same holds for the shared texts above. The column group_id isn't among them, because it
 * differs between the two: a vehicle names its group by it, but in the group's own table it is the
 * id of the row, which phones may not change.
 */
const vehicleAmounts = ['deposit', 'discount_amount', 'vehicle_profit', 'largess_amount'];

/** The columns that phones may change in a contract's other tables. They never send accessories or invoices. */
export const partColumns: Partial<Record<ContractPart, SentColumns>> = {
  vehicle_sale_contract_detail_groups: {
    columns: {
      text: [
        ...vehicleTexts,
        'group_no',
        'short_name_vno',
        'vehicle_name',
        'vehicle_strain',
        'vehicle_owner_id',
        'vehicle_owner_name',
        'belong_to_supplier_id',
        'belong_to_supplier_no',
        'belong_to_supplier_name',
        'vehicle_vno_new',
        'distance',
        'subject_matter',
        'transport_routes',
        'start_point',
        'ways_point',
        'end_point',
        'visitor_no',
      ],
      number: ['vno_id'],
      quantity: [
        ...vehicleAmounts,
        'vehicle_quantity',
        'vehicle_price',
        'vehicle_price_total',
        'vehicle_cost',
        'vehicle_cost_ref',
        'insurance_income',
        'present_income',
        'conversion_income',
        'charge_income',
      ],
      flag: ['is_contain_insurance_cost'],
    },
  },
  vehicle_sale_contract_detail: {
    columns: {
      text: [
        ...vehicleTexts,
        'group_id',
        'vehicle_vin',
        'order_no',
        'deliver_address',
        'delay_deliver_reason',
        'vehicle_sales_code',
      ],
      quantity: vehicleAmounts,
      time: ['plan_deliver_time', 'real_deliver_time'],
    },
  },
  vehicle_sale_contract_item_groups: {
    columns: {
      text: ['group_id', 'item_name', 'charge_name', 'comment', 'remark'],
      number: ['item_id', 'charge_id'],
      quantity: ['income', 'item_cost'],
    },
  },
  vehicle_sale_contract_insurance_groups: {
    columns: {
      text: ['group_id', 'category_name', 'charge_name', 'object_name', 'supplier_id', 'remark'],
      number: ['item_id', 'charge_id'],
      quantity: ['category_income', 'category_cost', 'insurance_pf', 'income'],
      flag: ['is_free'],
      time: ['insurance_begin_date'],
    },
  },
  vehicle_sale_contract_charge_groups: {
    columns: {
      text: ['group_id', 'charge_name', 'remark'],
      number: ['charge_id'],
      quantity: ['income', 'charge_pf'],
      flag: ['paid_by_bill'],
    },
  },
};
