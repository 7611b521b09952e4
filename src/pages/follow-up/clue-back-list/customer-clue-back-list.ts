/*
 * Lists planned follow-ups under day titles, filtered by status, intent level and chance.
 * `schedule` keeps the chosen filter values as its question and turns them into a server condition
 * for each page of 20. `rows` adds the day titles relative to `day`, which `wake` moves on when
 * the date has changed. Changes to customers renew the list quietly, so the rows can follow a
 * finished report.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { PageHeader } from '@app/components/page/page-header';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { CustomerClueBackItemComponent } from '@app/components/follow-up/customer-clue-back-item';
import { AskedList } from '@app/core/lists/asked-list';
import { whenChanged } from '@app/core/lists/changes';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Schedules } from '@app/core/schedule/schedules';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { levelText } from '@app/domain/customer/intent-level';
import type { ScheduleEntry } from '@app/domain/follow-up/schedule-entry';
import { withDayTitles } from '@app/domain/schedule/schedule';
import { withoutEmpty, type Condition } from '@app/domain/server/conditions';
import { today } from '@app/domain/time/days';

/**
 * The names are the fields of the question in `schedule`, so a menu's choice can be stored under
 * its own name.
 */
type Menu = ListFilterButton & { name: 'type' | 'back_intent_level' | 'back_visitor_level' };

/**
 * The keys are the values of `statusMenu`. A follow-up counts as finished once it has a
 * `real_back_time`.
 */
const statusConditions: Record<string, Condition> = {
  all: {},
  plan: { real_back_time__isnull: true },
  finished: { real_back_time__notnull: true },
};

const statusMenu: Menu = {
  type: 'menu',
  name: 'type',
  title: '跟进状态',
  options: [
    { label: '所有状态', value: 'all' },
    { label: '待跟进', value: 'plan', default: true },
    { label: '已跟进', value: 'finished' },
  ],
};
/**
 * The empty value stands for no filter and is removed before the request.
 */
const levelMenu: Menu = {
  type: 'menu',
  name: 'back_intent_level',
  title: '意向级别',
  options: [
    { label: '全部意向', value: '', default: true },
    ...['H', 'A', 'B', 'C', 'N', '失效'].map((value) => ({ label: levelText(value), value })),
  ],
};
/**
 * A function, because the chances come from the server's base data, unlike the fixed options of
 * the other menus.
 */
const chanceMenu = (chances: readonly string[]): Menu => ({
  type: 'menu',
  name: 'back_visitor_level',
  title: '成交概率',
  options: [
    { label: '全部概率', value: '', default: true },
    ...chances.map((value) => ({ label: value, value })),
  ],
});

/** The user's follow-ups by the day that they are planned for, the most promising customers first. */
@Component({
  selector: 'page-customer-clue-back-list',
  imports: [PageHeader, CustomerClueBackItemComponent, ListContent, ListFilterBarComponent, LongList],
  templateUrl: './customer-clue-back-list.html',
  styleUrl: './customer-clue-back-list.scss',
  host: { '(document:visibilitychange)': 'wake()' },
})
export class CustomerClueBackListPage {
  private readonly pages = inject(PageOpener);
  private readonly schedules = inject(Schedules);
  private readonly sysInfo = inject(SysInfo);

  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  /**
   * Until the base data arrives the chance menu offers its first option alone; it is then built
   * again with the rest.
   */
  protected readonly filterButtons = computed(() => [
    statusMenu,
    levelMenu,
    chanceMenu(this.baseData.value()?.visitorLevel ?? []),
  ]);

  /**
   * The first question has to agree with the default of `statusMenu`, or the bar would show
   * another status than the one asked for.
   */
  protected readonly schedule = new AskedList({
    question: { type: 'plan' } as Partial<Record<Menu['name'], unknown>>,
    load: ({ type, back_intent_level, back_visitor_level }, pageNo) => {
      // Choosing 'finished', level 'A' and an empty chance gives `{ back_intent_level: 'A',
      // real_back_time__notnull: true }`.
      const levels = withoutEmpty({ back_intent_level, back_visitor_level });
      const condition = { ...levels, ...statusConditions[String(type)] };
      return this.schedules.find(condition, { pageNo, pageSize: 20, sort: 'intent_level asc' });
    },
  });
  /**
   * A signal, because `today()` by itself wouldn't tell `rows` that the date has changed.
   */
  private readonly day = signal(today());
  protected readonly rows = computed(() => withDayTitles(this.schedule.list(), this.day()));

  constructor() {
    void this.schedule.renew();
    // The first load above isn't quiet; this one is, since rows may already be on the screen.
    whenChanged('customers', () => this.schedule.renew({ isQuiet: true }));
  }

  ionViewWillEnter(): void {
    // Asked again at each entry, as the page can stay alive beneath others.
    void this.baseData.refresh();
  }

  /** Loads the new day's visits when the phone wakes on another day. */
  protected wake(): void {
    // The event also fires when the page is hidden, and waking on the same day needs no new load.
    if (document.hidden || this.day() === today()) return;
    this.day.set(today());
    void this.schedule.renew();
  }

  /**
   * The menu's name becomes the field to change: 'plan' from the status menu gives `{ type: 'plan'
   * }`.
   */
  protected onMenuChange({ target, value }: MenuChange<Menu>): void {
    void this.schedule.change({ [target.name]: value });
  }

  protected goDetail(customer: ScheduleEntry): void {
    this.pages.modal('CustomerDynamicFollowEditPage', { customer });
  }
}
