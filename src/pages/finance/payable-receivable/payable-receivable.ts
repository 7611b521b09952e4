/*
 * Draws normal and overdue amounts as bars by business line, from figures that arrive as inputs;
 * the page loads nothing itself. `chart` decides what happens: with a value, the template shows
 * the labelled total and the bars, and without one the page leaves again once it has been entered.
 */
import { Component, computed, input } from '@angular/core';
import { ChartView } from '@app/components/chart/chart-view';
import { DarkContent } from '@app/components/finance/dark-content';
import { PageHeader } from '@app/components/page/page-header';
import { injectLeave } from '@app/core/navigation/page-opener';
import { debtBars } from '@app/domain/finance/debt-charts';
import { debtNames, scaleAmount } from '@app/domain/finance/receivables';

/** What is owed by business line, in a large chart. */
@Component({
  selector: 'page-payable-receivable',
  imports: [ChartView, DarkContent, PageHeader],
  template: `
    <page-header [title]="title()" />
    <dark-content>
      @if (chart(); as option) {
        <p>{{ label() }} {{ total() }}</p>
        <chart-view [option]="option" />
      }
    </dark-content>
  `,
  styles: `
    p {
      margin: 0;
      padding: 16px;
      font-size: 1.125rem;
      font-variant-numeric: tabular-nums;
    }

    chart-view {
      height: 500px;
    }
  `,
})
export class PayableReceivablePage {
  private readonly leave = injectLeave();

  readonly sum = input<number>();
  readonly title = input('');
  readonly xdata = input<readonly string[]>();
  readonly receivable = input<readonly number[]>();
  readonly overdue = input<readonly number[]>();
  readonly legendData = input<readonly string[]>();

  /**
   * A title other than that of `debtNames.receivable` counts as payable, so an empty title gives
   * the payable label as well.
   */
  protected readonly label = computed(
    () => debtNames[this.title() === debtNames.receivable.title ? 'receivable' : 'payable'].total,
  );
  protected readonly total = computed(() => scaleAmount(this.sum()));
  protected readonly chart = computed(() => {
    const [lines, normal, overdue, names] = [
      this.xdata(),
      this.receivable(),
      this.overdue(),
      this.legendData(),
    ];
    // A sum of 0 and an empty title count as missing, while empty arrays pass. With `sum` 0 and
    // four filled arrays there is still no chart.
    const isComplete = this.sum() && this.title() && lines && normal && overdue && names;
    return isComplete ? debtBars(lines, normal, overdue, names, { isWhole: true }) : undefined;
  });

  /**
   * `chart` is empty as soon as one of its inputs is, so this one test covers them.
   */
  ionViewDidEnter(): void {
    if (!this.chart()) void this.leave({ fallback: 'AccountQueryDetailPage' });
  }
}
