import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import type { RowKind, TableColumn, TableTap } from '@app/domain/table/table-column';
import { findScrollBox } from '../page/scroll-box';

/** So few that a cheap phone draws them within a frame. */
const chunkSize = 10;

/**
 * Rows under a list of columns: `<data-table [columns]="columns" [rows]="rows()" />`. What is wider than the screen is
 * swiped; the first column stays. Of thousands of rows, those near what is in sight are drawn.
 *
 * It scrolls by itself where the page gives it a height. A page that consists of it scrolls it with `[isPage]="true"`. Both
 * ways its titles stay.
 */
@Component({
  selector: 'data-table',
  templateUrl: './data-table.html',
  styleUrl: './data-table.scss',
  host: { '[class.page]': 'isPage()' },
})
export class DataTable<Row, Column extends TableColumn<Row> = TableColumn<Row>> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly columns = input.required<readonly Column[]>();
  /** Until they are known, totals have no figures: 0 would be a statement. */
  readonly rows = input<readonly Row[]>();
  /** How many columns stay while the others are swiped: two at most. */
  readonly fixedColumns = input(1);
  readonly isTotalLast = input(false);
  /** Each row is as high as a finger needs, whatever is in it. */
  readonly isOneLine = input(false);
  readonly isPage = input(false);
  readonly kindOf = input<(row: Row) => RowKind>();
  readonly tapped = output<TableTap<Row, Column>>();

  protected readonly looks = computed(() =>
    this.columns().map(({ isText }, index) => {
      const left = this.fixedColumns() - index;
      return [isText && 'text', left > 0 && `fixed-${index + 1}`, left === 1 && 'last-fixed']
        .filter(Boolean)
        .join(' ');
    }),
  );

  private readonly totals = computed(() => {
    const rows = this.rows();
    const totals = this.columns().map(({ total }) => total);
    if (!totals.some((total) => total !== undefined)) return undefined;
    const texts = totals.map((total) => (typeof total === 'function' ? rows && total(rows) : total) ?? '');
    return new Map(this.columns().map((column, index) => [column, texts[index]]));
  });

  /** The labels of the sections whose rows are out of sight. */
  protected readonly folded = signal<ReadonlySet<string>>(new Set());
  /** The row of totals is the one without a record. */
  private readonly lines = computed((): readonly (Row | undefined)[] => {
    let isFolded = false;
    const rows = (this.rows() ?? []).filter((row) => {
      if (this.kindOf()?.(row) !== 'section') return !isFolded;
      isFolded = this.folded().has(this.columns()[0].cell(row));
      return true;
    });
    if (!this.totals()) return rows;
    return this.isTotalLast() ? [...rows, undefined] : [undefined, ...rows];
  });
  protected readonly chunks = computed(() => {
    const lines = this.lines();
    return Array.from({ length: Math.ceil(lines.length / chunkSize) }, (_, index) =>
      lines.slice(index * chunkSize, (index + 1) * chunkSize),
    );
  });

  private readonly chunkElements = viewChildren<ElementRef<HTMLElement>>('chunkBody');
  protected readonly near = signal<ReadonlySet<number>>(new Set([0, 1]));
  /** Of rows that were drawn before. */
  private readonly heights = new WeakMap<object, number>();

  constructor() {
    const destroyRef = inject(DestroyRef);
    const nearness = signal<IntersectionObserver | undefined>(undefined);
    afterNextRender(async () => {
      const root = await findScrollBox(this.element);
      if (destroyRef.destroyed) return;
      nearness.set(new IntersectionObserver((seen) => this.judge(seen), { root, rootMargin: '400px 0px' }));
    });
    afterRenderEffect((onCleanup) => {
      for (const { nativeElement } of this.chunkElements()) nearness()?.observe(nativeElement);
      onCleanup(() => nearness()?.disconnect());
    });
    // The second fixed column stays beside the first one, which is as wide as its texts.
    const widths = new ResizeObserver(([{ target }]) =>
      this.element.style.setProperty('--first-width', `${(target as HTMLElement).offsetWidth}px`),
    );
    afterNextRender(() => {
      widths.observe(this.element.querySelector('th')!);
      const content = this.element.closest('ion-content');
      if (content && this.isPage()) content.scrollX = true;
    });
    destroyRef.onDestroy(() => widths.disconnect());
  }

  private judge(seen: readonly IntersectionObserverEntry[]): void {
    const chunks = this.chunkElements().map(({ nativeElement }) => nativeElement as Element);
    const near = new Set(this.near());
    for (const { target, isIntersecting, boundingClientRect } of seen) {
      // Beneath another page nothing has a size, and everything must stay where it is.
      if (!boundingClientRect.width) continue;
      const index = chunks.indexOf(target);
      if (isIntersecting) near.add(index);
      else if (near.delete(index)) this.heights.set(this.chunks()[index], boundingClientRect.height);
    }
    this.near.set(near);
  }

  protected heightOf(chunk: readonly unknown[]): number {
    return this.heights.get(chunk) ?? 44 * chunk.length;
  }

  protected textOf(column: Column, row: Row | undefined): string {
    return row === undefined ? this.totals()!.get(column)! : column.cell(row);
  }

  protected fold(section: Row): void {
    const label = this.columns()[0].cell(section);
    this.folded.update((folded) => {
      const changed = new Set(folded);
      if (!changed.delete(label)) changed.add(label);
      return changed;
    });
  }
}
