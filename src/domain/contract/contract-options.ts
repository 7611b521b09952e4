/** A choice of one of a contract's fields. */
export interface ContractOption {
  name: string;
  value: string | number;
}

/**
 * The name doubles as the value, so rewording a choice also changes its value, and records with
 * the old wording no longer match.
 */
const sameNames = (...names: string[]): ContractOption[] => names.map((name) => ({ name, value: name }));

export const BuyTypes = [
  { name: '现款', value: 5 },
  { name: '按揭消贷', value: 10 },
  { name: '融资消贷', value: 20 },
  { name: '一证贷', value: 30 },
];
/**
 * Repeats `BuyTypes` without '现款', with equal values; a change to one list doesn't reach the
 * other.
 */
export const LoanTypes = [
  { name: '按揭消贷', value: 10 },
  { name: '融资消贷', value: 20 },
  { name: '一证贷', value: 30 },
];
export const RateTypes = [
  { name: '等额本息', value: 10 },
  { name: '等额本金', value: 20 },
  { name: '平息法', value: 30 },
  { name: '融资租赁', value: 50 },
];
export const CustomerKinds = sameNames(
  '个人客户',
  '单位客户',
  '社会二网',
  '行业客户',
  '转供',
  '海外客户',
  '军方客户',
  '改装厂',
);
export const CardTypes = sameNames('国5', '包牌', '不包牌');
