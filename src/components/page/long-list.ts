import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  DestroyRef,
  Directive,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
  TemplateRef,
  untracked,
  ViewContainerRef,
  type ComponentRef,
} from '@angular/core';
import { findScrollBox } from './scroll-box';

interface RowContext<Row> {
  $implicit: Row;
}

const chunkSize = 10;

/** Some rows of a long list, drawn while they are near the visible part; otherwise only their height remains. */
@Component({
  selector: 'row-chunk',
  imports: [NgTemplateOutlet],
  template: `
    @if (isNear()) {
      @for (row of rows(); track $index) {
        <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: row }" />
      }
    }
  `,
  styles: ':host { display: block; }',
  host: { '[style.height.px]': 'isNear() ? null : height()' },
})
export class RowChunk<Row> {
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly rows = input.required<readonly Row[]>();
  readonly template = input.required<TemplateRef<RowContext<Row>>>();

  readonly isNear = signal(false);
  /** As it was when its rows were last drawn; before that, what they will probably take. */
  readonly height = signal(0);
}

/**
 * Repeats an element for each row, as `@for` does, for lists that may grow to thousands:
 * `<button *longList="let row of customers.list()">`. Far rows are taken out of the page until they are scrolled to. Each
 * row is one element; the same row is the same value. Whatever changes above it, the row in view stays under the thumb.
 */
@Directive({ selector: '[longList][longListOf]' })
export class LongList<Row> {
  private readonly template = inject<TemplateRef<RowContext<Row>>>(TemplateRef);
  private readonly place = inject(ViewContainerRef);
  private readonly injector = inject(Injector);
  private readonly chunks: ComponentRef<RowChunk<Row>>[] = [];

  readonly longListOf = input.required<readonly Row[]>();

  private box?: HTMLElement;
  private nearness?: IntersectionObserver;
  private heights?: ResizeObserver;
  /** The topmost row in view, and how far below the upper edge it begins. */
  private held?: { row: Row; distance: number };

  constructor() {
    effect(() => {
      const rows = this.longListOf();
      untracked(() => this.draw(rows));
    });
    const destroyRef = inject(DestroyRef);
    afterNextRender(async () => {
      const box = await findScrollBox((this.place.element.nativeElement as Node).parentElement);
      if (!destroyRef.destroyed) this.watch(box);
    });
    destroyRef.onDestroy(() => {
      this.box?.removeEventListener('scroll', this.hold);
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
    this.heights = new ResizeObserver(() => this.restore());
    // Not every browser keeps the place by itself, and none knows that rows were exchanged.
    box.style.overflowAnchor = 'none';
    box.addEventListener('scroll', this.hold, { passive: true });
    for (const { instance } of this.chunks) this.observe(instance);
  }

  private observe({ element }: RowChunk<Row>): void {
    this.nearness?.observe(element);
    this.heights?.observe(element);
  }

  private judge(entries: readonly IntersectionObserverEntry[]): void {
    for (const { target, isIntersecting, boundingClientRect } of entries) {
      const chunk = this.chunks.find(({ instance }) => instance.element === target)?.instance;
      // Beneath another page nothing has a size, and everything must stay where it is.
      if (!chunk || !boundingClientRect.width) continue;
      if (!isIntersecting && chunk.isNear()) chunk.height.set(boundingClientRect.height);
      chunk.isNear.set(isIntersecting);
    }
  }

  private readonly hold = (): void => {
    this.held = undefined;
    if (!this.box?.scrollTop) return;
    const top = this.box.getBoundingClientRect().top;
    for (const { instance: chunk } of this.chunks) {
      if (!chunk.isNear() || chunk.element.getBoundingClientRect().bottom <= top) continue;
      const elements = [...chunk.element.children];
      const index = elements.findIndex((element) => element.getBoundingClientRect().bottom > top);
      if (index < 0) continue;
      const distance = elements[index].getBoundingClientRect().top - top;
      this.held = { row: chunk.rows()[index], distance };
      return;
    }
  };

  private restore(): void {
    const { box, held } = this;
    if (!box?.scrollTop || !held) return;
    const index = this.longListOf().indexOf(held.row);
    const element = this.chunks[Math.floor(index / chunkSize)]?.instance.element.children[index % chunkSize];
    if (!element?.clientHeight) return;
    const moved = element.getBoundingClientRect().top - box.getBoundingClientRect().top - held.distance;
    if (Math.abs(moved) >= 1) box.scrollTop += moved;
  }

  private draw(rows: readonly Row[]): void {
    const count = Math.ceil(rows.length / chunkSize);
    for (const chunk of this.chunks.splice(count)) chunk.destroy();
    for (let index = 0; index < count; index++) {
      const own = rows.slice(index * chunkSize, (index + 1) * chunkSize);
      const chunk = (this.chunks[index] ??= this.addChunk(own.length));
      const before = chunk.instance.rows();
      if (own.length !== before.length || own.some((row, place) => row !== before[place])) {
        chunk.setInput('rows', own);
      }
    }
    const held = this.held ? rows.indexOf(this.held.row) : -1;
    if (held < 0) return;
    this.chunks[Math.floor(held / chunkSize)].instance.isNear.set(true);
    afterNextRender(() => this.restore(), { injector: this.injector });
  }

  private addChunk(count: number): ComponentRef<RowChunk<Row>> {
    const chunk = this.place.createComponent<RowChunk<Row>>(RowChunk);
    // The first rows fill the screen; the next ones come when the browser has drawn these.
    if (!this.chunks.length) chunk.instance.isNear.set(true);
    else chunk.instance.height.set(count * this.usualHeight());
    chunk.setInput('template', this.template);
    chunk.setInput('rows', []);
    this.observe(chunk.instance);
    return chunk;
  }

  /** Of one row, as the first ones are. */
  private usualHeight(): number {
    const [first] = this.chunks;
    const height = first.instance.isNear() ? first.instance.element.clientHeight : first.instance.height();
    return height / (first.instance.rows().length || 1) || 64;
  }

  static ngTemplateContextGuard<Row>(_: LongList<Row>, context: unknown): context is RowContext<Row> {
    return !!context;
  }
}
