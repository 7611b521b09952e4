/*
 * Draws the monthly debt lines from rows that the opening page hands over, without loading
 * anything itself. The business line starts as the opener's and can be switched here; each switch
 * sums the same rows again and redraws the chart. If an input is missing there is no chart, and
 * the page leaves as soon as it has been entered.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { ChartView } from '@app/components/chart/chart-view';
import { BusinessLine } from '@app/components/finance/business-line';
import { DarkContent } from '@app/components/finance/dark-content';
import { PageHeader } from '@app/components/page/page-header';
import { injectLeave } from '@app/core/navigation/page-opener';
import { debtLines } from '@app/domain/finance/debt-charts';
import { sumByMonth, type DebtRow } from '@app/domain/finance/receivables';

type Months = readonly number[];

/** This year's debts against last year's, month by month, in a large chart. */
@Component({
  selector: 'page-account-query-correlation',
  imports: [BusinessLine, ChartView, DarkContent, PageHeader],
  template: `
    <page-header title="往来走势对比" />
    <dark-content>
      @if (chart(); as option) {
        <business-line [(line)]="line" />
        <chart-view [option]="option" />
      }
    </dark-content>
  `,
  styles: `
    business-line {
      display: grid;
      justify-content: center;
      padding-top: 8px;
    }

    chart-view {
      height: 520px;
    }
  `,
})
export class CorrelationPage {
  private readonly leave = injectLeave();

  /**
   * The opener hands over its sums too, but the page only checks that they are there and computes its own from `data`.
   */
  readonly yearReceivable = input<Months>();
  readonly yearOverdue = input<Months>();
  readonly lastYearReceivable = input<Months>();
  readonly lastYearOverdue = input<Months>();
  readonly legendData = input<readonly string[]>();
  readonly data = input<readonly DebtRow[]>();
  readonly carButtonsText = input('');
  readonly legendDataKey = input<readonly string[]>();

  /**
   * A linked signal can be written by the line selector and still starts over when the input
   * changes; a plain computed signal would not allow the two-way binding.
   */
  protected readonly line = linkedSignal(() => this.carButtonsText());
  protected readonly chart = computed(() => {
    const [rows, names, columns] = [this.data(), this.legendData(), this.legendDataKey()];
    const sums = [
      this.yearReceivable(),
      this.yearOverdue(),
      this.lastYearReceivable(),
      this.lastYearOverdue(),
    ];
    // Only presence counts for the sums: an array of zeros, or even an empty one, is truthy and
    // passes. The default '' of `carButtonsText` does not.
    if (!rows || !names || !columns || !this.carButtonsText() || !sums.every(Boolean)) return undefined;
    return debtLines(sumByMonth(rows, this.line(), columns), names, { isWhole: true });
  });

  /**
   * Without the opener's inputs the page would stay blank, so it goes back, with the debts page as
   * the fallback.
   */
  ionViewDidEnter(): void {
    if (!this.chart()) void this.leave({ fallback: 'AccountQueryDetailPage' });
  }
}
