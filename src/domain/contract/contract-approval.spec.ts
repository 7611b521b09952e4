/*
 * Checks the key figures that approvers see and the text that contract fields show. One fixed
 * reply passes through buildForApproval into contractFigures and groupFigures, and each list of
 * figures is flattened to one string, so that a changed order, title or unit fails too. Variants
 * of the reply cover a late delivery and a contract without groups.
 */
import dayjs from 'dayjs/esm';
import { buildForApproval, contractFigures, groupFigures, type KeyFigure } from './contract-approval';
import type { ContractReply } from './contract-by-group';
import type { ContractInfo } from './contract-row';
import { ContractFieldDefs, type FieldDef } from './field-definitions';
import { readFields, type ContractBaseData } from './form-rows';

/**
 * Amounts come as numbers, strings and null, because the figures have to add them all alike: a
 * quantity of 3 and one of '5' make 8, not '35'.
 */
const tables = {
  vehicle_sale_contracts: [{ contract_money: 300000, receive_money: null, buy_type: '10' }],
  vehicle_sale_contract_detail_groups: [
    { group_id: 'a', vehicle_quantity: 3, vehicle_price: 100 },
    { group_id: 'b', vehicle_quantity: '5', vehicle_price: null },
  ],
  vehicle_sale_contract_detail: [{ group_id: 'b', vehicle_vin: 'V1' }, { group_id: 'b' }],
  vehicle_sale_contract_item_groups: [
    { group_id: 'a', income: 0.1 },
    { group_id: 'a', income: '0.2' },
  ],
  vehicle_sale_contract_insurance_groups: [],
  vehicle_sale_contract_charge_groups: [],
  vehicle_sale_contract_present_groups: [],
  vehicle_invoices_groups: [],
  vehicle_sale_loan_budget: [],
  vw_vehicle_loan_budget_details_group: [
    { group_id: 'a', loan_amount: 90, month_pay: 10, period_number: 12, vehicle_first_pay: 5 },
    { group_id: 'b', loan_amount: 90 },
  ],
  vw_vehicle_loan_budget_charge_group: [
    { group_id: 'a', loan_amount: 4, status: 20 },
    { group_id: 'a', loan_amount: 7, status: '30' },
  ],
} satisfies ContractReply;

const read = (figures: readonly KeyFigure[]) =>
  figures.map(({ title, value, unit = '' }) => `${title} ${value}${unit}`).join(', ');

test('the key figures of a contract and of its groups', () => {
  const contract = buildForApproval(tables);
  expect(read(contractFigures(contract))).toBe(
    '订购数量 8台, 可用资源 1台, 距离交车 未填写, 付款方式 按揭消贷, 剩余应收 300000, 合同金额 300000',
  );
  // Group a: 0.1 + 0.2 is rounded to 0.3; the charge with status '30' is left out, so 4 remains;
  // interest is 10 * 12 - 90 = 30, and 10 + 5 makes 15.
  expect(read(groupFigures(contract, 0))).toBe(
    '车价 100, 保险 0, 改装 0.3, 费用 0, 消贷费用 4, 利息 30, 总花费 15, 月供 10',
  );
  // Group b has a loan of 90 but no monthly payment, so its interest must be 0 and not -90.
  expect(read(groupFigures(contract, 1))).toContain('消贷费用 0, 利息 0, 总花费 0, 月供 0');
  const plan_finish_time = dayjs().subtract(5, 'day').format('YYYY-MM-DD 00:00:00');
  // This contract has nothing but a planned date, so the payment type and the amounts show their
  // fallbacks as well.
  const late = buildForApproval({ ...tables, vehicle_sale_contracts: [{ plan_finish_time }] });
  expect(read(contractFigures(late))).toContain('距离交车 逾期5天, 付款方式 暂无, 剩余应收 0');
  // Without groups the quantity is an empty text instead of 0, and only its unit is left.
  const empty = buildForApproval({ ...tables, vehicle_sale_contract_detail_groups: [] });
  expect(read(contractFigures(empty))).toContain('订购数量 台, 可用资源 0台');
  expect(read(groupFigures(empty, 0))).toContain('车价 0');
});

const base: ContractBaseData = {
  codes: { pay_mode: [{ code: '10', meaning: '全款' }], slc_rate_type: [] },
  options: {},
};
const { payMode, seller, customerAddress, signTime, customerProvince } = ContractFieldDefs;
/**
 * A code matches as number or as string, and an unknown one is shown as it is. An empty value
 * gives an empty text, except for the seller.
 */
const cases: [FieldDef<keyof ContractInfo>, ContractInfo, string][] = [
  [payMode, { pay_mode: 10 }, '全款'],
  [payMode, { pay_mode: '10' }, '全款'],
  [payMode, { pay_mode: 99 }, '99'],
  [payMode, { pay_mode: null }, ''],
  [seller, { seller: null }, '暂无'],
  [customerAddress, {}, ''],
  [signTime, { sign_time: '2026-12-23 00:00:00.000' }, '2026-12-23'],
  [customerProvince, { customer_province: '江苏省', customer_city: '徐州市' }, '江苏省 徐州市'],
];
test.each(cases)('$0.label of $1 reads "$2"', (field, record, text) => {
  expect(readFields([field], record, base)[0].value).toBe(text);
});
