import { Component, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { listOutline } from 'ionicons/icons';
import { PageHeader } from '@app/components/page/page-header';
import { CalendarComponent } from '@app/components/schedule/calendar';
import { AnswerView } from '@app/components/page/answer-view';
import { FeedbackItemComponent } from '@app/components/follow-up/feedback-item';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Schedules } from '@app/core/schedule/schedules';
import { Latest } from '@app/core/server/latest';
import type { ScheduleEntry } from '@app/domain/follow-up/schedule-entry';
import { openOn } from '@app/domain/schedule/schedule';
import { today } from '@app/domain/time/days';

/** The user's open follow-ups: how many on each day, and those of the chosen one. */
@Component({
  selector: 'page-tab-calendar',
  imports: [PageHeader, AnswerView, CalendarComponent, FeedbackItemComponent, IonButton, IonContent, IonIcon],
  templateUrl: './tab-calendar.html',
  styleUrl: './tab-calendar.scss',
  host: { '(tabViewDidEnter)': 'reload()', '(tabViewDidWake)': 'follow()' },
})
export class TabCalendarPage {
  private readonly pages = inject(PageOpener);
  private readonly schedules = inject(Schedules);
  protected readonly listIcon = listOutline;

  protected readonly today = signal(today());
  /** The chosen day. When a new day begins, a chosen today moves on with it; any other chosen day stays. */
  protected readonly todayDate = linkedSignal<string, string>({
    source: this.today,
    computation: (today, before) => (before && before.value !== before.source ? before.value : today),
  });
  protected readonly counts = new Latest(() => this.schedules.countByDay(openOn()));
  protected readonly todayOrders = new Latest(async () => {
    // If the calendar's numbers have failed to load, they are asked for again together with the rows.
    this.counts.retry();
    const { rows } = await this.schedules.find(openOn(this.todayDate()), { pageSize: 1000 });
    return rows;
  });
  /** The rows of the day chosen before stay until those of the new one have come or failed. */
  protected readonly orders = linkedSignal<readonly ScheduleEntry[] | undefined, readonly ScheduleEntry[]>({
    source: this.todayOrders.value,
    computation: (rows, before) => rows ?? (this.todayOrders.isLoading() ? before?.value : undefined) ?? [],
  });

  ionViewWillEnter(): void {
    void this.reload();
  }

  protected async reload(): Promise<void> {
    this.lookAtClock();
    await Promise.all([this.counts.refresh(), this.todayOrders.refresh()]);
  }

  protected follow(): void {
    this.lookAtClock();
    void this.counts.follow();
    void this.todayOrders.follow();
  }

  private lookAtClock(): void {
    const day = this.todayDate();
    this.today.set(today());
    if (day !== this.todayDate()) this.todayOrders.forget();
  }

  protected selectDay(day: string): void {
    this.todayDate.set(day);
    this.todayOrders.forget();
    void this.todayOrders.refresh();
  }

  protected goList(): Promise<void> {
    return this.pages.pushOnRoot('CustomerClueBackListPage');
  }
}
