import {
  afterNextRender,
  DestroyRef,
  Directive,
  effect,
  inject,
  Injector,
  input,
  signal,
  TemplateRef,
  untracked,
  ViewContainerRef,
  type ComponentRef,
} from '@angular/core';
import { RowChunk, type RowContext } from './row-chunk';
import { findScrollBox } from './scroll-box';

const chunkSize = 5;
/** So many chunks fill the screen several times over. */
const chunksAtOnce = 12;

/** The surroundings of a list can provide this. Another value of `answer` says that all rows have been loaded again. */
export abstract class ListAnswer {
  abstract answer(): unknown;
}

/**
 * Repeats an element for each row, as `@for` does, for lists that may grow to thousands:
 * `<button *longList="let row of customers.list()">`. Rows far from the visible part are removed from the page until the
 * user scrolls to them.
 *
 * The rows in view don't move on the screen when others are added above, below or between them. For this, a row has to stay
 * the same object when the list changes, and has to be drawn as one element. Titles between the rows are texts. If the page
 * itself filters the rows, pass the filter with `for: filter()`: when it changes, the list starts at the top again.
 */
@Directive({ selector: '[longList][longListOf]' })
export class LongList<Row> {
  private readonly template = inject<TemplateRef<RowContext<Row>>>(TemplateRef);
  private readonly place = inject(ViewContainerRef);
  private readonly injector = inject(Injector);
  private readonly content = inject(ListAnswer, { optional: true });
  private readonly chunks: ComponentRef<RowChunk<Row>>[] = [];

  readonly longListOf = input.required<readonly Row[]>();
  readonly longListFor = input<unknown>();

  private box?: HTMLElement;
  private nearness?: IntersectionObserver;
  private heights?: ResizeObserver;

  /** Rows that are drawn with the next frames. */
  private readonly coming = new Set<RowChunk<Row>>();

  private question: unknown;
  private answer: unknown;
  private shown: readonly Row[] = [];
  /** The number of all rows, including those that aren't shown yet. */
  private offered = 0;
  /** The records in view, and how far below the list's beginning each of them begins. */
  private inView: { row: Row; offset: number }[] = [];
  /** The scroll position when `inView` was last determined. */
  private top = 0;
  /** Counted up when the user scrolls while rows wait to be shown, so that these are considered again. */
  private readonly looks = signal(0);

  constructor() {
    effect(() => {
      const [rows, question] = [this.longListOf(), this.longListFor()];
      const answer = this.content?.answer();
      this.looks();
      untracked(() => {
        if (question !== this.question) this.beginAnew(question);
        const isRenewed = answer !== this.answer;
        this.answer = answer;
        this.draw(isRenewed ? rows : this.withoutIntruders(rows));
      });
    });
    const destroyRef = inject(DestroyRef);
    afterNextRender(async () => {
      const box = await findScrollBox((this.place.element.nativeElement as Node).parentElement);
      if (!destroyRef.destroyed) this.watch(box);
    });
    destroyRef.onDestroy(() => {
      this.shown = [];
      this.box?.removeEventListener('scroll', this.look);
      this.nearness?.disconnect();
      this.heights?.disconnect();
    });
  }

  private watch(box: HTMLElement): void {
    this.box = box;
    this.nearness = new IntersectionObserver((entries) => this.judge(entries), {
      root: box,
      rootMargin: '1000px 0px',
    });
    // The height of far rows is only an estimate. When they get their real height, the rows in view must not move.
    this.heights = new ResizeObserver(() => this.holdView());
    // Scroll anchoring is off, since not every browser has it, and none recognises rows that were exchanged.
    box.style.overflowAnchor = 'none';
    box.addEventListener('scroll', this.look, { passive: true });
    for (const { instance } of this.chunks) this.observe(instance);
  }

  private observe({ element }: RowChunk<Row>): void {
    this.nearness?.observe(element);
    this.heights?.observe(element);
  }

  private judge(entries: readonly IntersectionObserverEntry[]): void {
    const chunks = new Map<Element, RowChunk<Row>>(
      this.chunks.map(({ instance }) => [instance.element, instance]),
    );
    for (const { target, isIntersecting, boundingClientRect } of entries) {
      const chunk = chunks.get(target);
      // Beneath another page, elements have no size. Their rows have to stay then.
      if (!chunk || !boundingClientRect.width) continue;
      if (!isIntersecting && chunk.isNear()) chunk.height.set(boundingClientRect.height);
      const isSeen = boundingClientRect.top < this.box!.getBoundingClientRect().bottom;
      this.coming.delete(chunk);
      if (isIntersecting && !chunk.isNear() && !isSeen) this.drawSoon(chunk);
      else chunk.isNear.set(isIntersecting);
    }
  }

  /** Rows below the screen are drawn a few at a time, so that no frame takes long. */
  private drawSoon(chunk: RowChunk<Row>): void {
    this.coming.add(chunk);
    if (this.coming.size > 1) return;
    const drawNext = () => {
      const [next] = this.coming;
      next?.isNear.set(true);
      this.coming.delete(next);
      if (this.coming.size) requestAnimationFrame(drawNext);
    };
    requestAnimationFrame(drawNext);
  }

  private readonly look = (): void => {
    // Rows may have been drawn since the last look.
    this.holdView();
    const box = this.box!;
    const edges = box.getBoundingClientRect();
    const isSeen = ({ top, bottom }: DOMRect) => bottom > edges.top && top < edges.bottom;
    this.inView = this.chunks
      .filter(({ instance }) => instance.isNear() && isSeen(instance.element.getBoundingClientRect()))
      .flatMap(({ instance: { element, rows } }) =>
        [...element.children].map((child, index) => ({ child, row: rows()[index] })),
      )
      // Titles are texts. They can't be used, since the next answer may have the same title elsewhere.
      .filter(({ child, row }) => typeof row === 'object' && isSeen(child.getBoundingClientRect()))
      .map(({ child, row }) => ({ row, offset: this.offsetOf(child) }));
    this.top = box.scrollTop;
    if (this.shown.length === this.longListOf().length) return;
    // In a list of less than two screens, waiting rows might never get out of sight. So only the first row is held, and
    // the others may move.
    if (box.scrollHeight < 2 * box.clientHeight) this.inView.splice(1);
    this.looks.update((looks) => looks + 1);
  };

  private offsetOf(row: Element): number {
    return row.getBoundingClientRect().top - this.chunks[0].instance.element.getBoundingClientRect().top;
  }

  private beginAnew(question: unknown): void {
    this.question = question;
    this.inView = [];
    if (this.box) this.box.scrollTop = 0;
  }

  /**
   * Rows that a further page adds between the rows in view are held back until their place is out of sight, so that
   * nothing moves under the thumb. After a reload all rows show at once, since the user may look for what he has just
   * changed.
   */
  private withoutIntruders(rows: readonly Row[]): readonly Row[] {
    const places = this.inView.map(({ row }) => rows.indexOf(row));
    if (!places.length || places.includes(-1)) return rows;
    const [first, last, known] = [places[0], places[places.length - 1], new Set(this.shown)];
    return rows.filter((row, place) => place < first || place > last || known.has(row));
  }

  private draw(rows: readonly Row[]): void {
    this.shown = rows;
    const whole = Math.ceil(rows.length / chunkSize);
    for (const chunk of this.chunks.splice(whole)) chunk.destroy();
    const lastInView = Math.max(-1, ...this.inView.map(({ row }) => rows.indexOf(row)));
    const needed = Math.max(this.chunks.length, Math.floor(lastInView / chunkSize)) + chunksAtOnce;
    const count = Math.min(whole, needed);
    // The chunks for far rows are added with the next frames, since hundreds at once would cause a noticeable delay.
    if (count < whole) requestAnimationFrame(() => this.shown === rows && this.draw(rows));
    for (let index = 0; index < count; index++) {
      const own = rows.slice(index * chunkSize, (index + 1) * chunkSize);
      const chunk = (this.chunks[index] ??= this.addChunk());
      const before = chunk.instance.rows();
      if (own.length !== before.length || own.some((row, place) => row !== before[place])) {
        chunk.setInput('rows', own);
      }
    }
    this.guessHeights();
    for (const { row } of this.inView) this.find(row).chunk?.isNear.set(true);
    const offered = this.longListOf().length;
    const hasGrown = offered > this.offered;
    this.offered = offered;
    const settle = () => {
      this.guessHeights();
      this.holdView();
      // If all new rows are held back at the end of the list, nothing moves and no scroll event comes. This one lets
      // listeners that load further pages check again.
      if (hasGrown && rows.length < offered) this.box?.dispatchEvent(new Event('scroll'));
    };
    afterNextRender(settle, { injector: this.injector });
  }

  private addChunk(): ComponentRef<RowChunk<Row>> {
    const chunk = this.place.createComponent<RowChunk<Row>>(RowChunk);
    // Only the first chunk is drawn at once. The observer draws the next ones after the first frame.
    chunk.instance.isNear.set(!this.chunks.length);
    chunk.setInput('template', this.template);
    chunk.setInput('rows', []);
    this.observe(chunk.instance);
    return chunk;
  }

  /** Rows that were never drawn are estimated to be as high as the first ones. */
  private guessHeights(): void {
    const unknown = this.chunks.map(({ instance }) => instance).filter((chunk) => !chunk.height());
    if (!unknown.length) return;
    const first = this.chunks[0].instance;
    const height = (first.isNear() ? first.element.clientHeight : first.height()) / first.rows().length;
    for (const chunk of unknown) chunk.height.set(chunk.rows().length * height || 0);
  }

  /** Scrolls by as much as the rows in view have moved within the list. */
  private holdView(): void {
    const held = this.inView.find(({ row }) => this.find(row).element);
    if (!held || !this.box?.clientHeight) return;
    const moved = this.offsetOf(this.find(held.row).element!) - held.offset;
    if (Math.abs(moved) < 1) return;
    // At the end of a list that has grown shorter, the browser has already scrolled back itself.
    const isAtEnd = this.box.scrollTop >= this.box.scrollHeight - this.box.clientHeight - 1;
    this.box.scrollTop = (isAtEnd ? this.top : this.box.scrollTop) + moved;
    this.top = this.box.scrollTop;
    for (const seen of this.inView) seen.offset += moved;
  }

  private find(row: Row): { chunk?: RowChunk<Row>; element?: Element } {
    const place = this.shown.indexOf(row);
    const chunk = this.chunks[Math.floor(place / chunkSize)]?.instance;
    return { chunk, element: chunk?.element.children[place % chunkSize] };
  }

  static ngTemplateContextGuard<Row>(_: LongList<Row>, context: unknown): context is RowContext<Row> {
    return !!context;
  }
}
