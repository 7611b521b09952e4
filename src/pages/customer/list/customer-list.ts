/*
 * Lists customers in tabs and lets the user search, filter, open, text or give them up.
 * `CustomerGroups` holds the rows and the question behind them; this page turns taps into changes
 * of that question and keeps the ticks in `selection`, which works on the rows shown. `ngOnInit`
 * must know the user and the rights before the first load, because both go into the filter. While
 * `isAlter` is set, a tap on a card ticks it instead of opening it. Actions on ticked customers
 * wait for the rows, then read the selection, and stop with a message if it is empty.
 */
import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { add, caretDown } from 'ionicons/icons';
import type { DateChoices } from '@app/components/customer/advanced-search';
import { CustomerCardComponent } from '@app/components/customer/customer-card';
import { searchCustomers } from '@app/components/customer/pick';
import { TextingComponent } from '@app/components/customer/texting';
import { ItemSelectorComponent } from '@app/components/form/item-selector';
import { ListContent } from '@app/components/page/list-content';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { Customers } from '@app/core/customer/customers';
import { whenChanged } from '@app/core/lists/changes';
import { Selection } from '@app/core/lists/selection';
import { BackKey } from '@app/core/navigation/back-key';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import { Session } from '@app/core/session/session';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { followedUpSince, type CustomerTags } from '@app/domain/customer/customer-query';
import { customerTagRows } from '@app/domain/customer/customer-tag-rows';
import { CustomerGroups } from './customer-groups';

/** The customers that the user looks after, or everybody's, in groups such as "意向" and "成交". */
@Component({
  selector: 'page-customer-list',
  imports: [
    CustomerCardComponent,
    IonButton,
    IonButtons,
    IonFooter,
    IonIcon,
    IonToolbar,
    ItemSelectorComponent,
    ListContent,
    LongList,
    PageHeader,
    SearchField,
    TabBarComponent,
  ],
  templateUrl: './customer-list.html',
  styleUrl: './customer-list.scss',
})
export class CustomerListPage implements OnInit {
  private readonly api = inject(Api);
  private readonly customers = inject(Customers);
  private readonly dialogs = inject(Dialogs);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();
  protected readonly addIcon = add;
  protected readonly arrow = caretDown;

  /** Leaves out whom one has followed up before: a count and a unit, such as "3month". */
  readonly screen = input<string>();

  protected readonly groups = new CustomerGroups();
  /**
   * Rows are told apart by `object_id`, so a row that is loaded again as a new object still counts
   * as the same customer.
   */
  protected readonly selection = new Selection(this.groups.shown, ({ object_id }) => object_id);
  protected readonly isAlter = signal(false);
  protected readonly isShowTag = signal(false);

  private readonly constants = new Latest(() => this.sysInfo.getCrmConst());
  /**
   * Until the constants have come, the rows are built from an empty object.
   */
  protected readonly tagRows = computed(() => customerTagRows(this.constants.value() ?? {}));

  private skipLevel = false;
  /**
   * The dates of the last advanced search, handed back to the search page when it is opened again.
   */
  private dateTime: DateChoices = {};

  constructor() {
    // The first function tells whether the back key is wanted here, the second what it does. If
    // both are open, the first press closes the tags and the second one ends the ticking.
    inject(BackKey).guard(
      () => this.isAlter() || this.isShowTag(),
      () => (this.isShowTag() ? this.isShowTag.set(false) : this.setType(false)),
    );
    // Loads the open group again at once; the other groups are only marked and follow when the
    // user turns to them.
    whenChanged('customers', () => this.groups.renew());
  }

  async ngOnInit(): Promise<void> {
    try {
      const { userId } = (await this.session.init()).extend;
      this.skipLevel = this.popedoms.isHasPopedom(PopedomCodes.Crm.SkipLevel);
      // The right to skip levels goes to the server as `isAll`, next to the user's own id.
      const own = { maintainer_id__like: userId, isAll: this.skipLevel };
      // This filter also becomes the one that `isSearched` compares with, so the page doesn't
      // count as searched at the start.
      await this.groups.begin({ ...own, ...followedUpSince(this.screen()) });
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  ionViewWillEnter(): void {
    void this.constants.refresh();
  }

  /** Loads the customers for the tags that are chosen now. */
  protected ask(): Promise<void> {
    // The tags were already noted by `chooseTags`, so `change` needs no argument here: it asks the
    // question as it stands.
    this.isShowTag.set(false);
    return this.groups.change();
  }

  protected search(keyword: string): void {
    this.isShowTag.set(false);
    void this.groups.change({ keyword });
  }

  /** Begins or ends the ticking of customers. Both clear the ticks, because nobody may stay ticked unseen. */
  protected setType(isAlter: boolean): void {
    this.isAlter.set(isAlter);
    this.selection.clear();
  }

  protected segmentChanged(key: TabKey): void {
    // Without this check, a tap on the tab that is already open would clear the ticks although the
    // same rows stay on the screen.
    if (key === this.groups.key()) return;
    this.groups.show(key);
    this.selection.clear();
  }

  protected chooseTags(row: keyof CustomerTags, tags: unknown): void {
    // Only notes the choice; nothing is loaded until `ask`. The spread keeps the tags of the other
    // rows, and `row` replaces its own.
    this.groups.note({ tags: { ...this.groups.question().tags, [row]: tags } });
  }

  protected async toAdvancedSearch(): Promise<void> {
    const { dateTime, skipLevel } = this;
    // The question last noted, not the one answered last, so the search page opens with what the
    // user chose most recently.
    const { filter: value } = this.groups.question();
    const search = await searchCustomers(this.pages, { value, dateTime, skipLevel });
    // Leaving the search page without a result changes nothing, not even the open tag panel.
    if (!search) return;
    this.dateTime = search.dateType;
    this.isShowTag.set(false);
    // The result takes the place of the whole former filter, while the tags and the keyword
    // remain.
    await this.groups.change({ filter: search.data });
  }

  protected goDetail(customer: CustomerListRow): void {
    if (this.isAlter()) return this.selection.toggle(customer);
    // The detail page calls `onAbandon` when the customer is given up there, which takes the row
    // out of this list.
    void this.pages.push('CustomerDetailPage', { customer, onAbandon: () => this.remove([customer]) });
  }

  /** The list is loaded again after a change too, but nobody should tap on a customer who was just given up. */
  private remove(customers: readonly CustomerListRow[]): void {
    // A set keeps the lookup quick for each row when many customers were ticked.
    const gone = new Set(customers.map(({ object_id }) => object_id));
    this.groups
      .current()
      .customers.update((customer) => (gone.has(customer.object_id) ? undefined : customer));
  }

  protected goAddCustomer(): Promise<void> {
    return this.pages.push('CustomerEditPage', {
      // Once the new customer is saved, the edit page hands it over here and its detail page
      // opens.
      callback: (customer: CustomerListRow) => this.pages.push('CustomerDetailPage', { customer }),
    });
  }

  /** A quick tap on a button means the customers who are still loading, so it waits for them. */
  private hasCustomers(): Promise<boolean> {
    return this.work.has(this.groups.current().customers);
  }

  protected async selectAll(): Promise<void> {
    if (await this.hasCustomers()) this.selection.selectAll();
  }

  protected async sentMessage(): Promise<void> {
    if (!(await this.hasCustomers())) return;
    const customerList = this.selection.rows();
    if (!customerList.length) return this.sayNothingSelected();
    this.pages.modal(TextingComponent, { customerList });
  }

  protected async toMaintainContact(): Promise<void> {
    if (!(await this.hasCustomers())) return;
    // Read before the question, because the list may change while the user thinks.
    const selected = this.selection.rows();
    if (!selected.length) return this.sayNothingSelected();
    const question = `确认要放弃维系所选的${selected.length}个客户吗?`;
    // Any answer but "确定" ends it, so closing the question in another way gives up nobody.
    if ((await this.dialogs.ask('放弃维系', question, '取消', '确定')) !== '确定') return;
    // The server gets just the id and the time of the last change of each customer, not the whole
    // row.
    const named = selected.map(({ object_id, modify_time }) => ({ object_id, modify_time }));
    // If this fails, the ticks and the rows stay, so the user can try again.
    if (!(await this.work.run(() => this.customers.abandon(named)))) return;
    this.toasts.show('放弃成功');
    this.setType(false);
    // Uses the rows read at the beginning, because `setType` has just cleared the selection.
    this.remove(selected);
  }

  private sayNothingSelected(): void {
    this.toasts.show('您还没有选择任何客户');
  }
}
