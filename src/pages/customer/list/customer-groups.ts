import { computed, inject, signal } from '@angular/core';
import type { TabKey } from '@app/components/page/tab-bar';
import { Customers } from '@app/core/customer/customers';
import { ListLoader } from '@app/core/lists/list-loader';
import { Latest } from '@app/core/server/latest';
import { Session } from '@app/core/session/session';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import {
  buildCondition,
  inDisplayOrder,
  visitResultGroups,
  type CustomerTags,
  type VisitResultGroup,
} from '@app/domain/customer/customer-query';
import { noTags } from '@app/domain/customer/customer-tag-rows';
import type { Condition } from '@app/domain/server/conditions';

/** The own customers in the groups of how it goes with them, and what they are narrowed down by. */
export class CustomerGroups {
  private readonly service = inject(Customers);
  private readonly session = inject(Session);

  readonly filter = signal<Condition>({});
  readonly tags = signal<CustomerTags>(noTags);
  private readonly startFilter = signal<Condition>({});
  private keyword = '';
  /** What each group was last asked by. */
  private readonly queries = new Map<string, ReturnType<CustomerGroups['query']>>();
  private readonly firstPages = new Latest(() => this.service.mineByResult({ ...this.query(), pageNo: 1 }));

  readonly all = visitResultGroups.map((group) => ({
    ...group,
    title: group.label,
    customers: new ListLoader<CustomerListRow>(
      (pageNo) => this.load(group, pageNo),
      (customer) => customer.object_id,
    ),
  }));
  readonly key = signal<TabKey>(this.all[0].key);
  readonly current = computed(() => this.all.find(({ key }) => key === this.key())!);
  readonly shown = computed(() => inDisplayOrder(this.current().customers.list()));

  readonly isTagged = computed(() => Object.values(this.tags()).some((tags) => tags.length));
  readonly isSearched = computed(() => this.describe(this.filter()) !== this.describe(this.startFilter()));

  begin(filter: Condition): Promise<void> {
    this.startFilter.set(filter);
    this.filter.set(filter);
    return this.loadAll();
  }

  /** Every group's first page at once. A group that is reloaded meanwhile keeps what it gets. */
  async loadAll(): Promise<void> {
    const seeds = this.all.map(({ key, customers }) => ({ key, seed: customers.awaitSeed() }));
    for (const group of this.all) this.queries.set(group.key, this.query(group));
    const hasCome = await this.firstPages.refresh();
    for (const { key, seed } of seeds) {
      const page = hasCome ? this.firstPages.value()?.get(key) : undefined;
      seed(page?.rows, page?.total);
    }
  }

  search(keyword: string): Promise<void> {
    this.keyword = keyword;
    return this.current().customers.ask();
  }

  /** Further pages continue the first one, whatever was chosen meanwhile without loading the group anew. */
  private load(group: VisitResultGroup, pageNo: number) {
    const query = (pageNo > 1 && this.queries.get(group.key)) || this.query(group);
    this.queries.set(group.key, query);
    return this.service.mine({ ...query, pageNo });
  }

  private query(group?: VisitResultGroup) {
    const filter = buildCondition(this.filter(), this.tags(), this.ownId(), group);
    return { filter, pageSize: 20, sort: '', keyword: this.keyword || undefined };
  }

  private describe(filter: Condition): string {
    return JSON.stringify(Object.entries(buildCondition(filter, noTags, this.ownId())).sort());
  }

  private ownId(): string {
    return this.session.user()?.extend.userId ?? '';
  }
}
