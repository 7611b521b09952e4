import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import dayjs, { type ManipulateType } from 'dayjs/esm';
import { add, caretDown } from 'ionicons/icons';
import { PageHeader } from '@app/components/page/page-header';
import type { DateChoices } from '@app/components/customer/advanced-search';
import { CustomerCardComponent } from '@app/components/customer/customer-card';
import { searchCustomers } from '@app/components/customer/pick';
import { TextingComponent } from '@app/components/customer/texting';
import { ItemSelectorComponent } from '@app/components/form/item-selector';
import { ListContent } from '@app/components/page/list-content';
import { LongList } from '@app/components/page/long-list';
import { SearchField } from '@app/components/page/search-field';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { Customers } from '@app/core/customer/customers';
import { ListLoader } from '@app/core/lists/list-loader';
import { BackKey } from '@app/core/navigation/back-key';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import { Session } from '@app/core/session/session';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import {
  buildCondition,
  inDisplayOrder,
  visitResultGroups,
  type VisitResultGroup,
} from '@app/domain/customer/customer-query';
import { customerTagRows, noTags } from '@app/domain/customer/customer-tag-rows';
import type { Condition } from '@app/domain/server/conditions';

/** The customers that the user looks after, or everybody's, in the groups of how it goes with them. */
@Component({
  selector: 'page-customer-list',
  imports: [
    PageHeader,
    CustomerCardComponent,
    FormsModule,
    IonButton,
    IonButtons,
    IonCheckbox,
    IonFooter,
    IonIcon,
    IonToolbar,
    ItemSelectorComponent,
    ListContent,
    LongList,
    SearchField,
    TabBarComponent,
  ],
  templateUrl: './customer-list.html',
  styleUrl: './customer-list.scss',
})
export class CustomerListPage implements OnInit {
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly service = inject(Customers);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();
  protected readonly addIcon = add;
  protected readonly arrow = caretDown;

  /** Leaves out whom one has followed up since: a count and a unit, such as "3month". */
  readonly screen = input<string>();

  private filter: Condition = {};
  private dateTime: DateChoices = {};
  private keyword = '';
  private skipLevel = false;
  private readonly queries = new Map<string, ReturnType<CustomerListPage['query']>>();

  protected readonly groups = visitResultGroups.map((group) => ({
    ...group,
    title: group.label,
    customers: new ListLoader<CustomerListRow>(
      (pageNo) => this.load(group, pageNo),
      (customer) => customer.object_id,
    ),
  }));
  protected readonly groupKey = signal<TabKey>(this.groups[0].key);
  protected readonly group = computed(() => this.groups.find(({ key }) => key === this.groupKey())!);
  protected readonly shown = computed(() => inDisplayOrder(this.group().customers.list()));

  protected readonly isShowTag = signal(false);
  protected readonly tagRows = signal(customerTagRows({}));
  protected readonly tags = noTags();

  protected readonly isAlter = signal(false);
  private readonly ticked = signal<readonly CustomerListRow[]>([]);
  /** In the order in which they were ticked. What a reload has replaced is selected no more. */
  protected readonly selected = computed(() => {
    const rows = new Set(this.group().customers.list());
    return this.ticked().filter((customer) => rows.has(customer));
  });
  protected readonly isAllSelected = computed(
    () => this.shown().length > 0 && this.shown().every((customer) => this.selected().includes(customer)),
  );

  constructor() {
    inject(BackKey).guard(this.isShowTag, () => this.isShowTag.set(false));
  }

  async ngOnInit(): Promise<void> {
    try {
      const { userId } = (await this.session.init()).extend;
      this.skipLevel = this.popedoms.isHasPopedom(PopedomCodes.Crm.SkipLevel);
      this.filter = { maintainer_id__like: userId, isAll: this.skipLevel, ...this.sinceScreen() };
      await this.initData();
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  ionViewWillEnter(): void {
    this.sysInfo
      .getCrmConst()
      .then((constants) => this.tagRows.set(customerTagRows(constants)))
      .catch(this.api.defaultCatchHandler);
  }

  private sinceScreen(): Condition {
    const [count, unit] = [this.screen()?.slice(0, 1), this.screen()?.slice(1)];
    if (!count || unit === 'days') return {};
    const since = dayjs().subtract(Number(count), unit as ManipulateType);
    return { real_back_date__gte: since.format('YYYY-MM-DD') };
  }

  private query(group?: VisitResultGroup) {
    const userId = this.session.user()?.extend.userId ?? '';
    const filter = buildCondition(this.filter, this.tags, userId, group);
    return { filter, pageSize: 20, sort: '', keyword: this.keyword || undefined };
  }

  /** Further pages continue the first one, whatever was chosen meanwhile without loading the group anew. */
  private load(group: VisitResultGroup, pageNo: number) {
    const query = (pageNo > 1 && this.queries.get(group.key)) || this.query(group);
    this.queries.set(group.key, query);
    return this.service.mine({ ...query, pageNo });
  }

  /** Every group's first page at once. A group that is reloaded meanwhile keeps what it gets. */
  private readonly initData = async (): Promise<void> => {
    const seeds = this.groups.map((group) => ({ group, seed: group.customers.awaitSeed() }));
    for (const group of this.groups) this.queries.set(group.key, this.query(group));
    try {
      const firstPages = await this.service.mineByResult({ ...this.query(), pageNo: 1 });
      for (const { group, seed } of seeds) {
        const { rows = [], total } = firstPages.get(group.key) ?? {};
        seed(rows, total);
      }
    } catch (failure) {
      for (const { seed } of seeds) seed();
      await this.api.defaultCatchHandler(failure);
    }
  };

  protected readonly refresh = (): Promise<void> => {
    this.isShowTag.set(false);
    return this.group().customers.reload();
  };

  /** With the conditions as they are now. */
  protected ask(): Promise<void> {
    this.isShowTag.set(false);
    return this.group().customers.ask();
  }

  protected search(keyword: string): void {
    this.keyword = keyword;
    void this.ask();
  }

  protected segmentChanged(key: TabKey): void {
    this.groupKey.set(key);
    this.ticked.set([]);
  }

  protected async toAdvancedSearch(): Promise<void> {
    const { filter: value, dateTime, skipLevel } = this;
    const search = await searchCustomers(this.pages, { value, dateTime, skipLevel });
    if (!search) return;
    this.filter = search.data;
    this.dateTime = search.dateType;
    await this.ask();
  }

  protected goDetail(customer: CustomerListRow): void {
    if (this.isAlter()) return this.toggle(customer);
    void this.pages.push('CustomerDetailPage', { customer, afterUpdate: this.refresh });
  }

  protected goAddCustomer(): Promise<void> {
    const callback = async (customer: CustomerListRow) => {
      await this.initData();
      await this.pages.push('CustomerDetailPage', { customer, afterUpdate: this.refresh });
    };
    return this.pages.push('CustomerEditPage', { callback });
  }

  protected toggle(customer: CustomerListRow): void {
    const selected = this.selected();
    this.ticked.set(
      selected.includes(customer) ? selected.filter((other) => other !== customer) : [...selected, customer],
    );
  }

  protected allSelect(): void {
    this.ticked.set(this.isAllSelected() ? [] : this.shown());
  }

  protected sentMessage(): void {
    const customerList = this.selected();
    if (!customerList.length) return this.sayNothingSelected();
    this.pages.modal(TextingComponent, { customerList });
  }

  protected async toMaintainContact(): Promise<void> {
    // Both may change while the user thinks and the server works.
    const [selected, { customers }] = [this.selected(), this.group()];
    if (!selected.length) return this.sayNothingSelected();
    const question = '确认要放弃维系所选客户吗?';
    if ((await this.dialogs.ask('放弃维系', question, '取消', '确定')) !== '确定') return;
    if (!(await this.work.run(() => this.service.abandon(selected)))) return;
    this.toasts.show('放弃成功');
    this.isAlter.set(false);
    customers.clear();
    await customers.ask();
  }

  private sayNothingSelected(): void {
    this.toasts.show('您还没有选择任何客户');
  }
}
