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
/** Together their rows fill the screen several times over. */
const chunksAtOnce = 12;

/** What surrounds a list may tell, by another value, that all its rows have come anew. */
export abstract class ListAnswer {
  abstract answer(): unknown;
}

/**
 * Repeats an element for each row, as `@for` does, for lists that may grow to thousands:
 * `<button *longList="let row of customers.list()">`. Far rows are taken out of the page until they are scrolled to.
 *
 * The rows in view stay under the thumb, whatever is sorted in above, below or between them. For this, the same row is the
 * same value and one element; titles stand as texts between the records. Where a page itself narrows the rows down,
 * `for: filter()` tells what they answer: another answer is looked at from its beginning.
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
  /** How many rows there are, with those that wait. */
  private offered = 0;
  /** The records in view, and how far below the list's beginning each of them begins. */
  private inView: { row: Row; offset: number }[] = [];
  /** Where the box was scrolled to when they were looked at. */
  private top = 0;
  /** Grows when somebody has scrolled while rows wait to be shown. */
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
    // Far rows take a height that is only guessed: what they really take must not move the others.
    this.heights = new ResizeObserver(() => this.holdView());
    // Not every browser keeps the place by itself, and none knows that rows were exchanged.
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
      // Beneath another page nothing has a size, and everything must stay where it is.
      if (!chunk || !boundingClientRect.width) continue;
      if (!isIntersecting && chunk.isNear()) chunk.height.set(boundingClientRect.height);
      const isSeen = boundingClientRect.top < this.box!.getBoundingClientRect().bottom;
      this.coming.delete(chunk);
      if (isIntersecting && !chunk.isNear() && !isSeen) this.drawSoon(chunk);
      else chunk.isNear.set(isIntersecting);
    }
  }

  /** Rows below the screen come a few at a time, so that no frame takes long. */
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
      // A title may stand in the next answer too.
      .filter(({ child, row }) => typeof row === 'object' && isSeen(child.getBoundingClientRect()))
      .map(({ child, row }) => ({ row, offset: this.offsetOf(child) }));
    this.top = box.scrollTop;
    if (this.shown.length === this.longListOf().length) return;
    // On less than two screens they might never come to stand out of sight.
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
   * What further pages bring between the rows in view waits until its place is out of sight: nothing slips in under the
   * thumb. Rows that have come anew show at once, since the user may look for what he has just changed.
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
    // The places of far rows come with the next frames: hundreds of them at once would be felt.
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
      // At the end, nothing moves when all that came has to wait. Whoever brings further pages there must look again.
      if (hasGrown && rows.length < offered) this.box?.dispatchEvent(new Event('scroll'));
    };
    afterNextRender(settle, { injector: this.injector });
  }

  private addChunk(): ComponentRef<RowChunk<Row>> {
    const chunk = this.place.createComponent<RowChunk<Row>>(RowChunk);
    // The first rows fill the screen; the next ones come when the browser has drawn these.
    chunk.instance.isNear.set(!this.chunks.length);
    chunk.setInput('template', this.template);
    chunk.setInput('rows', []);
    this.observe(chunk.instance);
    return chunk;
  }

  /** Rows that were never drawn probably take what the first ones take. */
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
    // At the end, the browser has scrolled back by itself as far as the list has grown shorter.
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
