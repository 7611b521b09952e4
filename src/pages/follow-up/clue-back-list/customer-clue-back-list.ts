import { Component, computed, inject, signal, type OnInit } from '@angular/core';
import { PageHeader } from '@app/components/page/page-header';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { CustomerClueBackItemComponent } from '@app/components/schedule/customer-clue-back-item';
import { ListLoader } from '@app/core/lists/list-loader';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { SysInfo } from '@app/core/server/sys-info';
import { levelText } from '@app/domain/customer/intent-level';
import { groupByDay, type ScheduleEntry } from '@app/domain/schedule/schedule';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { Condition } from '@app/domain/server/conditions';
import { today } from '@app/domain/time/days';

type Menu = ListFilterButton & { name: 'type' | 'back_intent_level' | 'back_visitor_level' };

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
const levelMenu: Menu = {
  type: 'menu',
  name: 'back_intent_level',
  title: '意向级别',
  options: [
    { label: '全部意向', value: '', default: true },
    ...['H', 'A', 'B', 'C', 'N', '失效'].map((value) => ({ label: levelText(value), value })),
  ],
};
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
})
export class CustomerClueBackListPage implements OnInit {
  private readonly api = inject(Api);
  private readonly pages = inject(PageOpener);
  private readonly sysInfo = inject(SysInfo);

  protected readonly filterButtons = signal([statusMenu, levelMenu, chanceMenu([])]);
  private readonly filter: Record<Menu['name'], unknown> = {
    type: 'plan',
    back_intent_level: '',
    back_visitor_level: '',
  };

  protected readonly schedule = new ListLoader(async (pageNo) => {
    const { type, ...levels } = this.filter;
    const chosen = Object.entries(levels).filter(([, value]) => value);
    const condition = { ...Object.fromEntries(chosen), ...statusConditions[String(type)] };
    const { data, totalSize } = await this.api.get<ScheduleEntry[]>(ApiEndpoints.Crm.MyCalendar, {
      jsonData: JSON.stringify(condition),
      pageNo,
      pageSize: 20,
      sort: 'intent_level asc',
    });
    return { rows: data ?? [], total: totalSize };
  });

  /** Days and follow-ups in one list. */
  protected readonly rows = computed(() =>
    groupByDay(this.schedule.list(), today()).flatMap(({ title, list }) => [
      { title },
      ...list.map((entry) => ({ entry })),
    ]),
  );

  ngOnInit(): void {
    void this.refresh();
  }

  ionViewWillEnter(): void {
    this.sysInfo
      .getCustomerBaseData()
      .then(({ visitorLevel }) =>
        this.filterButtons.set([statusMenu, levelMenu, chanceMenu(visitorLevel ?? [])]),
      )
      .catch(this.api.defaultCatchHandler);
  }

  private readonly refresh = () => this.schedule.reload();

  protected onMenuChange({ target, value }: MenuChange<Menu>): void {
    this.filter[target.name] = value;
    void this.schedule.ask();
  }

  protected goDetail(customer: ScheduleEntry): void {
    this.pages.modal('CustomerDynamicFollowEditPage', { customer, callback: this.refresh });
  }
}
