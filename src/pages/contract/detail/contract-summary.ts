/*
 * Derives everything the contract's summary shows from the signals of ContractEditor, so it
 * follows the form without being told of changes. The head describes the contract as a whole,
 * while the figures and tables describe the selected vehicle group and are empty without one. For
 * the tables, sale items and loan charges are first brought into one shape by `toLine`, then
 * totalled by `addUp`, and finally formatted by the column definitions. The computed values only
 * read the editor.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { DataTable } from '@app/components/table/data-table';
import { MoneyUnitPipe } from '@app/components/text/pipes';
import { ValueRow } from '@app/components/text/value-row';
import { countDown } from '@app/domain/contract/contract-actions';
import { sumOf } from '@app/domain/contract/contract-amounts';
import { BuyTypes } from '@app/domain/contract/contract-options';
import type { Cell, EarningsLine, LoanChargeRow } from '@app/domain/contract/contract-row';
import { isCounted } from '@app/domain/contract/loan-figures';
import { formatMoney, readAmount, roundTo, toNumber } from '@app/domain/number/amounts';
import { isSameValue } from '@app/domain/select/options';
import type { RowKind, TableColumn } from '@app/domain/table/table-column';
import { dayOf } from '@app/domain/time/days';
import { ContractEditor } from './contract-editor';
import { GroupStrip } from './group-strip';

interface Sums {
  income: number;
  cost: number;
  profit: number;
}

/**
 * Ordinary lines have no kind. A section line is a heading and a total line a subtotal, both mixed
 * in with the ordinary ones.
 */
interface Line extends Sums {
  name: string;
  kind?: RowKind;
}

/**
 * The names must be keys of `Sums`, since the columns use them to read a line; `as const` keeps
 * them narrow enough for that.
 */
const figures = [
  { title: '收入', name: 'income' },
  { title: '预估成本', name: 'cost' },
  { title: '利润', name: 'profit' },
] as const;

const columns: TableColumn<Line>[] = [
  { title: '项目', cell: ({ name }) => name, isText: true },
  ...figures.map(({ title, name }) => ({
    title,
    // A heading carries zeros only to satisfy the type, so its cells stay blank.
    cell: (line: Line) => (line.kind === 'section' ? '' : formatMoney(line[name])),
  })),
];
/** The profit of a loan's charges is shown exactly, not rounded as other amounts are. */
const loanColumns = [...columns.slice(0, -1), { title: '利润', cell: ({ profit }: Line) => String(profit) }];

/** An amount that the group doesn't have comes as 0, and isn't shown. */
const readSet = (amount: unknown) => (toNumber(amount) ? readAmount(amount) : '');

/**
 * Profit is summed from the rows, not worked out from the other two sums. Incomes 100 and 50,
 * costs 80 and 20 and profits 20 and 25 give 150, 100 and 45. No rows give three zeros.
 */
function addUp(rows: readonly Sums[]): Sums {
  const sum = (column: keyof Sums) => rows.reduce((total, row) => total + row[column], 0);
  return { income: sum('income'), cost: sum('cost'), profit: sum('profit') };
}

/** A contract at a glance: who, how much, and what it earns. */
@Component({
  selector: 'contract-summary',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [DataTable, GroupStrip, MoneyUnitPipe, ValueRow],
  templateUrl: './contract-summary.html',
  styleUrl: './contract-summary.scss',
})
export class ContractSummary {
  protected readonly editor = inject(ContractEditor);

  /**
   * Codes are shown by their names. Until the base data is there, the list of sale modes is empty
   * and that value stays undefined.
   */
  protected readonly head = computed(() => {
    const info = this.editor.info();
    const saleModes = this.editor.baseData.value()?.codes['sale_mode'] ?? [];
    return [
      { label: '挂靠公司', value: this.editor.group()?.group.belong_to_supplier_name },
      { label: '合同单号', value: info.contract_code },
      { label: '签订日期', value: dayOf(info.sign_time) },
      { label: '购车方式', value: BuyTypes.find(({ value }) => isSameValue(value, info.buy_type))?.name },
      { label: '距离交车', value: countDown(info.plan_finish_time) },
      { label: '销售网点', value: info.delivery_locus },
      { label: '销售顾问', value: info.seller },
      {
        label: '销售模式',
        value: saleModes.find(({ code }) => isSameValue(code, info.sale_mode))?.meaning,
      },
      { label: '分销商', value: info.commission_merchant_name },
    ];
  });

  /**
   * Amounts of zero are left blank, except the loan charges, which are shown even then. Their sum
   * takes the same counted rows as the loan table, so the two agree.
   */
  protected readonly figures = computed(() => {
    const current = this.editor.group();
    if (!current) return [];
    const { group, charges, budget } = current;
    return [
      { label: '车辆型号', value: group.vehicle_vno },
      { label: '数量', value: readSet(group.vehicle_quantity) },
      { label: '车辆颜色', value: group.vehicle_color },
      { label: '车辆单价', value: readSet(group.vehicle_price) },
      { label: '单车改装', value: readSet(sumOf(charges.item, 'income')) },
      { label: '单车保险', value: readSet(sumOf(charges.insurance, 'category_income')) },
      { label: '单车费用', value: readSet(sumOf(charges.charge, 'income')) },
      { label: '车款合计', value: readSet(group.vehicle_price_total) },
      {
        label: '消贷费用',
        value: readAmount(sumOf(budget.budgetChargeList.filter(isCounted), 'income')),
      },
      { label: '首付金额', value: readSet(budget.budget.first_pay_tot) },
      { label: '贷款金额', value: readSet(budget.budget.loan_amount) },
      { label: '期数', value: readSet(budget.budget.period_number) },
      { label: '月供', value: readSet(budget.budget.month_pay) },
    ];
  });

  /**
   * The bare name means the constant at the top, not the class member `figures`; this makes it
   * available to the template.
   */
  protected readonly sums = figures;
  protected readonly kindOf = ({ kind }: Line) => kind;
  protected readonly tables = computed(() => {
    const { group, vehicleGroupIndex, values } = this.editor;
    const current = group();
    if (!current) return [];
    // The sale items are found by the group's index, so their list must keep the same order as the
    // vehicle groups.
    const rows = values().vehicleSaleItemDetails[vehicleGroupIndex()] ?? [];
    const parts = ['车辆', '代收代付'].map((kind) => {
      const own = rows.filter((row) => row.item_type === kind);
      return { kind, lines: own.map((row) => toLine(row, row.item_name, toNumber(row.profit))) };
    });
    // Loan charges have their profit worked out here, unlike sale items, which bring their own.
    // Rounding matters because it is shown exactly: 0.3 less 0.1 would otherwise appear as
    // 0.19999999999999998 instead of 0.2.
    const { budget, budgetChargeList } = current.budget;
    const loan = budgetChargeList
      .filter(isCounted)
      .map((row) => toLine(row, row.charge_name, roundTo(2, toNumber(row.income) - toNumber(row.cost))));
    // The total adds up the plain lines before headings and subtotals are put in, so nothing
    // counts twice. The vehicle section appears even without lines, the other one only with some.
    // The loan table needs a budget that belongs to a group.
    return [
      {
        title: '合同总计',
        columns,
        total: addUp(parts.flatMap(({ lines }) => lines)),
        lines: parts
          .filter(({ kind, lines }) => kind === '车辆' || lines.length)
          .flatMap(({ kind, lines }): Line[] => [
            { name: kind, kind: 'section', ...addUp([]) },
            ...lines,
            { name: '小计', kind: 'total', ...addUp(lines) },
          ]),
      },
      ...(budget.group_id
        ? [{ title: '消贷合计', columns: loanColumns, total: addUp(loan), lines: loan }]
        : []),
    ];
  });
}

/**
 * The profit is passed in because the two kinds of row get it in different ways. A missing name
 * becomes an empty text.
 */
function toLine(row: EarningsLine | LoanChargeRow, name: Cell | undefined, profit: number): Line {
  return {
    name: String(name ?? ''),
    income: toNumber(row.income),
    cost: toNumber(row.cost),
    profit,
  };
}
