import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { listOutline } from 'ionicons/icons';
import { CalendarComponent } from '@app/components/schedule/calendar';
import { FeedbackItemComponent } from '@app/components/schedule/feedback-item';
import { Latest } from '@app/core/server/latest';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import type { ScheduleDayCount, ScheduleEntry } from '@app/domain/schedule/schedule';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { today } from '@app/domain/text/dates';

/** The user's open follow-ups: how many on each day, and those of the chosen one. */
@Component({
  selector: 'page-tab-calendar',
  imports: [
    CalendarComponent,
    FeedbackItemComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './tab-calendar.html',
  styleUrl: './tab-calendar.scss',
  host: { '(tabViewDidEnter)': 'reload()' },
})
export class TabCalendarPage {
  private readonly api = inject(Api);
  private readonly loading = inject(LoadingIndicator);
  private readonly pages = inject(PageOpener);
  protected readonly listIcon = listOutline;

  protected readonly todayDate = signal(today());
  protected readonly counts = new Latest<ScheduleDayCount[]>([], async () => {
    const jsonData = JSON.stringify({ real_back_time__isnull: true });
    return (
      (await this.api.post<ScheduleDayCount[]>(ApiEndpoints.Crm.MyCalendarCount, { jsonData })).data ?? []
    );
  });
  protected readonly todayOrders = new Latest<ScheduleEntry[] | undefined>(undefined, async () => {
    const day = this.todayDate();
    const jsonData = JSON.stringify({
      plan_back_time__gte: `${day} 00:00:00`,
      plan_back_time__lte: `${day} 23:59:59`,
      real_back_time__isnull: true,
    });
    const parameters = { jsonData, pageSize: 1000 };
    return (await this.api.post<ScheduleEntry[]>(ApiEndpoints.Crm.MyCalendar, parameters)).data ?? [];
  });

  ionViewWillEnter(): void {
    void this.reload();
  }

  protected async reload(): Promise<void> {
    await Promise.all([this.counts.refresh(), this.todayOrders.refresh()]);
  }

  protected selectDay(day: string): void {
    this.todayDate.set(day);
    this.todayOrders.forget();
    void this.todayOrders.refresh().finally(this.loading.show());
  }

  protected goList(): Promise<void> {
    return this.pages.pushOnRoot('CustomerClueBackListPage');
  }
}
