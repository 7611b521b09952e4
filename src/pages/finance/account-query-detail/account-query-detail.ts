/*
 * Shows what is receivable and payable, for one customer or for all, with bars by business line
 * and lines by month for the chosen kind. Three server answers feed everything: the amounts of
 * each kind, and one trend that both kinds share. Totals and charts are computed from them and
 * stay undefined until the rows are there. The loaders read the current customer and kind, so
 * these signals must be set before a refresh. Two further pages get the computed figures handed
 * over.
 */
import { Component, computed, inject, signal, type OnInit } from '@angular/core';
import { chevronForward } from 'ionicons/icons';
import { ChartView } from '@app/components/chart/chart-view';
import { pickQueryCustomer } from '@app/components/customer/pick';
import { BusinessLine } from '@app/components/finance/business-line';
import { DarkContent } from '@app/components/finance/dark-content';
import { AnswerView } from '@app/components/page/answer-view';
import { LightIcon } from '@app/components/page/light-icon';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { Debts } from '@app/core/finance/debts';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { debtBars, debtLines } from '@app/domain/finance/debt-charts';
import {
  allLines,
  debtNames,
  scaleAmount,
  sumByLine,
  sumByMonth,
  totalOf,
  type DebtKind,
} from '@app/domain/finance/receivables';

/**
 * This order fixes the order of tabs and totals as well as the index into `sums`, so all of them
 * have to go through this list.
 */
const kinds = Object.keys(debtNames) as DebtKind[];

/** What is owed to the company and what it owes, by business line and through the year: for one customer or for all. */
@Component({
  selector: 'page-account-query-detail',
  imports: [AnswerView, BusinessLine, ChartView, DarkContent, LightIcon, PageHeader, TabBarComponent],
  templateUrl: './account-query-detail.html',
  styleUrl: './account-query-detail.scss',
})
export class AccountQueryDetailPage implements OnInit {
  private readonly debts = inject(Debts);
  private readonly pages = inject(PageOpener);
  protected readonly arrow = chevronForward;
  protected readonly tabs = kinds.map((key) => ({ key, title: `${debtNames[key].title}（万元）` }));

  /** The name of the chosen customer; empty for all customers. */
  protected readonly siteName = signal('');
  protected readonly kind = signal<DebtKind>('receivable');
  protected readonly carButtonsText = signal<string>(allLines);
  private readonly names = computed(() => debtNames[this.kind()]);

  /**
   * Each kind keeps its own answer, because both totals show at the same time whichever tab is
   * open.
   */
  private readonly amounts = {
    receivable: new Latest(() => this.debts.amounts('receivable', this.siteName())),
    payable: new Latest(() => this.debts.amounts('payable', this.siteName())),
  };
  /**
   * Yields the answer itself and not its rows, so readers of `open().value()` follow a change of
   * tab as well as a new reply.
   */
  protected readonly open = computed(() => this.amounts[this.kind()]);
  /**
   * Holds the rows of one kind only, the one chosen when it was asked for.
   */
  protected readonly trend = new Latest(() => this.debts.trend(this.kind(), this.siteName()));

  private readonly sums = computed(() =>
    kinds.map((kind) => {
      const rows = this.amounts[kind].value();
      // Missing rows stay undefined instead of turning into a total of 0.
      return rows && totalOf(rows, kind);
    }),
  );
  protected readonly totals = computed(() =>
    kinds.map((kind, index) => ({
      kind,
      label: debtNames[kind].total,
      value: scaleAmount(this.sums()[index]),
      answer: this.amounts[kind],
    })),
  );

  private readonly bars = computed(() => {
    const rows = this.open().value();
    const { lines, normal, overdue } = this.names();
    return (
      rows && {
        xdata: lines,
        receivable: sumByLine(rows, this.kind(), normal),
        overdue: sumByLine(rows, this.kind(), overdue),
        legendData: [normal, overdue],
      }
    );
  });
  protected readonly barChart = computed(() => {
    const bars = this.bars();
    return bars && debtBars(bars.xdata, bars.receivable, bars.overdue, bars.legendData);
  });

  /**
   * The columns that the rows are summed by. They also go to `CorrelationPage`, which needs them
   * to sum the same rows for another line; the names in its legend are a separate list.
   */
  private readonly columns = computed(() => [this.names().normal, this.names().overdue]);
  private readonly months = computed(() => {
    const rows = this.trend.value();
    return rows && sumByMonth(rows, this.carButtonsText(), this.columns());
  });
  protected readonly lineChart = computed(() => {
    const months = this.months();
    return months && debtLines(months, this.names().trend);
  });

  ngOnInit(): void {
    this.refresh();
  }

  private refresh(): void {
    // Nothing is awaited, so a slow answer does not hold up the others.
    for (const answer of [this.amounts.receivable, this.amounts.payable, this.trend]) void answer.refresh();
  }

  protected async selectCustomer(): Promise<void> {
    const customer = await pickQueryCustomer(this.pages);
    // No pick changes nothing. A string in place of a customer row empties the name, which asks
    // for all customers.
    if (!customer) return;
    this.siteName.set(typeof customer === 'string' ? '' : (customer.object_name ?? ''));
    // What is known or still on its way belongs to the customer chosen before.
    for (const answer of [this.amounts.receivable, this.amounts.payable, this.trend]) answer.forget();
    this.refresh();
  }

  protected switchTab(kind: TabKey): void {
    // Rows of the old kind would be summed by the new kind's columns, so they go before the
    // switch. Tapping the open tab again keeps the chart while it reloads.
    if (kind !== this.kind()) this.trend.forget();
    this.kind.set(kind as DebtKind);
    void this.open().refresh();
    void this.trend.refresh();
  }

  protected goBarChartDetailPage(): void {
    // `sums` was built in the order of `kinds`, so the place of the kind there finds its total.
    const sum = this.sums()[kinds.indexOf(this.kind())];
    const bars = this.bars();
    if (bars && sum)
      void this.pages.push('PayableReceivablePage', { ...bars, sum, title: this.names().title });
  }

  protected goLineChartDetailPage(): void {
    const [data, months] = [this.trend.value(), this.months()];
    if (!data || !months) return;
    // `months` brings the yearly sums whose presence the next page checks; the raw rows go along
    // because that page sums them again by line.
    void this.pages.push('CorrelationPage', {
      ...months,
      data,
      legendData: this.names().trend,
      carButtonsText: this.carButtonsText(),
      legendDataKey: this.columns(),
    });
  }
}
