import { Component, computed, inject, Injectable, signal } from '@angular/core';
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
import { whenChanged } from '@app/core/lists/changes';
import { ListLoader } from '@app/core/lists/list-loader';
import { RecentlyViewed } from '@app/core/lists/recently-viewed';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { toServerKeys, withoutEmpty, type Condition } from '@app/domain/server/conditions';

/** Outlives the page. */
@Injectable({ providedIn: 'root' })
class ViewedCustomers extends RecentlyViewed<CustomerListRow> {
  constructor() {
    super((customer) => customer.object_id);
  }
}

const day = (value: string) => value.slice(0, 10);
const created: ExtendField = { key: 'create_time', title: '创建日期', render: day };
const followed: ExtendField = { key: 'real_back_date', title: '实际跟进日期', render: day };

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
  styleUrl: './customer-public.scss',
})
export class CustomerPublicPage {
  private readonly pages = inject(PageOpener);
  private readonly service = inject(Customers);
  private readonly sysInfo = inject(SysInfo);
  private readonly viewed = inject(ViewedCustomers);

  protected readonly sort = signal(sorts[0]);
  private readonly filter = signal<Condition>({});
  private readonly conditions = computed(() => toServerKeys(this.filter()));
  private readonly constants = new Latest(() => this.sysInfo.getCrmConst());

  protected readonly filterButtons = computed((): ListFilterButton[] => {
    const isChosen = Object.keys(withoutEmpty(this.conditions())).length > 0;
    return [
      { type: 'menu', title: '排序', options: sorts },
      { type: 'button', title: '最近查看' },
      { type: 'button', title: '筛选', icon: funnelOutline, isChosen },
    ];
  });

  protected readonly customers = new ListLoader<CustomerListRow>(
    (pageNo, keyword) =>
      this.service.inPublicPool({
        filter: this.conditions(),
        pageNo,
        pageSize: 100,
        sort: this.sort().value,
        keyword: keyword || undefined,
      }),
    (customer) => customer.object_id,
  );

  constructor() {
    void this.customers.reload();
    whenChanged(['customers'], () => this.customers.renew());
  }

  ionViewWillEnter(): void {
    void this.constants.refresh();
  }

  protected search(keyword: string): void {
    void this.customers.search(keyword);
  }

  protected sortBy(order: unknown): void {
    this.sort.set(sorts.find(({ value }) => value === order) ?? sorts[0]);
    void this.customers.ask();
  }

  protected async onButton({ title }: ListFilterButton): Promise<void> {
    if (title === '最近查看') return this.pages.push('CustomerHistoryPage', { list: this.viewed.rows() });
    const parameters = { conditionConfig: this.constants.value(), isPublicCustomer: true };
    const filter = await openFilter(this.pages, CustomerFilterComponent, this.filter(), parameters);
    if (!filter) return;
    this.filter.set(filter);
    await this.customers.ask();
  }

  protected goDetail(customer: CustomerListRow): Promise<void> {
    this.viewed.add(customer);
    return this.pages.push('CustomerDetailPage', { customer });
  }
}
