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

/** So few that a cheap phone draws them within a frame. */
const chunkSize = 10;
/** How far beyond what is in sight rows are drawn, in px. */
const margin = 400;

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
  host: {
    '[class.page]': 'isPage()',
    '[class.wide]': 'isWide()',
    '[style.--first-width.px]': 'firstWidth()',
    // Keys scroll what has the focus, and a table may have nothing to tap.
    tabindex: '0',
  },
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

  /** Which chunks are drawn: from the first up to the second. */
  private readonly near = signal([0, 2], { equal: ([a, b], [c, d]) => a === c && b === d });
  protected readonly drawn = computed(() => this.chunks().slice(...this.near()));
  protected readonly space = computed(() => {
    const [first, end] = this.near();
    return [this.chunks().slice(0, first), this.chunks().slice(end)].map((chunks) =>
      chunks.reduce((height, chunk) => height + this.heightOf(chunk), 0),
    );
  });
  private readonly drawnBodies = viewChildren<ElementRef<HTMLElement>>('drawnBody');
  /** Of rows that were drawn before. */
  private readonly heights = new WeakMap<object, number>();
  /** The second fixed column stays beside the first one, which is as wide as its texts. */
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
    // Beneath another page nothing has a size, and everything must stay where it is.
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

/** About how many Chinese characters would take the same room. */
function lettersIn(text: string): number {
  return 0.56 * text.length + 0.44 * (text.match(/[^\0-\xff]/g)?.length ?? 0);
}
