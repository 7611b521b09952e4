import type { FormField } from '../form/form-field';
import { toNumber } from '../number/amounts';
import { toOptions } from '../select/options';
import type { GroupCharges } from './contract-by-group';
import { columnName, isLive, type AnyCharge, type ChargeRows, type ContractRow } from './contract-row';

interface ChargeForm<Row extends object> {
  /** The column that holds a row's name. */
  name: keyof Row & string;
  /** The label of that name, where the kind of costs doesn't make it clear. */
  nameLabel?: string;
  /** The column that is added up. */
  amount: keyof Row & string;
  fields: FormField<Row>[];
}

const amount = <Column extends string>(key: Column, label: string, placeholder = '请输入金额') =>
  ({ kind: 'number', key, label, placeholder }) as const;
const remark = <Column extends string>(key: Column) => ({ kind: 'text', key, label: '备注' }) as const;

/** How the rows of each kind of costs are read and written. */
const forms: { [Kind in keyof GroupCharges]: ChargeForm<ChargeRows[Kind]> } = {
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

export function chargeForm(kind: keyof GroupCharges, isUnderline: boolean): ChargeForm<AnyCharge> {
  const { name, nameLabel, amount, fields }: ChargeForm<AnyCharge> = forms[kind];
  const column = (own: keyof AnyCharge) => columnName(own, isUnderline);
  return {
    name: column(name),
    nameLabel,
    amount: column(amount),
    fields: fields.map((field) => ({ ...field, key: column(field.key) })),
  };
}

/** A row as it is shown to those who only read it: an empty amount reads 0. */
export function readChargeRow(row: AnyCharge, { fields }: ChargeForm<AnyCharge>): AnyCharge {
  const amounts = fields.filter(({ kind }) => kind === 'number');
  return { ...row, ...Object.fromEntries(amounts.map(({ key }) => [key, row[key] || 0])) };
}

/** Removed rows aren't counted, though their amounts stay in the sums until the contract is saved. */
export function countCharges(rows: readonly ContractRow[]): number {
  return rows.filter(isLive).length;
}

export function sumCharges(rows: readonly AnyCharge[], column: keyof AnyCharge): number {
  return rows.reduce((sum, row) => sum + toNumber(row[column]), 0);
}

/** Corrects an amount once its field is left: none is below 0, and of a gift there is at least one piece. */
export function finishChargeRow(
  row: AnyCharge,
  kind: keyof GroupCharges,
  column: keyof AnyCharge,
): AnyCharge {
  const isQuantity = kind === 'present' && column !== forms.present.amount;
  const value = toNumber(row[column]) > 0 ? row[column] : Number(isQuantity);
  const isNamed = isQuantity || kind === 'invoices';
  return { ...row, [column]: value, ...(isNamed && { name: kind }) };
}
