/*
 * Lists the customers of the public pool in pages of 100, by sort order, filter and keyword. These
 * three form the question that the `customers` list holds; `sortBy` and `onButton` change parts of
 * it, and `load` turns it into the server's request. The constructor starts the first load and has
 * the list renewed when customers are reported as changed. Customers opened from here are noted in
 * a service, whose rows the history page receives.
 */
import { Component, computed, inject, Injectable } from '@angular/core';
import { funnelOutline } from 'ionicons/icons';
import { CustomerFilterComponent } from '@app/components/customer/customer-filter';
import { CustomerItemComponent, type ExtendField } from '@app/components/customer/customer-item';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type ListFilterOption,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { openFilter } from '@app/components/page/open-filter';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { Customers } from '@app/core/customer/customers';
import { AskedList } from '@app/core/lists/asked-list';
import { whenChanged } from '@app/core/lists/changes';
import { RecentlyViewed } from '@app/core/lists/recently-viewed';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { toServerKeys, withoutEmpty, type Condition } from '@app/domain/server/conditions';

/** A service, so that the list of viewed customers outlives the page. */
@Injectable({ providedIn: 'root' })
class ViewedCustomers extends RecentlyViewed<CustomerListRow> {
  constructor() {
    super((customer) => customer.object_id);
  }
}

/**
 * Keeps the first ten characters: '2024-03-05 08:30:00' becomes '2024-03-05'. The value has to be
 * a string.
 */
const day = (value: string) => value.slice(0, 10);
const created: ExtendField = { key: 'create_time', title: '创建日期', render: day };
const followed: ExtendField = { key: 'real_back_date', title: '实际跟进日期', render: day };

/**
 * Each `value` goes to the server as it stands, column first and then direction. The first entry
 * is both the starting order and the fallback of `sortBy`, so it should stay the one marked as
 * default. The orders by date also name the date field that belongs to them.
 */
const sorts: (ListFilterOption & { value: string; extendField?: ExtendField })[] = [
  { label: '意向级别升序', value: 'intent_level asc', default: true },
  { label: '意向级别降序', value: 'intent_level desc' },
  { label: '最新创建', value: 'create_time desc', extendField: created },
  { label: '最早创建', value: 'create_time asc', extendField: created },
  { label: '最近跟进', value: 'real_back_date desc', extendField: followed },
  { label: '最早跟进', value: 'real_back_date asc', extendField: followed },
];

/** The customers that nobody looks after. */
@Component({
  selector: 'page-customer-public',
  imports: [CustomerItemComponent, ListContent, ListFilterBarComponent, LongList, PageHeader, SearchField],
  templateUrl: './customer-public.html',
})
export class CustomerPublicPage {
  private readonly pages = inject(PageOpener);
  private readonly service = inject(Customers);
  private readonly sysInfo = inject(SysInfo);
  private readonly viewed = inject(ViewedCustomers);

  protected readonly customers = new AskedList({
    question: { sort: sorts[0], filter: {} as Condition },
    // The question keeps the filter in the form the filter page uses, so it can be handed back
    // there unchanged; it gets the server's keys only here. An empty keyword is sent as undefined.
    load: ({ sort, filter, keyword }, pageNo) =>
      this.service.inPublicPool({
        filter: withoutEmpty(toServerKeys(filter)),
        pageNo,
        pageSize: 100,
        sort: sort.value,
        keyword: keyword || undefined,
      }),
    idOf: (customer) => customer.object_id,
  });
  private readonly constants = new Latest(() => this.sysInfo.getCrmConst());

  protected readonly filterButtons = computed((): ListFilterButton[] => {
    // Uses the same conversion as the request, so a filter with nothing but empty fields counts as
    // not chosen: no keys remain, and 0 > 0 is false.
    const isChosen = Object.keys(withoutEmpty(toServerKeys(this.customers.question().filter))).length > 0;
    return [
      { type: 'menu', title: '排序', options: sorts },
      { type: 'button', title: '最近查看' },
      { type: 'button', title: '筛选', icon: funnelOutline, isChosen },
    ];
  });

  constructor() {
    void this.customers.renew();
    whenChanged('customers', () => this.customers.renew({ isQuiet: true }));
  }

  /**
   * Ionic calls this on each entry, also on the way back from a page on top, while the constructor
   * runs once. The constants are therefore fetched anew each time.
   */
  ionViewWillEnter(): void {
    void this.constants.refresh();
  }

  protected sortBy(order: unknown): void {
    void this.customers.change({ sort: sorts.find(({ value }) => value === order) ?? sorts[0] });
  }

  /**
   * Buttons are told apart by their titles, which must match those in `filterButtons`. Any title
   * but the one for recently viewed customers leads to the filter.
   */
  protected async onButton({ title }: ListFilterButton): Promise<void> {
    if (title === '最近查看') return this.pages.push('CustomerHistoryPage', { list: this.viewed.rows() });
    const { filter: value } = this.customers.question();
    const parameters = { conditionConfig: this.constants.value(), isPublicCustomer: true };
    const filter = await openFilter(this.pages, CustomerFilterComponent, value, parameters);
    // No result leaves the list alone, whereas an empty object is truthy and so clears the filter.
    if (filter) await this.customers.change({ filter });
  }

  protected goDetail(customer: CustomerListRow): Promise<void> {
    this.viewed.add(customer);
    return this.pages.push('CustomerDetailPage', { customer });
  }
}
