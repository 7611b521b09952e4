/*
 * Lays out one month of days with their counts and lets the user move to other months. The shown
 * month is separate from the selected day: browsing changes only `month`, while a new `selected`
 * from outside brings the calendar back to that day's month. Months and days are compared as
 * texts, which gives the right order because years, months and days have fixed widths.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs from 'dayjs/esm';
import { chevronBack, chevronForward } from 'ionicons/icons';
import { PageOpener } from '@app/core/navigation/page-opener';
import { monthDays, type ScheduleDayCount } from '@app/domain/schedule/schedule';
import { pickDate } from '../picker/pick';

const firstMonth = '2010-01';
const firstDay = `${firstMonth}-01`;

/** A calendar of one month with the number of things to do on each day. Days are texts, "YYYY-MM-DD". */
@Component({
  selector: 'calendar',
  imports: [IonIcon],
  templateUrl: './calendar.html',
  styleUrl: './calendar.scss',
})
export class CalendarComponent {
  private readonly pages = inject(PageOpener);
  protected readonly backIcon = chevronBack;
  protected readonly forwardIcon = chevronForward;
  protected readonly weekdays = [...'日一二三四五六'];

  readonly counts = input<readonly ScheduleDayCount[]>([]);
  readonly selected = input.required<string>();
  readonly today = input.required<string>();
  readonly onSelectedChange = output<string>();

  /**
   * Any change of `selected` resets the month, even to a day in the same month as before.
   */
  protected readonly month = linkedSignal(() => this.selected().slice(0, 7));
  /**
   * "2024-05" becomes "2024年05月".
   */
  protected readonly title = computed(() => this.month().replace('-', '年') + '月');
  protected readonly isFirst = computed(() => this.month() <= firstMonth);
  protected readonly days = computed(() => {
    const counts = new Map(this.counts().map(({ date, count }) => [date, count]));
    // Days before `firstDay` stay in the grid but are not offered, and a day missing from the
    // counts shows 0. The number loses its leading zero: "2024-05-07" gives "7".
    return monthDays(this.month()).map((date) => ({
      date,
      name: date === this.today() ? '今' : String(Number(date.slice(8))),
      count: counts.get(date) ?? 0,
      isOutside: !date.startsWith(this.month()),
      isOffered: date >= firstDay,
    }));
  });

  protected move(months: number): void {
    // Starting from the first of the month keeps the sum from being shortened to a month's last
    // day, and dayjs carries it over the year: "2024-12" plus 1 is "2025-01".
    const month = dayjs(`${this.month()}-01`).add(months, 'month').format('YYYY-MM');
    // A step to before the first month is ignored, so the month on the screen stays.
    if (month >= firstMonth) this.month.set(month);
  }

  protected async chooseMonth(): Promise<void> {
    const day = await pickDate(this.pages, { value: `${this.month()}-01`, unit: 'month', min: firstDay });
    // Without a picked day the month stays as it is.
    if (day) this.month.set(day.slice(0, 7));
  }
}
