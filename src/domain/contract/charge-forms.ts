import type { FormField } from '../form/form-field';
import { toNumber } from '../number/amounts';
import { toOptions } from '../select/options';
import type { GroupCharges } from './contract-by-group';
import { columnName, isLive, type ContractRow } from './contract-row';

interface ChargeForm {
  /** The column of what a row is called. */
  name: string;
  /** What that name is, where the kind doesn't say it. */
  nameLabel?: string;
  /** The column that is added up. */
  amount: string;
  fields: FormField<ContractRow>[];
}

const amount = (key: string, label: string, placeholder = '请输入金额'): FormField<ContractRow> => ({
  kind: 'number',
  key,
  label,
  placeholder,
});
const remark = (key: string): FormField<ContractRow> => ({ kind: 'text', key, label: '备注' });

/** How the rows of each kind of costs are read and written. */
const forms: Record<keyof GroupCharges, ChargeForm> = {
  insurance: {
    name: 'category_name',
    amount: 'category_income',
    fields: [amount('category_income', '收入金额'), remark('remark')],
  },
  item: {
    name: 'item_name',
    amount: 'income',
    fields: [amount('income', '收入金额'), amount('item_cost', '预估成本'), remark('comment')],
  },
  charge: {
    name: 'charge_name',
    amount: 'income',
    fields: [amount('income', '收入金额'), amount('charge_pf', '预估成本', '默认成本'), remark('remark')],
  },
  present: {
    name: 'part_name',
    amount: 'income',
    fields: [amount('income', '收入金额'), amount('plan_quantity', '计领取数量(件)', '数量')],
  },
  invoices: {
    name: 'object_name',
    nameLabel: '发票对象',
    amount: 'invoice_amount',
    fields: [
      {
        kind: 'select',
        key: 'invoice_type',
        label: '发票类型',
        placeholder: '点击选择发票',
        options: toOptions(['普通发票', '购车发票', '增值发票']),
      },
      amount('invoice_amount', '发票金额'),
      remark('remark'),
    ],
  },
};

export function chargeForm(kind: keyof GroupCharges, isUnderline: boolean): ChargeForm {
  const { name, nameLabel, amount, fields } = forms[kind];
  const column = (own: string) => columnName(own, isUnderline);
  return {
    name: column(name),
    nameLabel,
    amount: column(amount),
    fields: fields.map((field) => ({ ...field, key: column(field.key) })),
  };
}

/** A row for its readers, to whom an amount that nobody gave is 0. */
export function readChargeRow(row: ContractRow, { fields }: ChargeForm): ContractRow {
  const amounts = fields.filter(({ kind }) => kind === 'number');
  return { ...row, ...Object.fromEntries(amounts.map(({ key }) => [key, row[key] || 0])) };
}

/** Rows that go with the next save aren't counted, but what they cost is theirs until then. */
export function countCharges(rows: readonly ContractRow[]): number {
  return rows.filter(isLive).length;
}

export function sumCharges(rows: readonly ContractRow[], column: string): number {
  return rows.reduce((sum, row) => sum + toNumber(row[column]), 0);
}

/** After an amount has been left: there is none below 0, and no gift without a piece. */
export function finishChargeRow(row: ContractRow, kind: keyof GroupCharges, column: string): ContractRow {
  const isQuantity = kind === 'present' && column !== forms.present.amount;
  const value = toNumber(row[column]) > 0 ? row[column] : Number(isQuantity);
  const isNamed = isQuantity || kind === 'invoices';
  return { ...row, [column]: value, ...(isNamed && { name: kind }) };
}
