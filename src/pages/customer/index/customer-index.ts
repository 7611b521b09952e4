/*
 * Offers the ways into the customer lists that the user has rights for, and below them the
 * counters of customers who need attention. Entries are filtered by right, and counters are
 * gathered into groups, of which only complete ones with rows are shown. The counters live in
 * `VisitCounters` and outlast the page, so the two Ionic hooks decide when to load: before the
 * transition if something is missing, after it if all is known.
 */
import { Component, computed, inject } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import {
  alarmOutline,
  checkmarkDoneOutline,
  chevronForward,
  earthOutline,
  mapOutline,
  peopleOutline,
  warningOutline,
} from 'ionicons/icons';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { MaintainCustomersComponent } from '@app/components/customer/maintain-customers';
import { VisitCounters } from '@app/core/customer/visit-counters';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { PageName } from '@app/core/navigation/page-registry';
import { Latest } from '@app/core/server/latest';
import { Popedoms } from '@app/core/session/popedoms';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { VisitSummaryType } from '@app/domain/customer/visit-summary';

const { Crm } = PopedomCodes;

/**
 * `popedom` is the right that an entry needs, and `page` the target that `goDetail` opens.
 */
interface Entry {
  title: string;
  icon: string;
  page: PageName;
  popedom: string;
}

/**
 * The list and the map need the same right, so they appear or vanish together.
 */
const entries: Entry[] = [
  { title: '我的客户', icon: peopleOutline, page: 'CustomerListPage', popedom: Crm.MyCustomer },
  { title: '公海客户', icon: earthOutline, page: 'CustomerPublicPage', popedom: Crm.PublicCustomer },
  { title: '客户地图', icon: mapOutline, page: 'CustomerMapPage', popedom: Crm.MyCustomer },
];

/**
 * The titles are also keys: counter types are assigned to a group by them, and `goPage` compares
 * with the same texts. Changing one here alone would leave its group empty and hidden.
 */
const groups = [
  { title: '预警', icon: warningOutline },
  { title: '提醒', icon: alarmOutline },
  { title: '检查', icon: checkmarkDoneOutline },
] as const;

/** The entry to everything about customers: their lists, and how many customers need attention. */
@Component({
  selector: 'page-customer-index',
  imports: [AnswerView, PageHeader, IonBadge, IonContent, IonIcon],
  templateUrl: './customer-index.html',
  styleUrl: './customer-index.scss',
})
export class CustomerIndexPage {
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly visitCounters = inject(VisitCounters);
  protected readonly arrow = chevronForward;

  protected readonly entries = computed(() => this.popedoms.popedomFilter<'popedom', Entry>(entries));

  protected readonly groups = computed(() => {
    const counters = this.visitCounters.counters();
    return groups
      .map((group) => {
        const types = this.visitCounters.types().filter(({ group: title }) => title === group.title);
        // `every` comes first, so `hasRows` is never read from a counter that hasn't come. With
        // two types of which one is known, the group stays hidden. A group without types passes
        // `every` but fails `some`, so it is hidden too.
        const isShown =
          types.every(({ type }) => counters[type]) && types.some(({ type }) => counters[type].hasRows);
        // The total falls back to 0 because this also runs for groups that aren't complete yet.
        // Types with a total of 0 are then dropped: totals of 4 and 0 leave one type.
        const counted = types.map((type) => ({ ...type, total: counters[type.type]?.total ?? 0 }));
        return { ...group, isShown, types: counted.filter(({ total }) => total) };
      })
      .filter(({ isShown }) => isShown);
  });

  /** `VisitCounters` keeps the counters, so those that are known already show at once. */
  protected readonly answer = new Latest(() => this.visitCounters.load());
  /**
   * Stricter than `isShown`, as it needs a counter for every type of all groups. The result is
   * also true if there are no types.
   */
  protected readonly isComplete = computed(() => {
    const counters = this.visitCounters.counters();
    return this.visitCounters.types().every(({ type }) => counters[type]);
  });

  /**
   * Remembers the state at the start of the transition, for `ionViewDidEnter` to act on.
   */
  private wasComplete = false;

  constructor() {
    void this.pages.prepare('CustomerListPage', 'RemindListPage');
  }

  ionViewWillEnter(): void {
    // Exactly one of the two hooks loads. If `ionViewDidEnter` asked `isComplete` again, a load
    // that had finished during the transition would be followed at once by a second one.
    this.wasComplete = this.isComplete();
    if (!this.wasComplete) void this.answer.refresh();
  }

  /** Known counters are renewed only now, because so many requests would make the page stutter while it slides in. */
  ionViewDidEnter(): void {
    if (this.wasComplete) void this.answer.refresh();
  }

  protected goDetail({ page }: Entry): Promise<void> {
    return this.pages.push(page);
  }

  /**
   * Warnings open a component directly, and reminders a page by name, both with the `skipLevel`
   * right. Whatever remains goes to the check list, which gets only the type.
   */
  protected goPage({ type, group }: VisitSummaryType): Promise<void> {
    const parameters = { customerType: type, skipLevel: this.popedoms.isHasPopedom(Crm.SkipLevel) };
    if (group === '预警') return this.pages.push(MaintainCustomersComponent, parameters);
    if (group === '提醒') return this.pages.push('RemindListPage', parameters);
    return this.pages.push('CustomerCheckListPage', { customerType: type });
  }
}
