import type { CodeMeaning } from '../../src/domain/customer/code-lists';
import { crmConstants } from './code-lists';

const codes = (meanings: Record<number, string>) =>
  Object.entries(meanings).map(([code, meaning]) => ({ code: Number(code), meaning }));
const names = (...meanings: string[]): CodeMeaning[] =>
  meanings.map((meaning) => ({ code: meaning, meaning }));

/** Option lists of the contract pages that the customer pages don't have. */
export const contractInitData = {
  sale_mode: codes({ 10: '二级分销', 20: '直营代销', 30: '直销' }),
  pay_mode: codes({ 10: '全款', 20: '分期', 30: '贷款' }),
  slc_rate_type: codes({ 10: '等额本息', 20: '等额本金', 30: '平息法', 50: '融资租赁' }),
  vc_contract_status: codes({ 1: '执行中', 2: '已完成' }),
  entity_status: codes({ 10: '订单', 20: '在途', 30: '在库', 40: '已出库' }),
  sale_status: codes({ 10: '未配车', 20: '已配车', 30: '已交车' }),
  base_others: {
    DELIVER_ADDRESS: names('二级展场', '本店'),
    DELAY_DELIVER_REASON: names('厂家未发车', '贷款未批复', '客户原因', '其他', '其他原因'),
    use_property: names('营运', '非营运'),
    oil_notice: names('国六a', '国六b'),
    ep_notice: names('国五', '国六'),
    customer_kind: crmConstants['customer_kind'],
  },
};

/**
 * Company settings: the first allows sales below the lowest price, the second has deposits entered for each vehicle.
 */
export const contractOptions: Record<string, Record<string, string>> = {
  HD001: {
    VEHICLE_DEPOSIT_INPUT_TYPE: '合同录入',
    VEHICLE_MIN_SALE_PRICE_CONTROL: '允许',
    INSURANCE_INPUT_UNIT: '销售部',
    ZELS_INTERFACE_IS_VALID: '否',
  },
  HD002: {
    VEHICLE_DEPOSIT_INPUT_TYPE: '车辆录入',
    VEHICLE_MIN_SALE_PRICE_CONTROL: '不允许',
    INSURANCE_INPUT_UNIT: '俱乐部',
    ZELS_INTERFACE_IS_VALID: '否',
  },
};

type Charge = [name: string, income: number, cost: number];
const charges = (first: number, rows: Charge[]) =>
  rows.map(([charge_name, default_money, default_cost], index) => ({
    charge_id: first + index,
    charge_name,
    default_money,
    default_cost,
  }));

export const conversions = charges(100, [
  ['液压尾板', 8600, 7200],
  ['驻车空调', 4200, 3350.5],
  ['铝合金油箱', 2600, 2100],
  ['导流罩', 1800, 1260],
  ['倒车影像', 0, 0],
]);

export const insurances = charges(200, [
  ['交强险', 4480, 4480],
  ['第三者责任险', 9860, 9120],
  ['车损险', 7350.6, 6800],
  ['车上人员责任险', 620, 580],
]);

export const otherCharges = charges(300, [
  ['上牌代办费', 800, 350],
  ['购置税代缴', 31415.93, 31415.93],
  ['运费', 1500, 1200],
  ['北斗安装费', 1280, 900],
]);

/**
 * Charges that can come with a loan. Deposits of the types 20 and 40 are paid back to the customer, 60 is only income.
 */
export const loanCharges = [
  ...charges(400, [
    ['贷款手续费', 8000, 3000],
    ['公证抵押费', 1200, 800],
  ]).map((row) => ({ ...row, money_type: 10, money_type_meaning: '一般费用' })),
  ...charges(410, [['贷款保证金', 10000, 10000]]).map((row) => ({
    ...row,
    money_type: 20,
    money_type_meaning: '保证金',
  })),
  ...charges(420, [['续保押金', 5000, 5000]]).map((row) => ({
    ...row,
    money_type: 40,
    money_type_meaning: '续保押金',
  })),
  ...charges(430, [['金融服务费', 3600, 0]]).map((row) => ({
    ...row,
    money_type: 60,
    money_type_meaning: '服务费',
  })),
];

export const insurers = ['平安财险徐州分公司', '人保财险徐州分公司', '太平洋财险济宁分公司'].map(
  (name, index) => ({
    object_id: `i${100 + index}`,
    object_no: `BX${100 + index}`,
    object_name: name,
    station_id: ['1,12', '1', '12'][index],
  }),
);

export const budgetMoneyTypes = codes({ 10: '一般费用', 20: '保证金', 40: '续保押金', 60: '服务费' });

/** Every loan budget begins with the first of the loan's charges and a deposit. */
export const defaultBudgetCharges = {
  all: loanCharges,
  first: [loanCharges[0], loanCharges[2]].map(({ default_money, default_cost, ...row }) => ({
    ...row,
    income: default_money,
    expenditure: default_cost,
    loan_amount: 0,
  })),
};
