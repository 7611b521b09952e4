/*
 * Shows sales counts, target gauges and a trend chart for one department and one vehicle type.
 * Both live in a single question signal, which the two loaders read when they run. Each filter
 * change goes through one method that updates the question, drops both answers and asks again. The
 * table, gauges and chart are computed from those answers, so they follow without further calls.
 */
import { Component, computed, inject, signal, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ChartView } from '@app/components/chart/chart-view';
import { ProgressGauge, type GaugeTexts } from '@app/components/chart/progress-gauge';
import { AnswerView } from '@app/components/page/answer-view';
import { ListFilterBarComponent, type ListFilterButton } from '@app/components/page/list-filter-bar';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { DataTable } from '@app/components/table/data-table';
import { SalesReports } from '@app/core/report/sales-reports';
import { Latest } from '@app/core/server/latest';
import { UnitOptions } from '@app/core/session/unit-options';
import { allUnits } from '@app/domain/company/station-options';
import { fullPercent } from '@app/domain/report/percentages';
import {
  battlePeriods,
  countNames,
  countTitles,
  strainTypes,
  targetOf,
  trendChart,
  trendUnits,
  type RealTimeQuestion,
} from '@app/domain/report/real-time-report';
import type { TableColumn } from '@app/domain/table/table-column';
import { today } from '@app/domain/time/days';

/** The sales of today, this week and this month, the targets, and the recent trend. */
@Component({
  selector: 'page-report-real-time',
  imports: [
    AnswerView,
    ChartView,
    DataTable,
    IonContent,
    ListFilterBarComponent,
    PageHeader,
    ProgressGauge,
    TabBarComponent,
  ],
  templateUrl: './report-real-time.html',
  styleUrl: './report-real-time.scss',
})
export class ReportRealTimePage implements OnInit {
  private readonly unitOptions = inject(UnitOptions);
  private readonly reports = inject(SalesReports);

  protected readonly typeUnits = strainTypes;
  protected readonly dateUnits = trendUnits;
  protected readonly periods = battlePeriods;
  /**
   * Read once when the page is created, so each redrawing of the chart works with the same day.
   */
  protected readonly time = today();

  /**
   * The loaders below read this signal only when they run, so it must be changed before they are
   * refreshed.
   */
  private readonly question = signal<RealTimeQuestion>({ department_id: '', vehicle_strain_type: '' });
  protected readonly report = new Latest(() => this.reports.realTime(this.question()));
  protected readonly trend = new Latest(() => this.reports.trend(this.question()));

  private readonly units = new Latest(() => this.unitOptions.options());
  /**
   * This button has no key, because it is the only one in the bar and its value goes straight to
   * refresh.
   */
  protected readonly buttons: ListFilterButton[] = [
    { type: 'select', title: allUnits, join: ' ', choices: this.units },
  ];

  /**
   * The rows are the fixed periods, and each count name adds a column that looks up its figure by
   * the period's key. A period or count that the report lacks shows as 0, but a missing report
   * shows as a dash.
   */
  protected readonly columns = computed((): TableColumn<(typeof battlePeriods)[number]>[] => {
    const report = this.report.value();
    return [
      { title: '时间', cell: ({ title }) => title, isText: true, width: 20 },
      ...countNames.map((name, index) => ({
        title: countTitles[index],
        // Until the report has come, 0 would look like a real figure.
        cell: ({ key }: { key: 'day' | 'week' | 'month' }) =>
          report ? String(report[key]?.[name] ?? 0) : '–',
        width: 20,
      })),
    ];
  });
  /**
   * Without a report the target is worked out from an empty object, so the gauge still has a rate
   * to draw, while its texts show a dash instead of figures. With 30 sold and a target of 40 the
   * last text reads 30/40.
   */
  protected readonly gauges = computed(() => {
    const report = this.report.value();
    const gauge = (title: string, period: 'month' | 'year') => {
      const { rate, sold, target } = targetOf(report ?? {}, period);
      const texts: GaugeTexts = report ? [title, fullPercent(rate), `${sold}/${target}`] : [title, '–', ''];
      return { rate, texts };
    };
    return [gauge('月目标', 'month'), gauge('年目标', 'year')];
  });

  protected readonly dateType = signal<TabKey>('day');
  /**
   * Reading the date type here means that another tab redraws the chart from the rows already
   * held, without asking the server. Until the trend has come there is no chart.
   */
  protected readonly chart = computed(() => {
    const rows = this.trend.value();
    return rows && trendChart(rows, String(this.dateType()), this.time);
  });

  ngOnInit(): void {
    this.units.prepare();
    this.ask({});
  }

  /** The choice gives a station and a department, but the server is only asked for the department, or for all. */
  protected refresh([, department_id = '']: string[]): void {
    // The first entry, the station, is skipped: 12 and 34 ask for department 34. With fewer than
    // two entries the default applies.
    this.ask({ department_id });
  }

  protected typeChanged(type: TabKey): void {
    this.ask({ vehicle_strain_type: String(type ?? '') });
  }

  /**
   * The only way the question changes. An empty change keeps the question and just loads, as on
   * the first call.
   */
  private ask(change: Partial<RealTimeQuestion>): void {
    this.question.update((question) => ({ ...question, ...change }));
    for (const answer of [this.report, this.trend]) {
      // The old answers are dropped before loading, so that figures of the former choice don't
      // stand under the new one. The two requests run side by side and neither waits for the
      // other.
      answer.forget();
      void answer.refresh();
    }
  }
}
