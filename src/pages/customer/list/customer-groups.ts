import { computed, inject, signal } from '@angular/core';
import type { TabKey } from '@app/components/page/tab-bar';
import { Customers } from '@app/core/customer/customers';
import { AskedList, type Search } from '@app/core/lists/asked-list';
import { Latest } from '@app/core/server/latest';
import { Session } from '@app/core/session/session';
import {
  buildCondition,
  inDisplayOrder,
  visitResultGroups,
  type CustomerTags,
  type VisitResultGroup,
} from '@app/domain/customer/customer-query';
import { noTags } from '@app/domain/customer/customer-tag-rows';
import type { Condition } from '@app/domain/server/conditions';

/** What the customers of all groups are filtered by. */
interface Question extends Search {
  filter: Condition;
  tags: CustomerTags;
}

/** The user's own customers in groups such as "意向" and "成交", and what they are filtered by. */
export class CustomerGroups {
  private readonly service = inject(Customers);
  private readonly session = inject(Session);

  private readonly startFilter = signal<Condition>({});
  private readonly firstPages = new Latest(() =>
    this.service.mineByResult({ ...this.query(this.question()), pageNo: 1 }),
  );

  readonly all = visitResultGroups.map((group) => ({
    ...group,
    title: group.label,
    customers: new AskedList({
      question: { filter: {}, tags: noTags, keyword: '' } as Question,
      load: (question, pageNo) => this.service.mine({ ...this.query(question, group), pageNo }),
      idOf: (customer) => customer.object_id,
    }),
  }));
  /** Groups that haven't been loaded again since a customer changed. */
  private readonly outdated = new Set<TabKey>();
  readonly key = signal<TabKey>(this.all[0].key);
  readonly current = computed(() => this.all.find(({ key }) => key === this.key())!);
  readonly shown = computed(() => inDisplayOrder(this.current().customers.list()));
  readonly question = computed(() => this.current().customers.question());

  /** `isTagged` and `isSearched` describe the rows on the screen, not what was chosen since and isn't answered yet. */
  readonly isTagged = computed(() => Object.values(this.shownBy().tags).some((tags) => tags.length));
  readonly isSearched = computed(
    () => this.describe(this.shownBy().filter) !== this.describe(this.startFilter()),
  );

  begin(filter: Condition): Promise<void> {
    this.startFilter.set(filter);
    this.note({ filter });
    return this.loadAll();
  }

  /** Loads the first page of every group in one request. A group that is reloaded meanwhile keeps its own answer. */
  async loadAll(): Promise<void> {
    const seeds = this.all.map(({ key, customers }) => ({ key, seed: customers.awaitSeed() }));
    const hasCome = await this.firstPages.refresh();
    for (const { key, seed } of seeds) {
      const page = hasCome ? this.firstPages.value()?.get(key) : undefined;
      seed(page?.rows, page?.total);
    }
  }

  note(change: Partial<Question>): void {
    for (const { customers } of this.all) customers.note(change);
  }

  change(change: Partial<Question> = {}): Promise<void> {
    this.note(change);
    return this.current().customers.change();
  }

  /** Shows a group. Its rows are loaded again if an older search found them, or if customers have changed since. */
  show(key: TabKey): void {
    this.key.set(key);
    const { customers } = this.current();
    const isOutdated = this.outdated.delete(key);
    if (customers.asked() !== customers.question()) void customers.change();
    else if (isOutdated) void customers.renew({ isQuiet: true });
  }

  /** To be called when customers have changed: they may belong to another group now. */
  renew(): Promise<void> {
    for (const { key } of this.all) this.outdated.add(key);
    this.outdated.delete(this.key());
    return this.current().customers.renew({ isQuiet: true });
  }

  private shownBy(): Question {
    return this.current().customers.answered() ?? this.question();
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
