import { computed, DestroyRef, inject, signal } from '@angular/core';
import type { InfiniteScrollCustomEvent, RefresherCustomEvent } from '@ionic/angular';
import { Api } from '../server/api';
import { LoadingIndicator } from '../ui/loading-indicator';

export interface ListPage<Row> {
  rows: readonly Row[];
  /** Rows over all pages, where the server tells. */
  total?: number;
}

/** What draws a list needs of its loader, whatever the rows are. */
export type AnyListLoader = Pick<
  ListLoader<unknown>,
  'empty' | 'questions' | 'reload' | 'retry' | 'search' | 'onRefresh' | 'onScroll'
>;

/**
 * The rows of a list that comes page by page. A failed page is asked for again, a reply to an older query is dropped,
 * and whatever shows that something loads always ends. The end of a list is not known: each scroll to it asks for one
 * more page.
 *
 * Made in a page's field: `readonly customers = new ListLoader((pageNo) => …)`.
 */
export class ListLoader<Row> {
  private readonly api = inject(Api);
  private readonly loading = inject(LoadingIndicator);

  private readonly rows = signal<readonly Row[]>([]);
  private readonly totalSize = signal(0);
  private readonly isAnswered = signal(false);
  private readonly asked = signal(0);
  private nextPage = 1;
  private query = 0;
  private running?: Promise<void>;
  private hasFailed = false;
  private closeIndicator?: () => void;
  private keyword = '';

  readonly list = this.rows.asReadonly();
  readonly total = this.totalSize.asReadonly();
  /** There are no rows, and the server has said so. */
  readonly empty = computed(() => this.isAnswered() && !this.rows().length);
  /** Grows when something else is asked for: then the list is looked at from its beginning. */
  readonly questions = this.asked.asReadonly();

  /**
   * `load` reads the query's other conditions itself, as they are when a page is asked for. With `idOf`, a row that has
   * moved on to a further page meanwhile is not shown twice.
   */
  constructor(
    private readonly load: (pageNo: number, keyword: string) => Promise<ListPage<Row>>,
    private readonly idOf?: (row: Row) => unknown,
  ) {
    // Whoever has left doesn't wait for an answer.
    inject(DestroyRef).onDestroy(() => this.begin());
  }

  /** Begins anew with the first page of the same query. Until it has come, the old rows stay. */
  async reload({ overlay = false } = {}): Promise<void> {
    this.begin();
    const done = overlay ? this.loading.show() : undefined;
    this.closeIndicator = done;
    await this.next().finally(done);
  }

  /** After a change of what is asked for. */
  ask(look?: { overlay?: boolean }): Promise<void> {
    this.asked.update((questions) => questions + 1);
    return this.reload(look);
  }

  search(keyword: string, look?: { overlay?: boolean }): Promise<void> {
    this.keyword = keyword;
    return this.ask(look);
  }

  /** When somebody looks at it again: a first page that failed is asked for once more. */
  retry(): void {
    if (this.hasFailed) void this.reload({ overlay: true });
  }

  /** One page more; a page that is on its way is not asked for twice. */
  next(): Promise<void> {
    this.running ??= this.loadNext(this.query);
    return this.running;
  }

  /**
   * For a first page that comes some other way; without rows, it has failed. What is asked for meanwhile is newer and
   * stays. Whether the list is really empty, only a page of its own tells.
   */
  awaitSeed(): (rows?: readonly Row[], total?: number) => void {
    this.begin();
    const { query } = this;
    return (rows, total) => {
      if (query !== this.query) return;
      this.begin();
      if (rows) this.take(rows, total);
      else this.hasFailed = true;
    };
  }

  /** For rows that would be wrong under a new query, even for a moment. */
  clear(): void {
    this.begin();
    this.rows.set([]);
    this.totalSize.set(0);
    this.isAnswered.set(false);
  }

  /** What is still on its way belongs to an older query. */
  private begin(): void {
    this.closeIndicator?.();
    this.query++;
    this.nextPage = 1;
    this.running = undefined;
    this.hasFailed = false;
  }

  private async loadNext(query: number): Promise<void> {
    try {
      const { rows, total } = await this.load(this.nextPage, this.keyword);
      if (query !== this.query) return;
      this.take(rows, total);
      this.isAnswered.set(true);
    } catch (failure) {
      if (query !== this.query) return;
      this.hasFailed = this.nextPage === 1;
      await this.api.defaultCatchHandler(failure);
    } finally {
      if (query === this.query) this.running = undefined;
    }
  }

  private take(rows: readonly Row[], total = this.totalSize()): void {
    const before = this.nextPage === 1 ? [] : this.rows();
    const known = new Set(this.idOf && before.map(this.idOf));
    this.rows.set([...before, ...rows.filter((row) => !this.idOf || !known.has(this.idOf(row)))]);
    this.totalSize.set(total);
    this.nextPage++;
  }

  async onRefresh(event: RefresherCustomEvent): Promise<void> {
    await this.reload();
    await event.target.complete();
  }

  async onScroll(event: InfiniteScrollCustomEvent): Promise<void> {
    await this.next();
    await event.target.complete();
  }
}
