import {
  afterNextRender,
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

/** The number of rows that a cheap phone can draw within one frame. */
const chunkSize = 10;
/** Rows are also drawn up to this distance from the visible part, in px. */
const margin = 400;

/**
 * A table: `<data-table [columns]="columns" [rows]="rows()" />`. If it is wider than the screen, the user swipes it, and the
 * first column stays in place. Of thousands of rows, only those near the visible part are drawn.
 *
 * The table scrolls by itself if the page gives it a height. If it is the page's only content, set `[isPage]="true"`, so that
 * the page scrolls it. The column titles stay in sight both ways.
 */
@Component({
  selector: 'data-table',
  templateUrl: './data-table.html',
  styleUrl: './data-table.scss',
  host: {
    '[class.page]': 'isPage()',
    '[class.wide]': 'isWide()',
    '[style.--first-width.px]': 'firstWidth()',
    // Keyboard users can only scroll an element that has the focus, and the table may contain nothing else to focus.
    tabindex: '0',
  },
})
export class DataTable<Row, Column extends TableColumn<Row> = TableColumn<Row>> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly columns = input.required<readonly Column[]>();
  /** Undefined while the rows are loading. Totals are empty then, since 0 would look like a real figure. */
  readonly rows = input<readonly Row[]>();
  /** The number of columns that stay in place while the others are swiped, at most two. */
  readonly fixedColumns = input(1);
  readonly isTotalLast = input(false);
  /** Shows each row on one line, as high as a finger needs. Long texts are cut off. */
  readonly isOneLine = input(false);
  readonly isPage = input(false);
  readonly kindOf = input<(row: Row) => RowKind>();
  readonly tapped = output<TableTap<Row, Column>>();

  protected readonly looks = computed(() =>
    this.columns().map(({ isText, isBar }, index) => {
      const left = this.fixedColumns() - index;
      return [isText && 'text', isBar && 'bar', left > 0 && `fixed-${index + 1}`, left === 1 && 'last-fixed']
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

  /** The labels of the closed sections. */
  protected readonly folded = signal<ReadonlySet<string>>(new Set());
  /** The rows that aren't in a closed section. `undefined` stands for the row of totals. */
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

  /** The range of chunks that are drawn. The second index isn't included. */
  private readonly near = signal([0, 2], { equal: ([a, b], [c, d]) => a === c && b === d });
  protected readonly drawn = computed(() => this.chunks().slice(...this.near()));
  protected readonly space = computed(() => {
    const [first, end] = this.near();
    return [this.chunks().slice(0, first), this.chunks().slice(end)].map((chunks) =>
      chunks.reduce((height, chunk) => height + this.heightOf(chunk), 0),
    );
  });
  private readonly drawnBodies = viewChildren<ElementRef<HTMLElement>>('drawnBody');
  /** The measured heights of chunks that have been drawn. */
  private readonly heights = new WeakMap<object, number>();
  /** The width of the first column depends on its texts. The second fixed column needs it for its position. */
  protected readonly firstWidth = signal(0);
  protected readonly isWide = signal(false);
  private box?: HTMLElement;

  constructor() {
    const destroyRef = inject(DestroyRef);
    const sizes = new ResizeObserver(this.look);
    afterNextRender(async () => {
      const content = this.element.closest('ion-content');
      if (content && this.isPage()) content.scrollX = true;
      const box = await findScrollBox(this.element);
      if (destroyRef.destroyed) return;
      this.box = box;
      box.addEventListener('scroll', this.look, { passive: true });
      for (const element of [box, this.element.firstElementChild!]) sizes.observe(element);
    });
    destroyRef.onDestroy(() => {
      sizes.disconnect();
      this.box?.removeEventListener('scroll', this.look);
    });
  }

  private readonly look = (): void => {
    const box = this.box!.getBoundingClientRect();
    // Beneath another page, elements have no size. The rows have to stay then.
    if (!box.height) return;
    const head = this.element.querySelector('thead')!;
    this.isWide.set(head.offsetWidth > Math.ceil(box.width));
    this.firstWidth.set(head.querySelector('th')!.offsetWidth);
    const drawn = this.drawn();
    this.drawnBodies().forEach(({ nativeElement }, index) =>
      this.heights.set(drawn[index], nativeElement.offsetHeight),
    );
    let end = head.getBoundingClientRect().bottom - box.top;
    const isNear = this.chunks().map((chunk) => {
      const start = end;
      end += this.heightOf(chunk);
      return end > -margin && start < box.height + margin;
    });
    if (isNear.includes(true)) this.near.set([isNear.indexOf(true), isNear.lastIndexOf(true) + 1]);
  };

  private heightOf(chunk: readonly unknown[]): number {
    return this.heights.get(chunk) ?? 44 * chunk.length;
  }

  protected textOf(column: Column, row: Row | undefined): string {
    return row === undefined ? this.totals()!.get(column)! : column.cell(row);
  }

  protected lookOf(index: number, text: string, row: Row | undefined): string {
    const { isText, isMarked, width } = this.columns()[index];
    const isCut = this.isOneLine() && isText && !!width && lettersIn(text) > 0.274 * width - 1.7;
    return `${this.looks()[index]}${isCut ? ' cut' : ''}${row && isMarked?.(row) ? ' marked' : ''}`;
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

/** Roughly how many Chinese characters are as wide as the text. */
function lettersIn(text: string): number {
  return 0.56 * text.length + 0.44 * (text.match(/[^\0-\xff]/g)?.length ?? 0);
}
