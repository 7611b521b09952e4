import { computed, DestroyRef, inject, signal, type WritableSignal } from '@angular/core';
import type { InfiniteScrollCustomEvent, RefresherCustomEvent } from '@ionic/angular';
import type { AnswerState } from '@app/domain/server/answer';
import { isGiven } from '@app/domain/server/records';
import { isForbidden } from '@app/domain/server/wire';
import { Api } from '../server/api';
import { Latest } from '../server/latest';
import type { ListPage } from './list-page';

/** What every list can be asked for, whatever else its question holds. */
export interface Search {
  keyword: string;
}

export interface Look {
  /** Nothing covers the rows while the answer is on its way. */
  isQuiet?: boolean;
}

export interface ListSource<Row, Question extends object, Totals> {
  /** As it is at first. */
  question: Question;
  load: (question: Question & Search, pageNo: number) => Promise<ListPage<Row>>;
  /** Over all rows that answer the question, also those on further pages. */
  totals?: (question: Question & Search) => Promise<Totals>;
  /**
   * With it, a row that has moved on to a further page meanwhile is not shown twice. Rows without an id are all shown: two
   * that look alike may be two.
   */
  idOf?: (row: Row) => string | number | null | undefined;
  /** For rows that the user doesn't want to see, and that the server sends all the same. */
  isWanted?: (row: Row, question: Question & Search) => boolean;
}

/** What draws a list needs of it, whatever the rows are. */
export type AnyList = AnswerState &
  Pick<
    AskedList<unknown>,
    'list' | 'answer' | 'hasMore' | 'asked' | 'change' | 'renew' | 'next' | 'onRefresh' | 'onScroll'
  >;

/**
 * The rows that answer a question, page by page or whole, and their totals. Further pages and totals always belong to
 * the question that the rows answer. A failed page is asked for again, a reply to an older question is dropped, and
 * whatever shows that something loads always ends.
 *
 * Made in a page's field, and asked for the first time by `renew()`:
 *
 *     readonly parts = new AskedList({ question: { order: 'desc' }, load: (question, pageNo) => … });
 *     parts.change({ order: 'asc' });
 */
export class AskedList<Row, Question extends object = Search, Totals = undefined> implements AnswerState {
  private readonly api = inject(Api);

  private readonly rows = signal<readonly Row[]>([]);
  private readonly firstPage = signal<readonly Row[]>([]);
  private readonly totalSize = signal<number | undefined>(undefined);
  private readonly hasEnded = signal(false);
  private readonly waiting = signal(false);
  private readonly failed = signal(false);
  private readonly forbidden = signal(false);
  private readonly chosen: WritableSignal<Question & Search>;
  private readonly askedLast: WritableSignal<Question & Search>;
  private readonly answeredLast = signal<(Question & Search) | undefined>(undefined);
  private readonly sums = new Latest(async () => {
    const question = this.asked();
    return { question, totals: await this.source.totals?.(question) };
  });
  private nextPage = 1;
  private query = 0;
  private running?: Promise<void>;
  private lastPage: readonly Row[] = [];

  readonly list = computed(() => {
    const [question, { isWanted }] = [this.answered(), this.source];
    return isWanted && question ? this.rows().filter((row) => isWanted(row, question)) : this.rows();
  });
  /** Another one each time the rows have come anew; further pages belong to the same. */
  readonly answer: () => unknown = this.firstPage.asReadonly();
  /** Rows over all pages, once the server has told. */
  readonly total = this.totalSize.asReadonly();
  /** Until there is something to see, the user waits for further pages too. */
  readonly isLoading = computed(
    () => this.waiting() || (!this.list().length && this.hasMore() && !this.failed()),
  );
  readonly hasFailed = computed(() => this.failed() && !this.list().length);
  readonly isForbidden = this.forbidden.asReadonly();
  readonly empty = computed(() => !!this.answered() && !this.list().length && !this.hasMore());
  /** Where a server doesn't tell how many rows there are, only a page that brings nothing new ends them. */
  readonly hasMore = computed(
    () => !!this.rows().length && !this.hasEnded() && this.rows().length !== this.total(),
  );

  /** As the user has chosen it: filter buttons show this one. */
  readonly question: () => Question & Search;
  /** The one asked last. Another one is looked at from its beginning. */
  readonly asked: () => Question & Search;
  /** The one that the rows answer. */
  readonly answered = this.answeredLast.asReadonly();
  /** Nothing until those of the rows that show have come. */
  readonly totals = computed(() => {
    const sums = this.sums.value();
    const isShown = this.answered() === this.asked() && this.answered() === sums?.question;
    return isShown ? sums?.totals : undefined;
  });

  constructor(private readonly source: ListSource<Row, Question, Totals>) {
    const question = { keyword: '', ...source.question };
    this.chosen = signal(question);
    this.askedLast = signal(question);
    this.question = this.chosen.asReadonly();
    this.asked = this.askedLast.asReadonly();
    // Whoever has left doesn't wait for an answer.
    inject(DestroyRef).onDestroy(() => this.drop());
  }

  /** Asks for something else. The old rows don't answer it: they go when it fails. */
  change(change: Partial<Question & Search> = {}, look?: Look): Promise<void> {
    this.note(change);
    return this.reload(look);
  }

  /** For what is chosen now and asked for with the next load. */
  note(change: Partial<Question & Search>): void {
    this.chosen.update((question) => ({ ...question, ...change }));
  }

  /** Begins anew with the first page. The old rows stay until it has come, and when the same question fails. */
  private reload(look?: Look): Promise<void> {
    return this.begin(1, look);
  }

  /**
   * All pages that stand are brought again: whoever comes back to them after a change stands where they stood. `isQuiet` is
   * for rows that answer the same question; until there are any, the user sees that they load.
   */
  renew({ isQuiet = false }: Look = {}): Promise<void> {
    return this.begin(this.nextPage - 1, { isQuiet: isQuiet && this.answered() === this.chosen() });
  }

  private begin(last: number, { isQuiet = false }: Look = {}): Promise<void> {
    this.drop();
    this.askedLast.set(this.chosen());
    this.waiting.set(!isQuiet);
    const rows = this.bring(1, last);
    if (this.source.totals) void this.sums.refresh();
    return rows;
  }

  /** By a tap, or when somebody looks at it again: what failed is asked for once more. */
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
    this.drop();
    this.askedLast.set(this.chosen());
    this.waiting.set(true);
    const { query } = this;
    return (rows, total) => {
      if (query !== this.query) return;
      this.drop();
      if (rows) this.take(1, rows, total);
      else this.fail();
    };
  }

  /** For what is learnt of rows without asking for them again. A row for which `change` gives nothing is taken out. */
  update(change: (row: Row) => Row | undefined): void {
    this.rows.update((rows) => rows.map(change).filter((row) => row !== undefined));
  }

  /** For rows that would be wrong under a new question, even for a moment. */
  clear(): void {
    this.drop();
    this.dropRows();
  }

  private dropRows(): void {
    this.rows.set([]);
    this.totalSize.set(undefined);
    this.nextPage = 1;
    this.answeredLast.set(undefined);
  }

  /** What is still on its way answers an older question. */
  private drop(): void {
    this.query++;
    this.running = undefined;
    this.waiting.set(false);
    this.failed.set(false);
  }

  private async loadPages(query: number, pageNo: number, last: number): Promise<void> {
    const question = this.asked();
    const numbers = Array.from({ length: Math.max(1, last - pageNo + 1) }, (_, index) => pageNo + index);
    try {
      const pages = await Promise.all(numbers.map((number) => this.source.load(question, number)));
      if (query !== this.query) return;
      const keep = this.rowKeeper();
      for (const [index, { rows, total }] of pages.entries())
        this.take(numbers[index], rows.map(keep), total);
    } catch (failure) {
      if (query !== this.query) return;
      if (pageNo === 1 || !this.list().length) this.fail(failure);
      await this.api.defaultCatchHandler(failure);
    } finally {
      if (query === this.query) {
        this.running = undefined;
        this.waiting.set(false);
      }
    }
  }

  /** A row that comes again unchanged stays the same value: its element stays, and a tap on it isn't lost. */
  private rowKeeper(): (row: Row) => Row {
    const shown = new Map(this.rows().map((row) => [this.idOf(row), row]));
    // Rows without an id that look alike may be two.
    shown.delete('');
    return (row) => {
      const id = this.idOf(row);
      const before = shown.get(id);
      // A server may send the same row twice, and each value has one element.
      shown.delete(id);
      return before !== undefined && isSame(before, row) ? before : row;
    };
  }

  private idOf(row: Row): string {
    return String(this.source.idOf?.(row) ?? '');
  }

  private fail(failure?: unknown): void {
    if (this.answered() !== this.asked()) this.dropRows();
    this.failed.set(true);
    this.forbidden.set(isForbidden(failure));
  }

  private take(pageNo: number, rows: readonly Row[], total = this.totalSize()): void {
    const before = pageNo === 1 ? [] : this.rows();
    const known = new Set(before.map((row) => this.idOf(row)).filter(isGiven));
    // Past the end, some servers send their last page again and again.
    const isRepeated = before.length > 0 && isSame(rows, this.lastPage);
    const added = isRepeated ? [] : rows.filter((row) => !known.has(this.idOf(row)));
    // What failed before there was anything to see has come now.
    if (this.hasFailed()) this.failed.set(false);
    this.lastPage = rows;
    if (pageNo === 1) this.firstPage.set(rows);
    this.rows.set([...before, ...added]);
    this.totalSize.set(total);
    this.hasEnded.set(!added.length);
    this.answeredLast.set(this.asked());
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

/** Part by part, so that rows or pages which differ at once cost nothing. */
function isSame(one: unknown, other: unknown): boolean {
  if (!(one instanceof Object && other instanceof Object)) return one === other;
  const [parts, others] = [Object.entries(one), Object.entries(other)];
  return (
    parts.length === others.length &&
    parts.every(([name, part], index) => name === others[index][0] && isSame(part, others[index][1]))
  );
}
