/*
 * Loads the totals for a period and shows them as labelled lines, with the state of the request
 * below. A changed day goes into the period first, then the old answer is dropped and a new one
 * requested, which reads the period again.
 */
import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { Funds } from '@app/core/finance/funds';
import { Latest } from '@app/core/server/latest';
import { formatFunds, type FundsTotals, type Period } from '@app/domain/finance/funds';
import { today } from '@app/domain/time/days';
import { AnswerView } from '../page/answer-view';
import { ListFilterBarComponent, type ListFilterButton } from '../page/list-filter-bar';
import { AmountLines } from './amount-lines';

/**
 * The key says which end of the period a button sets. The template hands it back to change.
 */
type DayButton = ListFilterButton & { key: keyof Period };

/** The opening and closing balance of all accounts together, and what came in and went out, for a period. */
@Component({
  selector: 'funds-totals',
  imports: [AmountLines, AnswerView, ListFilterBarComponent],
  template: `
    <header>
      <h2>总计</h2>
      <list-filter-bar [buttons]="buttons()" (selectChange)="change($event.target.key, $event.value)" />
    </header>
    <amount-lines [lines]="lines()" />
    <answer-view [state]="totals" [isPart]="true" />
  `,
  styleUrl: './funds-totals.scss',
  host: { class: 'card' },
})
export class FundsTotalsCard implements OnInit {
  private readonly funds = inject(Funds);

  readonly firstDay = input(today());
  /**
   * Can be changed by the user, but a new firstDay sets both ends back: to that day and to today.
   */
  private readonly period = linkedSignal((): Period => ({ beginTime: this.firstDay(), endTime: today() }));
  protected readonly totals = new Latest(() => this.funds.totals(this.period()));

  protected readonly buttons = computed((): DayButton[] => [
    { type: 'date', title: '开始时间', key: 'beginTime', default: this.firstDay() },
    { type: 'date', title: '结束时间', key: 'endTime' },
  ]);
  protected readonly lines = computed(() => {
    // Without an answer, as before the first one or after forget, the labels stay and the values
    // are worked out from undefined.
    const totals: FundsTotals = this.totals.value() ?? {};
    return [
      { label: '期初余额：', value: formatFunds(totals.totalBeginningBalance) },
      { label: '期末余额：', value: formatFunds(totals.totalEndingBalance) },
      { label: '本期存入：', value: formatFunds(totals.totalCreditAmount) },
      { label: '存入笔数：', value: totals.totalCreditCount },
      { label: '本期支出：', value: formatFunds(totals.totalDebitAmount) },
      { label: '支出笔数：', value: totals.totalDebitCount },
    ];
  });

  ngOnInit(): void {
    // Not done in the constructor, because the parent's firstDay isn't set until now and the
    // request would use the default, today.
    void this.totals.refresh();
  }

  protected change(key: keyof Period, day: readonly string[]): void {
    // Only the end named by the key changes. The parts of the day are joined, so a, b and c become
    // "a-b-c". A new object is needed for the signal to notice the change.
    this.period.update((period) => ({ ...period, [key]: day.join('-') }));
    // The old figures would be wrong under the new days.
    this.totals.forget();
    // Has to come after the update, since the request takes its days from the period.
    void this.totals.refresh();
  }
}
