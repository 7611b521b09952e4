import { computed, DestroyRef, inject, signal } from '@angular/core';
import type { InfiniteScrollCustomEvent, RefresherCustomEvent } from '@ionic/angular';
import type { AnswerState } from '@app/domain/server/answer';
import { Api } from '../server/api';
import type { ListPage } from './list-page';

/** What draws a list needs of its loader, whatever the rows are. */
export type AnyListLoader = AnswerState &
  Pick<ListLoader<unknown>, 'questions' | 'reload' | 'search' | 'onRefresh' | 'onScroll'>;

interface Look {
  /** Nothing covers the rows while the answer is on its way. */
  isQuiet?: boolean;
}

/**
 * The rows of a list that comes page by page. A failed page is asked for again, a reply to an older query is dropped,
 * and whatever shows that something loads always ends. The end of a list is not known: each scroll to it asks for one
 * more page.
 *
 * Made in a page's field: `readonly customers = new ListLoader((pageNo) => …)`.
 */
export class ListLoader<Row> implements AnswerState {
  private readonly api = inject(Api);

  private readonly rows = signal<readonly Row[]>([]);
  private readonly totalSize = signal(0);
  private readonly isAnswered = signal(false);
  private readonly waiting = signal(false);
  private readonly failed = signal(false);
  private readonly asked = signal(0);
  /** The question that the rows answer. */
  private answeredQuestion = 0;
  private nextPage = 1;
  private query = 0;
  private running?: Promise<void>;
  private keyword = '';

  readonly list = this.rows.asReadonly();
  readonly total = this.totalSize.asReadonly();
  readonly isLoading = this.waiting.asReadonly();
  readonly hasFailed = computed(() => this.failed() && !this.rows().length);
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

  /** Begins anew with the first page of the same query. The old rows stay until it has come, and when it fails. */
  async reload({ isQuiet = false }: Look = {}): Promise<void> {
    this.begin();
    this.waiting.set(!isQuiet);
    await this.bring(1);
  }

  /** All pages that stand are brought again: whoever comes back to them after a change stands where they stood. */
  async renew(): Promise<void> {
    this.begin();
    this.waiting.set(true);
    await this.bring(1, this.nextPage - 1);
  }

  /** After a change of what is asked for. The old rows don't answer it: they go when it fails. */
  ask(look?: Look): Promise<void> {
    this.asked.update((questions) => questions + 1);
    return this.reload(look);
  }

  search(keyword: string, look?: Look): Promise<void> {
    this.keyword = keyword;
    return this.ask(look);
  }

  /** By a tap, or when somebody looks at it again: a first page that failed is asked for once more. */
  retry(): void {
    if (this.failed()) void this.reload();
  }

  /** One page more; a page that is on its way is not asked for twice. */
  next(): Promise<void> {
    return this.bring(this.nextPage);
  }

  private bring(pageNo: number, last = pageNo): Promise<void> {
    this.running ??= this.loadPages(this.query, pageNo, last);
    return this.running;
  }

  /** For a first page that comes some other way; without rows, it has failed. What is asked for meanwhile is newer. */
  awaitSeed(): (rows?: readonly Row[], total?: number) => void {
    this.begin();
    this.waiting.set(true);
    const { query } = this;
    return (rows, total) => {
      if (query !== this.query) return;
      this.begin();
      if (rows) this.take(1, rows, total);
      else this.fail();
    };
  }

  /** For what is learnt of rows without asking for them again. */
  update(change: (row: Row) => Row): void {
    this.rows.update((rows) => rows.map(change));
  }

  /** For rows that would be wrong under a new query, even for a moment. */
  clear(): void {
    this.begin();
    this.dropRows();
  }

  private dropRows(): void {
    this.rows.set([]);
    this.totalSize.set(0);
    this.nextPage = 1;
    this.isAnswered.set(false);
  }

  /** What is still on its way belongs to an older query. */
  private begin(): void {
    this.query++;
    this.running = undefined;
    this.waiting.set(false);
    this.failed.set(false);
  }

  private async loadPages(query: number, pageNo: number, last: number): Promise<void> {
    const numbers = Array.from({ length: Math.max(1, last - pageNo + 1) }, (_, index) => pageNo + index);
    try {
      const pages = await Promise.all(numbers.map((number) => this.load(number, this.keyword)));
      if (query !== this.query) return;
      for (const [index, { rows, total }] of pages.entries()) this.take(numbers[index], rows, total);
    } catch (failure) {
      if (query !== this.query) return;
      if (pageNo === 1) this.fail();
      await this.api.defaultCatchHandler(failure);
    } finally {
      if (query === this.query) {
        this.running = undefined;
        this.waiting.set(false);
      }
    }
  }

  private fail(): void {
    if (this.answeredQuestion !== this.asked()) this.dropRows();
    this.failed.set(true);
  }

  private take(pageNo: number, rows: readonly Row[], total = this.totalSize()): void {
    const before = pageNo === 1 ? [] : this.rows();
    const known = new Set(this.idOf && before.map(this.idOf));
    this.rows.set([...before, ...rows.filter((row) => !this.idOf || !known.has(this.idOf(row)))]);
    this.totalSize.set(total);
    this.isAnswered.set(true);
    this.answeredQuestion = this.asked();
    this.nextPage = pageNo + 1;
  }

  async onRefresh(event: RefresherCustomEvent): Promise<void> {
    await this.reload({ isQuiet: true });
    await event.target.complete();
  }

  async onScroll(event: InfiniteScrollCustomEvent): Promise<void> {
    await this.next();
    await event.target.complete();
  }
}
