/*
 * Turns the earnings of one vehicle group into two things to draw: lines of key figures from
 * `earningsInfo`, and table rows from `details`. For the table, `detailsOf` picks the lines of a
 * kind, `linesOf` makes a row of each, and `sumUp` adds the subtotals and totals. Both kinds of
 * row get their three amounts as formatted text from `write`.
 */
import { Component, computed, input } from '@angular/core';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { FigureLines } from '@app/components/text/figure-lines';
import type { Cell, GroupOverview } from '@app/domain/contract/contract-row';
import type { GroupEarnings } from '@app/domain/contract/group-earnings';
import { formatMoney } from '@app/domain/number/amounts';

type Amount = 'income' | 'cost' | 'profit';

interface Row extends Record<Amount, string> {
  /** Only in the first row of a kind: the cell with the kind's name spans all of its rows. */
  kind?: { name: string; span: number };
  name: string;
  look: 'line' | 'subtotal' | 'total';
}

/**
 * `write` takes its results apart in this order, so the two must change together.
 */
const amounts: readonly Amount[] = ['income', 'cost', 'profit'];
/**
 * These kinds form the contract total, in the order in which they are drawn. The loan is kept
 * apart with a total of its own.
 */
const contractKinds = ['车辆', '代收代付'];
const loanKind = '消贷';

/** What a vehicle group of a contract earns: its key figures, and its income line by line. */
@Component({
  selector: 'contract-overview',
  imports: [EmptyListView, FigureLines],
  templateUrl: './contract-overview.html',
  styleUrl: './contract-overview.scss',
})
export class ContractOverviewComponent {
  readonly formValues = input<Partial<GroupEarnings>>();

  /**
   * Zero is treated in two ways: `plain` turns 0 into an empty text, while `free` uses `??`, so
   * that no available vehicles reads 0台 and only a missing number stays blank.
   */
  protected readonly figures = computed(() => {
    const info = this.formValues()?.earningsInfo;
    if (!info) return [];
    const money = (column: keyof GroupOverview) => formatMoney(info[column]);
    const plain = (column: keyof GroupOverview) => String(info[column] || '');
    const free = info.can_use_qty ?? '';
    return [
      [`车辆型号:${plain('vehicle_vno')}`],
      [`裸车限价：${money('裸车限价')}`, `裸车参考成本：${money('裸车参考成本')}`],
      [`合同收入：${money('合同收入')}`, `合同成本：${money('合同成本')}`],
      [`合同利润：${money('合同利润')}`, `消贷收益：${money('消贷收益')}`],
      [`订购台数：${plain('vehicle_quantity')}`, `订金：${money('deposit')}`],
      [`可用资源：${free === '' ? '' : `${String(free)}台`}`, `配车台数：${plain('vinLength')}`],
      [`车型备注 :${plain('remark')}`],
    ];
  });

  /**
   * A contract kind spans one row more than it has lines, to cover its subtotal: two lines give a
   * span of 3. The loan has no subtotal, and its total stands outside the span, so nothing is
   * added there. Kinds without lines get neither lines nor sums.
   */
  protected readonly rows = computed((): Row[] => [
    ...contractKinds.flatMap((kind) => [
      ...this.linesOf(kind, this.getLength(kind) + 1),
      ...(this.getLength(kind) ? [this.sumUp('小计', [kind], 'subtotal')] : []),
    ]),
    ...(contractKinds.some((kind) => this.getLength(kind))
      ? [this.sumUp('合同总计', contractKinds, 'total')]
      : []),
    ...this.linesOf(loanKind, this.getLength(loanKind)),
    ...(this.getLength(loanKind) ? [this.sumUp('消贷总计', [loanKind], 'total')] : []),
  ]);

  getLength(kind: string): number {
    return this.detailsOf(kind).length;
  }

  /**
   * parseFloat reads the number at the start of a text, so "12.5元" counts as 12.5; null, undefined
   * and empty values count as 0.
   */
  sumMoney(kind: string, field: Amount): number {
    return this.detailsOf(kind).reduce((sum, line) => sum + Number.parseFloat(String(line[field] || 0)), 0);
  }

  /**
   * The type must match exactly; a line of any other type appears in no row and no sum.
   */
  private detailsOf(kind: string) {
    return (this.formValues()?.details ?? []).filter((line) => line.item_type === kind);
  }

  private linesOf(name: string, span: number): Row[] {
    return this.detailsOf(name).map((line, index) => ({
      kind: index ? undefined : { name, span },
      name: String(line.item_name ?? ''),
      look: 'line',
      ...write((field) => line[field]),
    }));
  }

  /**
   * Sums the raw amounts and formats only the result, so the rounding of single lines does not add
   * up.
   */
  private sumUp(name: string, kinds: readonly string[], look: Row['look']): Row {
    const sum = (field: Amount) => kinds.reduce((total, kind) => total + this.sumMoney(kind, field), 0);
    return { name, look, ...write(sum) };
  }
}

function write(amountOf: (field: Amount) => Cell | undefined): Record<Amount, string> {
  const [income, cost, profit] = amounts.map((field) => formatMoney(amountOf(field)));
  return { income, cost, profit };
}
