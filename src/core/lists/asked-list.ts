import { computed, DestroyRef, inject, signal, type WritableSignal } from '@angular/core';
import type { InfiniteScrollCustomEvent, RefresherCustomEvent } from '@ionic/angular';
import type { AnswerState } from '@app/domain/server/answer';
import { isGiven } from '@app/domain/server/records';
import { isForbidden } from '@app/domain/server/wire';
import { Api } from '../server/api';
import { Latest } from '../server/latest';
import type { ListPage } from './list-page';

/** Every list can be searched by a text, whatever else its question holds. */
export interface Search {
  keyword: string;
}

export interface Look {
  /** Nothing covers the rows while the answer is on its way. */
  isQuiet?: boolean;
}

export interface ListSource<Row, Question extends object, Totals> {
  /** The first question. */
  question: Question;
  load: (question: Question & Search, pageNo: number) => Promise<ListPage<Row>>;
  /** Totals of all rows that answer the question, including those on pages that aren't loaded. */
  totals?: (question: Question & Search) => Promise<Totals>;
  /**
   * Keeps a row that has moved to a later page meanwhile from being shown twice. Rows without an id are all shown,
   * since two equal ones may be different records.
   */
  idOf?: (row: Row) => string | number | null | undefined;
  /** Leaves out rows that the server sends although the user doesn't want to see them. */
  isWanted?: (row: Row, question: Question & Search) => boolean;
}

/** The members of a list that a component needs to draw it, whatever the rows are. */
export type AnyList = AnswerState &
  Pick<
    AskedList<unknown>,
    'list' | 'answer' | 'hasMore' | 'asked' | 'change' | 'renew' | 'next' | 'onRefresh' | 'onScroll'
  >;

/**
 * The rows that answer a question, with their totals, loaded page by page or all at once. Further pages and totals always
 * belong to the question that the rows answer. A failed page can be loaded again, an answer to an older question is
 * dropped, and the loading indicator always ends.
 *
 * To be made in a field of a page. `renew()` loads the list for the first time:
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
  /** Changes each time the first page has been loaded, but not when further pages come. */
  readonly answer: () => unknown = this.firstPage.asReadonly();
  /** The number of rows on all pages, if the server has told it. */
  readonly total = this.totalSize.asReadonly();
  /** If the first pages have no row to show, the user waits for further pages too. */
  readonly isLoading = computed(
    () => this.waiting() || (!this.list().length && this.hasMore() && !this.failed()),
  );
  readonly hasFailed = computed(() => this.failed() && !this.list().length);
  readonly isForbidden = this.forbidden.asReadonly();
  readonly empty = computed(() => !!this.answered() && !this.list().length && !this.hasMore());
  /** If the server doesn't tell the total, only a page without new rows shows that the list has ended. */
  readonly hasMore = computed(
    () => !!this.rows().length && !this.hasEnded() && this.rows().length !== this.total(),
  );

  /** The question as the user has chosen it, even if it hasn't been sent yet. Filter buttons show this one. */
  readonly question: () => Question & Search;
  /** The question that was sent last. When it changes, the list scrolls back to its beginning. */
  readonly asked: () => Question & Search;
  /** The question that the shown rows answer. */
  readonly answered = this.answeredLast.asReadonly();
  /** Undefined until the totals of the shown rows have come. */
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
    // Answers that come after the page has been closed are ignored.
    inject(DestroyRef).onDestroy(() => this.drop());
  }

  /** Changes the question and loads its rows. If that fails, the old rows are removed, since they don't answer it. */
  change(change: Partial<Question & Search> = {}, look?: Look): Promise<void> {
    this.note(change);
    return this.reload(look);
  }

  /** Changes the question without loading. It is sent with the next load. */
  note(change: Partial<Question & Search>): void {
    this.chosen.update((question) => ({ ...question, ...change }));
  }

  /** Loads the first page again. The old rows stay until it has come, and also if the same question fails. */
  private reload(look?: Look): Promise<void> {
    return this.begin(1, look);
  }

  /**
   * Loads all shown pages again, so that the user finds his place in the list after a change. `isQuiet` only holds if
   * there are rows, and they answer the current question: otherwise the user has to see that the list is loading.
   */
  renew({ isQuiet = false }: Look = {}): Promise<void> {
    const hasAnswer = !!this.list().length && this.answered() === this.chosen();
    return this.begin(this.nextPage - 1, { isQuiet: isQuiet && hasAnswer });
  }

  private begin(last: number, { isQuiet = false }: Look = {}): Promise<void> {
    this.drop();
    this.askedLast.set(this.chosen());
    this.waiting.set(!isQuiet);
    const rows = this.bring(1, last);
    if (this.source.totals) void this.sums.refresh();
    return rows;
  }

  /** Loads again if the last load has failed: by a tap, or when the list is shown again. */
  retry(): void {
    if (this.failed()) void this.reload();
  }

  /** Loads the next page, unless a page is on its way already. */
  next(): Promise<void> {
    return this.bring(this.nextPage);
  }

  private bring(pageNo: number, last = pageNo): Promise<void> {
    this.running ??= this.loadPages(this.query, pageNo, last);
    return this.running;
  }

  /**
   * For a first page that another request brings. The result takes its rows, or no rows if it has failed. It does
   * nothing if the list has been loaded or changed meanwhile.
   */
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

  /** Changes loaded rows without asking the server. A row for which `change` gives undefined is removed. */
  update(change: (row: Row) => Row | undefined): void {
    this.rows.update((rows) => rows.map(change).filter((row) => row !== undefined));
  }

  /** Removes the rows at once, for pages on which they would be wrong under a new question even for a moment. */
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

  /** Ignores the answers that are still on their way, since they belong to an older question. */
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

  /** Gives the same object again for a row that hasn't changed. Its element then stays, and a tap on it isn't lost. */
  private rowKeeper(): (row: Row) => Row {
    const shown = new Map(this.rows().map((row) => [this.idOf(row), row]));
    // Equal rows without an id may be different records.
    shown.delete('');
    return (row) => {
      const id = this.idOf(row);
      const before = shown.get(id);
      // The server may send the same row twice, and each of the two elements needs an object of its own.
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
    // The rows that had failed to load have come now.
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

/** Compares part by part and stops at the first difference, which is quick for long pages. */
function isSame(one: unknown, other: unknown): boolean {
  if (!(one instanceof Object && other instanceof Object)) return one === other;
  const [parts, others] = [Object.entries(one), Object.entries(other)];
  return (
    parts.length === others.length &&
    parts.every(([name, part], index) => name === others[index][0] && isSame(part, others[index][1]))
  );
}
