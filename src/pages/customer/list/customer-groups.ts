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

/** What the groups are narrowed down by. */
interface Question {
  filter: Condition;
  tags: CustomerTags;
  keyword: string;
}

/** The own customers in the groups of how it goes with them, and what they are narrowed down by. */
export class CustomerGroups {
  private readonly service = inject(Customers);
  private readonly session = inject(Session);

  readonly filter = signal<Condition>({});
  readonly tags = signal<CustomerTags>(noTags);
  private readonly startFilter = signal<Condition>({});
  private readonly keyword = signal('');
  private readonly question = computed((): Question => ({
    filter: this.filter(),
    tags: this.tags(),
    keyword: this.keyword(),
  }));
  /** What each group was last asked by. */
  private readonly asked = signal<Readonly<Record<string, Question | undefined>>>({});
  private readonly firstPages = new Latest(() =>
    this.service.mineByResult({ ...this.query(this.question()), pageNo: 1 }),
  );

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

  /** Both tell of the rows that show, not of what has been chosen for the next ones. */
  readonly isTagged = computed(() => Object.values(this.shownBy().tags).some((tags) => tags.length));
  readonly isSearched = computed(
    () => this.describe(this.shownBy().filter) !== this.describe(this.startFilter()),
  );

  begin(filter: Condition): Promise<void> {
    this.startFilter.set(filter);
    this.filter.set(filter);
    return this.loadAll();
  }

  /** Every group's first page at once. A group that is reloaded meanwhile keeps what it gets. */
  async loadAll(): Promise<void> {
    const seeds = this.all.map(({ key, customers }) => ({ key, seed: customers.awaitSeed() }));
    for (const { key } of this.all) this.note(key, this.question());
    const hasCome = await this.firstPages.refresh();
    for (const { key, seed } of seeds) {
      const page = hasCome ? this.firstPages.value()?.get(key) : undefined;
      seed(page?.rows, page?.total);
    }
  }

  search(keyword: string): Promise<void> {
    this.keyword.set(keyword);
    return this.current().customers.ask();
  }

  /** A group that was last asked by something else is asked anew: its rows would stand under a search that isn't theirs. */
  show(key: TabKey): void {
    this.key.set(key);
    if (this.asked()[this.current().key] !== this.question()) void this.current().customers.ask();
  }

  /** Customers have changed, and may be in another group now. */
  renew(): Promise<void> {
    const { key, customers } = this.current();
    this.asked.update((asked) => ({ [key]: asked[key] }));
    return customers.renew();
  }

  private shownBy(): Question {
    return this.asked()[this.current().key] ?? this.question();
  }

  private note(key: VisitResultGroup['key'], question: Question | undefined): void {
    this.asked.update((asked) => ({ ...asked, [key]: question }));
  }

  /** Further pages continue the first one, whatever was chosen meanwhile without loading the group anew. */
  private async load(group: VisitResultGroup, pageNo: number) {
    const before = this.asked()[group.key];
    const question = (pageNo > 1 && before) || this.question();
    this.note(group.key, question);
    try {
      return await this.service.mine({ ...this.query(question, group), pageNo });
    } catch (failure) {
      // The old rows stay.
      if (this.asked()[group.key] === question) this.note(group.key, before);
      throw failure;
    }
  }

  private query({ filter, tags, keyword }: Question, group?: VisitResultGroup) {
    const condition = buildCondition(filter, tags, this.ownId(), group);
    return { filter: condition, pageSize: 20, sort: '', keyword: keyword || undefined };
  }

  private describe(filter: Condition): string {
    return JSON.stringify(Object.entries(buildCondition(filter, noTags, this.ownId())).sort());
  }

  private ownId(): string {
    return this.session.user()?.extend.userId ?? '';
  }
}
