/*
 * Lets a supervisor page through customers or follow-ups in three tabs and submit one check result
 * for the ticked rows. Each tab has its own loader, and the type, the chosen seller and the tab's
 * condition together form its request. A change of type or seller goes through `ask`, which drops
 * the ticks and the rows before it loads again. Loading the open tab starts the others, while
 * switching tabs merely changes which loader `rows` points to.
 */
import { Component, computed, inject, input, linkedSignal, signal, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { ListContent } from '@app/components/page/list-content';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { pickMaintainer } from '@app/components/staff/pick';
import { Customers } from '@app/core/customer/customers';
import { VisitCounters } from '@app/core/customer/visit-counters';
import { whenChanged } from '@app/core/lists/changes';
import { ListLoader } from '@app/core/lists/list-loader';
import { Selection } from '@app/core/lists/selection';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Popedoms } from '@app/core/session/popedoms';
import { Session } from '@app/core/session/session';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { chooseMaintainer } from '@app/domain/customer/maintainer';
import type { CheckResult, CheckRow } from '@app/domain/customer/visit-summary';
import { CheckItem } from './check-item';

/**
 * The keys serve as tab keys and as keys of `lists` too, so a new condition also needs an entry in
 * both.
 */
const conditions = {
  isnull: { check_time__isnull: true },
  notnull: { check_time__notnull: true },
  异常: { object_check_result__eq: '异常' },
};

type Tab = keyof typeof conditions;

const tabs: { key: Tab; title: string }[] = [
  { key: 'isnull', title: '待检查' },
  { key: 'notnull', title: '已检查' },
  { key: '异常', title: '异常检查' },
];

/** Where a supervisor looks through new customers and follow-ups, and marks many of them at once. */
@Component({
  selector: 'page-customer-check-list',
  imports: [
    CheckItem,
    EmptyListView,
    FormsModule,
    IonButton,
    IonFooter,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    ListContent,
    LongList,
    PageHeader,
    TabBarComponent,
  ],
  templateUrl: './check-list.html',
  styleUrl: './check-list.scss',
})
export class CustomerCheckListPage implements OnInit {
  private readonly service = inject(Customers);
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();

  readonly customerType = input<number>();

  protected readonly skipLevel = inject(Popedoms).isHasPopedom(PopedomCodes.Crm.SkipLevel);
  /** What this user may check. */
  protected readonly types = inject(VisitCounters)
    .types()
    .filter(({ group }) => group === '检查');
  /**
   * Starts with the type that the opener named if this user may check it, or else with the first
   * permitted one, and is undefined if there is none. `selectType` can overwrite it until
   * `customerType` or its source changes.
   */
  protected readonly type = linkedSignal(
    () => (this.types.find(({ type }) => type === this.customerType()) ?? this.types.at(0))?.type,
  );

  /**
   * Type 8 is the one whose rows are follow-ups; it decides which id identifies a row.
   */
  protected readonly isFollowUps = computed(() => this.type() === 8);
  /**
   * The type is read at each call, so the same row gets another id after a change of type. `ask`
   * therefore clears ticks and rows together. This field must stand above `lists` and `selection`,
   * which take it while they are being created.
   */
  private readonly idOf = ({ back_id, object_id }: CheckRow) => (this.isFollowUps() ? back_id : object_id);

  protected readonly tabs = tabs;
  protected readonly tab = signal<Tab>('isnull');

  /** The chosen seller. At first there is none: the user's own name shows, but the rows aren't filtered by it. */
  private readonly choice = signal<{ label: string; maintainerId?: string } | undefined>(undefined);
  protected readonly seller = computed(
    () => this.choice()?.label ?? (this.session.user()?.extend.userName || '维系人'),
  );

  private readonly lists: Record<Tab, ListLoader<CheckRow>> = {
    isnull: this.makeList('isnull'),
    notnull: this.makeList('notnull'),
    异常: this.makeList('异常'),
  };
  /**
   * Returns the loader and not its rows, so callers can also renew it or wait for it.
   */
  protected readonly rows = computed(() => this.lists[this.tab()]);
  /**
   * The ticks apply to the rows of the open tab, which is why `show` clears them when the tab
   * changes.
   */
  protected readonly selection = new Selection(
    computed(() => this.rows().list()),
    this.idOf,
  );
  /** Whether the next tap on the button ticks all rows or none. Rows that were ticked one by one don't change that. */
  protected readonly allButton = signal(true);

  constructor() {
    // The open tab is enough here, since its first page renews the others as well.
    whenChanged('customers', () => this.rows().renew());
  }

  ngOnInit(): void {
    void this.ask();
  }

  /** The list of the open tab loads those of the other tabs too, so that changing tabs needs no waiting. */
  private makeList(tab: Tab): ListLoader<CheckRow> {
    return new ListLoader<CheckRow>((pageNo) => {
      // The test ends the chain: a loader that was started by `bringOthers` belongs to a tab that
      // isn't open, so it starts no further ones.
      if (tab === this.tab()) this.bringOthers(pageNo);
      const maintainerId = this.choice()?.maintainerId;
      const condition = {
        ...conditions[tab],
        ...(maintainerId && { maintainer_id__like: maintainerId }),
      };
      // A full page has 100 rows, so that many can be ticked at once after a single load.
      return this.service.toVisit(this.type()!, condition, { pageNo, pageSize: 100 });
    }, this.idOf);
  }

  private bringOthers(pageNo: number): void {
    for (const { key } of tabs.filter((other) => other.key !== this.tab())) {
      // The others follow the open list: its page 1 renews them quietly, and a later page makes
      // each of them load its own next page.
      void (pageNo === 1 ? this.lists[key].renew({ isQuiet: true }) : this.lists[key].next());
    }
  }

  /** The old rows are removed at once, because they would be wrong under the new filter. */
  private async ask(): Promise<void> {
    // Without a permitted type there is nothing to ask for, and the lists stay as they are.
    if (!this.type()) return;
    this.unselect();
    for (const list of Object.values(this.lists)) list.clear();
    // Asking for the open list is sufficient, because its loader brings in the other two.
    await this.rows().change();
  }

  protected unselect(): void {
    this.selection.clear();
    this.allButton.set(true);
  }

  protected show(tab: TabKey): void {
    // A tap on the tab that is already open keeps the ticks.
    if (tab === this.tab()) return;
    this.tab.set(tab as Tab);
    this.unselect();
  }

  protected selectType(type: number): void {
    // The type is looked up among the permitted ones, so another number gives undefined and `ask`
    // then loads nothing.
    this.type.set(this.types.find((known) => known.type === type)?.type);
    void this.ask();
  }

  protected async select(): Promise<void> {
    const answer = await pickMaintainer(this.pages);
    const user = this.session.user();
    // Closing the picker without an answer leaves the filter and the ticks untouched.
    if (!answer || !user) return;
    this.choice.set(chooseMaintainer(answer, user.extend.userId));
    await this.ask();
  }

  protected async selectAll(): Promise<void> {
    // Ticking waits for the rows. If they can't be had, nothing is ticked and the button keeps its
    // meaning.
    if (!(await this.work.has(this.rows()))) return;
    this.selection.selectAll();
    this.allButton.set(false);
  }

  protected async submissionCheck(result: CheckResult): Promise<void> {
    // Type and rows are read together before the work begins, so the request can't combine rows of
    // one type with another.
    const [type, rows] = [this.type()!, this.selection.rows()];
    const done = await this.work.run(() => this.service.check(type, rows, result));
    // Without success the ticks remain, so the user can submit the same rows again.
    if (!done) return;
    this.unselect();
    this.toasts.show('检查完成');
  }

  protected goDetail(customer: CheckRow): Promise<void> {
    return this.pages.push('CustomerDetailPage', { customer });
  }
}
