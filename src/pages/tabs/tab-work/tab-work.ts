/*
 * Gathers the home screen from three independent answers, the report, today's follow-ups and the
 * waiting approvals, and from the stored settings for apps and notices. Entering the page
 * refreshes all of them, while waking only lets the answers follow up. Counters, dials and lists
 * are derived from these by signals, so they redraw as each part arrives. The number of waiting
 * approvals also goes to the application's icon.
 */
import { Component, computed, effect, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import type { RefresherCustomEvent } from '@ionic/angular';
import { settingsOutline, statsChartOutline } from 'ionicons/icons';
import { ApprovalOpener } from '@app/components/approval/approval-opener';
import { PageHeader } from '@app/components/page/page-header';
import { AutoAvatarComponent } from '@app/components/staff/auto-avatar';
import { DateFormatPipe } from '@app/components/text/pipes';
import { ProgressGauge, type GaugeTexts } from '@app/components/chart/progress-gauge';
import { AnswerView } from '@app/components/page/answer-view';
import { FeedbackItemComponent } from '@app/components/follow-up/feedback-item';
import { Approvals } from '@app/core/approval/approvals';
import type { DashboardApp, DashboardNotice } from '@app/core/config/dashboard-defaults';
import { SettingKeys } from '@app/core/config/setting-keys';
import { Settings } from '@app/core/config/settings';
import { VisitCounters } from '@app/core/customer/visit-counters';
import { Latest } from '@app/core/server/latest';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { PageName } from '@app/core/navigation/page-registry';
import { HomeReport } from '@app/core/report/home-report';
import { Schedules } from '@app/core/schedule/schedules';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { completionPercent, type HomeSaleReport } from '@app/domain/report/home-sale-report';
import { openOn } from '@app/domain/schedule/schedule';
import { today } from '@app/domain/time/days';

/**
 * The counters in the order in which they show, each with the report field that it reads.
 */
const counters: { title: string; field: keyof HomeSaleReport }[] = [
  { title: '月意向', field: 'purpose_quantity' },
  { title: '月订车', field: 'order_quantity' },
  { title: '月交车', field: 'delivery_quantity' },
  { title: '月战败', field: 'defeat_quantity' },
  { title: '月潜在', field: 'month_potential_customer_quantity' },
];

/** The first screen of the day: the month's figures, the apps, today's follow-ups and the documents that wait. */
@Component({
  selector: 'page-tab-work',
  imports: [
    PageHeader,
    AnswerView,
    AutoAvatarComponent,
    DateFormatPipe,
    FeedbackItemComponent,
    IonButton,
    IonContent,
    IonIcon,
    IonRefresher,
    IonRefresherContent,
    ProgressGauge,
  ],
  templateUrl: './tab-work.html',
  styleUrl: './tab-work.scss',
  host: { '(tabViewDidEnter)': 'ionViewWillEnter()', '(tabViewDidWake)': 'follow()' },
})
export class TabWorkPage {
  private readonly approvals = inject(Approvals);
  private readonly opener = inject(ApprovalOpener);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly homeReport = inject(HomeReport);
  private readonly schedules = inject(Schedules);
  private readonly settings = inject(Settings);
  private readonly sysInfo = inject(SysInfo);
  protected readonly reportIcon = statsChartOutline;
  protected readonly settingsIcon = settingsOutline;

  /** A reply without figures leaves the known ones as they are. If none are known yet, it counts as a failure. */
  protected readonly report: Latest<HomeSaleReport> = new Latest<HomeSaleReport>(
    async () => (await this.homeReport.get()) ?? this.report.value() ?? Promise.reject(),
  );
  /**
   * The day is worked out within the request, so a refresh after midnight asks for the new day.
   */
  protected readonly calendarList = new Latest(async () => (await this.schedules.find(openOn(today()))).rows);
  protected readonly approvingList = new Latest(() => this.approvals.waiting());
  /**
   * Whatever is listed here takes part in both `refresh` and `follow`, so a further answer needs
   * adding here to be kept up to date.
   */
  private readonly answers = [this.report, this.calendarList, this.approvingList];

  /**
   * A dash means that no report is known yet, whereas 0 means that the report has come without a
   * value for that field.
   */
  protected readonly monthlyMagazine = computed(() => {
    const report = this.report.value();
    return counters.map(({ title, field }) => ({ title, value: report ? (report[field] ?? 0) : '–' }));
  });
  /**
   * Unlike the counters, the dials show zeros before the first report, because a gauge needs a
   * number to draw.
   */
  protected readonly dials = computed(() => {
    const report = this.report.value() ?? {};
    const dial = (title: string, period: 'month' | 'year') => {
      // The period completes the field name: 'month' reads `month_completion_rate`, and likewise
      // for the quantities below.
      const current = report[`${period}_completion_rate`] ?? 0;
      const sold = report[`${period}_sale_quantity`] ?? 0;
      const target = report[`${period}_target_quantity`] ?? 0;
      // With 12 sold and a target of 30, the last line reads 完成量：12/30.
      const texts: GaugeTexts = [title, `${completionPercent(current)}%`, `完成量：${sold}/${target}`];
      return { current, texts };
    };
    return [dial('月目标完成率', 'month'), dial('年目标完成率', 'year')];
  });

  /** Empty until the settings have been read, so that nothing shows that the user has hidden. */
  private readonly storedApps = signal<readonly DashboardApp[]>([]);
  /**
   * An app shows only if it passes the permission filter and is enabled in the settings.
   */
  protected readonly apps = computed(() =>
    this.popedoms.popedomFilter<'popedom', DashboardApp>(this.storedApps()).filter((app) => app.enable),
  );
  /**
   * Empty at first for the same reason as the apps.
   */
  private readonly storedNotices = signal<readonly DashboardNotice[]>([]);
  protected readonly noticeList = computed(() => this.storedNotices().filter((notice) => notice.enable));

  constructor() {
    // Loaded early, because `CustomerIndexPage` begins with these counters.
    void inject(VisitCounters).prepare();
    // Runs again whenever the list of waiting approvals changes, so the badge needs no call from
    // the refreshing methods.
    effect(() => {
      const waiting = this.approvingList.value()?.length;
      // Undefined means not loaded yet and leaves the badge alone, while 0 is passed on. A badge
      // that can't be set is ignored, as the page works without it.
      if (waiting !== undefined) this.sysInfo.setApplicationIconBadgeNumber(waiting).catch(() => undefined);
    });
  }

  /**
   * Reached through Ionic's hook and through `tabViewDidEnter`. The settings are read anew each
   * time, so changes made on the personalising page show on return.
   */
  ionViewWillEnter(): void {
    void this.refresh();
    void this.readSettings();
  }

  private async readSettings(): Promise<void> {
    const { APPS, NOTICE } = SettingKeys.DASHBOARD;
    // Both are read at once and stored only when both have come, so if either fails, the apps and
    // notices shown before stay.
    const [apps, notices] = await Promise.all([
      this.settings.getWithMerge<DashboardApp[]>(APPS, 'title'),
      this.settings.get<DashboardNotice[]>(NOTICE),
    ]);
    this.storedApps.set(apps);
    this.storedNotices.set(notices);
  }

  /**
   * An arrow function in a field, not a method, because `goApproval` passes it on as a callback
   * and it must keep its `this`.
   */
  protected readonly refresh = async (): Promise<void> => {
    // The requests run side by side, and the promise is fulfilled once the slowest is done.
    await Promise.all(this.answers.map((answer) => answer.refresh()));
  };

  /**
   * Nothing waits for these, so each part of the screen updates on its own.
   */
  protected follow(): void {
    for (const answer of this.answers) void answer.follow();
  }

  /**
   * Gives no text until the list has loaded, so an unknown count isn't mistaken for none:
   * undefined gives '', an empty list 0项 and three rows 3项.
   */
  protected countOf(list: Latest<readonly unknown[]>): string {
    const rows = list.value();
    return rows ? `${rows.length}项` : '';
  }

  protected doRefresh(event: RefresherCustomEvent): void {
    void this.refresh();
    // The pull indicator closes after half a second, however long the answers take. They fill in
    // later by themselves.
    setTimeout(() => void event.target.complete(), 500);
  }

  protected goPage(page: PageName): Promise<void> {
    return this.pages.pushOnRoot(page);
  }

  protected personalise(): Promise<void> {
    return this.pages.push('SettingCustomerPage');
  }

  protected goApproval(approval: ApprovalIndex): Promise<void> {
    // Passes on the refresh, so the opener can have this page's figures and lists reloaded.
    return this.opener.open(approval, { refreshCallback: this.refresh });
  }
}
