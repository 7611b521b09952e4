/*
 * Calculates what one vehicle of a contract's group brings in, costs and leaves over, as texts
 * ready for a table. `earningsOf` reads the group and its charges at the same index and adds up
 * each kind of charge; the total and the overview come from these sums, the details from the
 * single charges. Amounts pass through `toNumber` before they are reckoned with, and `row` turns
 * the results into text.
 */
import { groupDigits, toNumber } from '../number/amounts';
import { isGiven } from '../server/records';
import { noCharges, type ContractFormValues } from './contract-by-group';
import type { AnyCharge, ChargeRow, InsuranceRow, ItemRow, PresentRow } from './contract-row';

export interface EarningsRow {
  label: string;
  income: string;
  cost: string;
  profit: string;
  remark: string;
  /** The columns in which the row lowers the profit. */
  lowering: readonly ('income' | 'profit')[];
}

export interface Earnings {
  total: EarningsRow;
  overview: EarningsRow[];
  details: EarningsRow[];
}

type Amount = string | number;

interface Charge {
  label: unknown;
  income: Amount;
  cost: Amount;
  profit: Amount;
  remark: unknown;
}

const round = Math.round;

/** Numbers are formatted, texts are shown as they come. */
function written(amount: Amount): string {
  return typeof amount === 'string' ? amount : groupDigits(amount, 3, 0);
}

function row(
  label: string,
  [income, cost, profit]: readonly Amount[],
  lowering: EarningsRow['lowering'] = [],
): EarningsRow {
  return {
    label,
    income: written(income),
    cost: written(cost),
    profit: written(profit),
    remark: '',
    lowering,
  };
}

function sum<Row>(rows: readonly Row[], amountOf: (row: Row) => number): number {
  // The amounts are added first and rounded once: 0.4 + 0.4 + 0.4 gives 1, where rounding each of
  // them would give 0.
  return round(rows.reduce((total, each) => total + amountOf(each), 0));
}

function column(name: keyof AnyCharge) {
  return (each: AnyCharge) => toNumber(each[name]);
}

function rebateOf(insurance: InsuranceRow): number {
  // Rounded for each insurance before anything is added up: 3 at a ratio of 0.5 has a rebate of 2
  // and so costs 1.
  return round(toNumber(insurance.category_income) * toNumber(insurance.rebate_ratio));
}

/** Income, costs and profit of one vehicle of a group. */
export function earningsOf(values: ContractFormValues, index: number): Earnings {
  // A group and its charges belong together by their index. Past the end of the lists, an empty
  // group and `noCharges` take their place, and the total comes out as 0.
  const group = values.vehicleGroupList.at(index) ?? {};
  const { item, insurance, charge, present } = values.chargeListGroup.at(index) ?? noCharges;
  const conversions = values.conversionDetail?.at(index) ?? [];
  const isInsured = isGiven(group.is_contain_insurance_cost);
  const [price, base, discount, commission, vouchers] = (
    ['vehicle_price', 'price_sale_base', 'discount_amount', 'vehicle_profit', 'largess_amount'] as const
  ).map((name) => toNumber(group[name]));

  const sums = {
    insurance: {
      income: isInsured ? 0 : sum(insurance, column('category_income')),
      cost: sum(insurance, (each) => toNumber(each.category_income) - rebateOf(each)),
    },
    item: {
      income: sum(item, column('income')),
      cost: sum(item, column('item_cost')) + sum(conversions, column('item_cost')),
    },
    charge: { income: sum(charge, column('income')), cost: sum(charge, column('charge_pf')) },
    present: {
      income: sum(present, column('income')),
      cost: sum(present, (each) => toNumber(each.pos_price) * toNumber(each.plan_quantity)),
    },
  };
  const parts = Object.values(sums);
  // Price and discount join the sums before the rounding. The total's profit is then the
  // difference of the two rounded figures, so that its columns fit each other: 101478 - 102200 =
  // -722.
  const income = round(parts.reduce((total, part) => total + part.income, price - discount));
  const cost = round(parts.reduce((total, part) => total + part.cost, base + commission + vouchers));

  const total = row('合计', [income, cost, income - cost]);
  const vehicle = row(
    '车辆',
    [round(price), round(base), round(price - base)],
    price < base ? ['profit'] : [],
  );
  // Made twice, because the overview shows a discount of 2.5 as -2.5, while the details round it
  // to -2: `Math.round` moves halves upwards. The costs of commission and vouchers appear as
  // stored, and stay empty if nothing was stored.
  const reductions = (voucherLabel: string, shown: (amount: number) => number) => [
    row('优惠', [shown(-discount), 0, shown(-discount)], discount > 0 ? ['income', 'profit'] : []),
    ...[
      { label: '佣金', stored: group.vehicle_profit, amount: commission },
      { label: voucherLabel, stored: group.largess_amount, amount: vouchers },
    ].map(({ label, stored, amount }) =>
      row(label, [0, String(stored ?? ''), shown(-amount)], amount > 0 ? ['profit'] : []),
    ),
  ];
  const summary = (label: string, part: { income: number; cost: number }) =>
    row(label, [part.income, part.cost, part.income - part.cost]);

  // These lines needn't add up to the overview: a charge costs its `default_cost` here but its
  // `charge_pf` there, and a present without a quantity counts once here but not at all there. An
  // insurance keeps its rebate as profit even where the price includes the premium, and its cost
  // is a string, so 1700 gets no separator.
  const charges: Charge[] = [
    ...insurance.map((each) => {
      const premium = toNumber(each.category_income);
      const rebate = rebateOf(each);
      return {
        label: each.category_name,
        income: isInsured ? 0 : round(premium),
        cost: String(round(premium - rebate)),
        profit: rebate,
        remark: each.comment,
      };
    }),
    ...[...item, ...conversions].map((each) => charged(each, each.item_name, toNumber(each.item_cost))),
    ...charge.map((each) => charged(each, each.charge_name, toNumber(each.default_cost))),
    ...present.map((each) =>
      charged(each, each.part_name, toNumber(each.pos_price) * toNumber(each.plan_quantity ?? 1)),
    ),
  ];

  return {
    total,
    overview: [
      ...reductions('赠券', (amount) => amount),
      vehicle,
      // Where the price includes the insurance, there is no income for it, only its cost.
      isInsured ? row('保险', [0, sums.insurance.cost, 0]) : summary('保险', sums.insurance),
      summary('改装', sums.item),
      summary('其他', sums.charge),
      summary('精品', sums.present),
    ],
    details: [
      ...reductions('赠劵', round),
      vehicle,
      ...charges
        .filter(({ label }) => label)
        .map(({ label, income, cost, profit, remark }) => ({
          ...row(String(label), [income, cost, profit]),
          remark: String(remark ?? ''),
        })),
    ],
  };
}

/**
 * The caller works out the cost, since items, charges and presents keep it in different columns.
 * The profit is rounded from the exact difference, not taken from the rounded cost.
 */
function charged(charge: ItemRow | ChargeRow | PresentRow, label: unknown, cost: number): Charge {
  const income = toNumber(charge.income);
  return {
    label,
    income,
    cost: round(cost),
    profit: round(income - cost),
    remark: charge.remark,
  };
}
