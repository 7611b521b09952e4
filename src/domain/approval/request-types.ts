/** What a payment is asked for. */
export const RequestTypeLabels: Readonly<Record<number, string>> = {
  10: '预付款',
  20: '应收款',
  25: '配件订金',
  30: '其他应收',
  35: '应收保证金',
  38: '应收备用金',
  40: '其他收入',
  60: '预付款',
  65: '采购预付款',
  70: '应付款',
  75: '采购定金',
  80: '其他应付',
  85: '应付保证金',
  88: '应付备用金',
  90: '其他支出',
};
