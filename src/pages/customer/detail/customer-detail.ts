/*
 * Shows one customer in tabs and runs the actions that the user may take on him. The row handed
 * over as `customer` fills the page until `aggregate` has loaded the whole record, and from then
 * on `shown` prefers the loaded one. The menu and the add button first wait for `aggregate`.
 * Editing, claiming and assigning then load it once more through `loadAnew`, so that they work on
 * fresh data, while abandoning uses what is already there. Requests behind these actions run
 * through the one `work` object, and a change of 'customers' renews both the record and the feed.
 */
import { Component, computed, DestroyRef, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, ellipsisHorizontal } from 'ionicons/icons';
import { CustomerCardComponent } from '@app/components/customer/customer-card';
import { CustomerDetailAddComponent } from '@app/components/customer/customer-detail-add';
import { CustomerFeed } from '@app/components/customer/customer-feed';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent } from '@app/components/page/tab-bar';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { Customers } from '@app/core/customer/customers';
import { whenChanged } from '@app/core/lists/changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import { Session } from '@app/core/session/session';
import { Dialogs } from '@app/core/ui/dialogs';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import {
  maintainerIds,
  type CustomerAggregate,
  type InterestedCustomer,
} from '@app/domain/customer/customer-aggregate';
import { customerActions } from '@app/domain/customer/customer-actions';
import type { StaffContact } from '@app/domain/staff/staff-contact';
import { CustomerFacts } from './customer-facts';
import { CustomerLeads } from './customer-leads';
import { CustomerVehicles } from './customer-vehicles';

/** All that is known of one customer, and all that the user can do for him. */
@Component({
  selector: 'page-customer-detail',
  imports: [
    AnswerView,
    CustomerCardComponent,
    CustomerFacts,
    CustomerFeed,
    CustomerLeads,
    CustomerVehicles,
    IonButton,
    IonContent,
    IonFab,
    IonFabButton,
    IonIcon,
    PageHeader,
    TabBarComponent,
  ],
  templateUrl: './customer-detail.html',
  styleUrl: './customer-detail.scss',
})
export class CustomerDetailPage implements OnInit {
  private readonly customers = inject(Customers);
  private readonly dialogs = inject(Dialogs);
  private readonly loading = inject(LoadingIndicator);
  private readonly page = inject(DestroyRef);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly records = inject(CustomerRecords);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();
  private readonly leave = injectLeave();

  readonly customer = input<InterestedCustomer>();
  readonly onAbandon = input<() => void>();

  protected readonly aggregate = new Latest(() => this.load());
  /**
   * The assertion holds because `ngOnInit` first asks for the feed after it has found an
   * `object_id`.
   */
  protected readonly feed = new Latest(() => this.records.activities(this.customer()!.object_id));
  protected readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  /**
   * Before the first answer, and when the answer lists no customer, this is the row from the
   * input. It is undefined only if that is missing too.
   */
  protected readonly shown = computed(
    () => this.aggregate.value()?.interested_customers[0] ?? this.customer(),
  );

  protected readonly tabItems = [
    { key: 'info', title: '客户信息' },
    { key: 'dynamic', title: '跟进动态' },
    { key: 'clues', title: '意向线索' },
    { key: 'vehicle', title: '保有车辆' },
  ];
  /**
   * Holds the `key` of one of the `tabItems`, so a renamed key must be changed here as well.
   */
  protected readonly currentTabKey = signal<unknown>('info');
  protected readonly chooseDynamic = signal('0');
  protected readonly chooseClue = signal('all');
  protected readonly moreIcon = ellipsisHorizontal;
  protected readonly addIcon = add;

  constructor() {
    // `claim` and `assignTo` only show a toast after a success. Within this class, this
    // subscription is what brings new data onto the page.
    whenChanged('customers', () => this.reload());
  }

  ngOnInit(): void {
    // Without an id there is nothing to ask for, so the page is left before any request starts.
    // The requests below aren't awaited and run side by side.
    if (!this.customer()?.object_id) return void this.leave({ fallback: 'CustomerListPage' });
    this.baseData.prepare();
    void this.aggregate.refresh();
    void this.feed.refresh();
  }

  /**
   * Turns an empty answer into a rejection that carries the text for the user. `aggregate` thus
   * never takes undefined for a loaded record.
   */
  private async load() {
    const aggregate = await this.records.get(this.customer()!.object_id);
    return aggregate ?? Promise.reject('暂无符合条件的数据');
  }

  /** Covers the page until the new answers have come, unless the user would rather see the outdated ones. */
  private reload(): void {
    // `done` is tied to two ends: the answers, whether they succeed or fail, and the destruction
    // of the page. Without the second, the indicator would stay over the next page until both
    // requests had settled.
    const done = this.loading.show(undefined, () => undefined);
    this.page.onDestroy(done);
    void Promise.all([this.aggregate.renew(), this.feed.renew()]).finally(done);
  }

  /** Forms send back every column that they are given, so they must begin with what the server holds now. */
  private async loadAnew(): Promise<CustomerAggregate | undefined> {
    // Gives undefined if the loading brought no result, and callers take that as the sign to stop
    // without a message of their own. The record is read from `aggregate`, so the page shows the
    // same data that the caller goes on with.
    const loaded = await this.work.ask(this.aggregate.load);
    return loaded?.result ? this.aggregate.value() : undefined;
  }

  protected async showActionMenu(): Promise<void> {
    // The assertion on `value()` below relies on this check, so nothing may be read from the
    // aggregate before it.
    if (!(await this.work.has(this.aggregate))) return;
    const [customer] = this.aggregate.value()!.interested_customers;
    const user = this.session.user()!.extend;
    const mayAssign = this.popedoms.isHasPopedom(PopedomCodes.Crm.EditMaintenance);
    // The chosen label itself selects the case, so the texts from `customerActions` must match
    // these cases to the letter. '取消' has no case and ends the method without doing anything.
    switch (await this.dialogs.offer(undefined, ...customerActions(customer, user, mayAssign), '取消')) {
      case '编辑详情':
        return this.edit();
      case '放弃维系':
        return this.abandon(customer);
      case '领取客户':
        return this.claim(user.userId);
      case '分配维系人':
        this.assign();
    }
  }

  private async edit(): Promise<void> {
    // `customerData` is the whole aggregate and not just the customer, since the edit page takes
    // its first customer as the stored one.
    const customerData = await this.loadAnew();
    if (!customerData) return;
    await this.pages.push('CustomerEditPage', { type: 'alter', customerData });
  }

  private async abandon(customer: InterestedCustomer): Promise<void> {
    if ((await this.dialogs.ask('放弃维系', '确认要放弃维系该客户吗?', '取消', '确定')) !== '确定') return;
    const done = await this.work.run(() => this.customers.abandon([customer]));
    // The server may have refused because a colleague has changed the customer meanwhile.
    if (!done) return void this.aggregate.refresh();
    this.toasts.show('放弃成功');
    // The opener is told before the page is left, so it can react before the user is back.
    this.onAbandon()?.();
    await this.leave({ fallback: 'CustomerListPage' });
  }

  private async claim(userId: string): Promise<void> {
    if ((await this.dialogs.ask('领取用户', '确认要领取该客户吗?', '取消', '确定')) !== '确定') return;
    // Loaded only after the user has confirmed, because a colleague may have taken the customer
    // while the question was open. With one maintainer id in the fresh record the user is added as
    // a further maintainer; with none he receives the customer.
    const customer = (await this.loadAnew())?.interested_customers[0];
    if (!customer) return;
    const isTaken = maintainerIds(customer).length > 0;
    const claimed = await this.work.run(() =>
      isTaken ? this.records.addMaintainer(customer, userId) : this.records.receive(customer.object_id),
    );
    if (claimed) this.toasts.show('领取成功');
  }

  /**
   * The roles are split before they are compared, so that only a whole entry counts: '3,35' gives
   * ['3', '35'] and passes, while '135' doesn't, though it contains the same digits. A missing
   * `role_type` becomes [''] and is filtered out.
   */
  private assign(): void {
    this.pages.modal('TabContactsPage', {
      defaultFilter: ({ role_type }: StaffContact) =>
        String(role_type ?? '')
          .split(',')
          .includes('35'),
      onChoiceContact: (colleague: StaffContact) => void this.assignTo(colleague),
    });
  }

  private async assignTo({ user_id, user_name }: StaffContact): Promise<void> {
    // The fresh record comes before the question here, so that a colleague who already looks after
    // the customer is turned down without being asked about.
    const customer = (await this.loadAnew())?.interested_customers[0];
    if (!customer) return;
    if (maintainerIds(customer).includes(user_id)) return this.toasts.show('当前用户已经被分配');
    const question = `要分配该客户给${user_name}吗?`;
    if ((await this.dialogs.ask('分配维系人', question, '取消', '确定')) !== '确定') return;
    const assigned = await this.work.run(() => this.records.addMaintainer(customer, user_id));
    if (assigned) this.toasts.show('分配成功');
  }

  protected async goAddCustomer(): Promise<void> {
    // The customer needn't be loaded anew here: the pages that add something do so when they save.
    if (!(await this.work.has(this.aggregate))) return;
    const customerData = this.aggregate.value()!;
    // Nobody waits for the base data, so the modal must cope with undefined.
    const baseData = this.baseData.value();
    const grid = this.pages.modal(CustomerDetailAddComponent, { customerData, baseData });
    // The modal reports by its closing value which page should follow, and any other value leaves
    // the user here. `clue` is the first lead of the aggregate read before the modal opened, and
    // is undefined if there was none.
    if ((await grid.closed) !== 'ContractDetailPage') return;
    await this.pages.push('ContractDetailPage', {
      customer: customerData.interested_customers[0],
      clue: customerData.presell_visitors[0],
    });
  }
}
