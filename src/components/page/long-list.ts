import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  DestroyRef,
  Directive,
  effect,
  ElementRef,
  inject,
  input,
  signal,
  TemplateRef,
  untracked,
  ViewContainerRef,
  type ComponentRef,
} from '@angular/core';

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
  host: { '[style.height.px]': 'isNear() ? null : height || rows().length * usualHeight' },
})
export class RowChunk<Row> {
  readonly rows = input.required<readonly Row[]>();
  readonly template = input.required<TemplateRef<RowContext<Row>>>();

  readonly isNear = signal(false);
  /** As it was when its rows were last drawn. */
  protected height = 0;
  protected readonly usualHeight = 64;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(async () => {
      const root = await element.closest('ion-content')?.getScrollElement();
      if (destroyRef.destroyed) return;
      const observer = new IntersectionObserver(
        (entries) => {
          const { isIntersecting, boundingClientRect } = entries.at(-1)!;
          // Beneath another page nothing has a size, and everything must stay where it is.
          if (!boundingClientRect.width) return;
          if (!isIntersecting) this.height = boundingClientRect.height;
          this.isNear.set(isIntersecting);
        },
        { root, rootMargin: '1000px 0px' },
      );
      observer.observe(element);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}

/**
 * Repeats an element for each row, as `@for` does, for lists that may grow to thousands:
 * `<button *longList="let row of customers.list()">`. Far rows are taken out of the page until they are scrolled to.
 */
@Directive({ selector: '[longList][longListOf]' })
export class LongList<Row> {
  private readonly template = inject<TemplateRef<RowContext<Row>>>(TemplateRef);
  private readonly place = inject(ViewContainerRef);
  private readonly chunks: ComponentRef<RowChunk<Row>>[] = [];

  readonly longListOf = input.required<readonly Row[]>();

  constructor() {
    effect(() => {
      const rows = this.longListOf();
      untracked(() => this.draw(rows));
    });
  }

  private draw(rows: readonly Row[]): void {
    const count = Math.ceil(rows.length / chunkSize);
    for (const chunk of this.chunks.splice(count)) chunk.destroy();
    for (let index = 0; index < count; index++) {
      const own = rows.slice(index * chunkSize, (index + 1) * chunkSize);
      const chunk = (this.chunks[index] ??= this.addChunk());
      const before = chunk.instance.rows();
      if (own.length !== before.length || own.some((row, place) => row !== before[place])) {
        chunk.setInput('rows', own);
      }
    }
  }

  private addChunk(): ComponentRef<RowChunk<Row>> {
    const chunk = this.place.createComponent<RowChunk<Row>>(RowChunk);
    // The first rows fill the screen; the next ones come when the browser has drawn these.
    if (!this.chunks.length) chunk.instance.isNear.set(true);
    chunk.setInput('template', this.template);
    chunk.setInput('rows', []);
    return chunk;
  }

  static ngTemplateContextGuard<Row>(_: LongList<Row>, context: unknown): context is RowContext<Row> {
    return !!context;
  }
}
