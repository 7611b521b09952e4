/*
 * Shows the figures of one sales ranking row, and its monthly sales with a share and level for
 * each month. The row, its heading, the report type and the trend filter are handed over by the
 * opening page; only the months are loaded. Completeness of these inputs is checked twice: before
 * loading, and again on entering, where the page leaves if something is missing.
 */
import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { AmountLines } from '@app/components/finance/amount-lines';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { ReportCard } from '@app/components/report/report-card';
import { ShareBar } from '@app/components/report/share-bar';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Rankings } from '@app/core/report/rankings';
import { Latest } from '@app/core/server/latest';
import { levelOf, sharesOf, type RankRow } from '@app/domain/report/ranks';
import { salesLines, type TrendFilter } from '@app/domain/report/rankings';

/** The figures of one row of the sales ranking, and its sales month by month. */
@Component({
  selector: 'page-report-sales-detail',
  imports: [
    AmountLines,
    AnswerView,
    IonContent,
    IonFooter,
    PageHeader,
    ReportCard,
    ShareBar,
    TabBarComponent,
  ],
  templateUrl: './report-sales-detail.html',
  styleUrl: './report-sales-detail.scss',
})
export class ReportSalesDetailPage implements OnInit {
  private readonly leave = injectLeave();
  private readonly rankings = inject(Rankings);

  readonly type = input('');
  readonly data = input<RankRow>();
  readonly title = input('');
  readonly filter = input<TrendFilter>();
  /**
   * Gives one of the values rather than a boolean, so use it only as a condition. An empty type or
   * title counts as missing.
   */
  private readonly isComplete = computed(() => this.type() && this.data() && this.title() && this.filter());

  protected readonly tabs = [
    { key: 'detail', title: '项目明细' },
    { key: 'chart', title: '销量趋势' },
  ];
  protected readonly displayPanel = signal<TabKey>('detail');
  protected readonly lines = computed(() => salesLines(this.type(), this.data() ?? {}));

  /**
   * The filter may be undefined, so refresh this only after isComplete has passed, as ngOnInit
   * does.
   */
  protected readonly trend = new Latest(() => this.rankings.trend(this.filter()!));
  protected readonly months = computed(() => {
    const rows = this.trend.value() ?? [];
    // The shares come back in the order of the rows, and the index ties each month to its share
    // and level.
    const shares = sharesOf(rows, 'sales_volume_month');
    return rows.map((row, index) => ({ ...row, share: shares[index], level: levelOf(shares[index]) }));
  });

  ngOnInit(): void {
    // The inputs are set by now; in the constructor they would still hold their defaults.
    if (this.isComplete()) void this.trend.refresh();
  }

  ionViewDidEnter(): void {
    if (!this.isComplete()) void this.leave({ fallback: 'ReportSalesPage' });
  }
}
