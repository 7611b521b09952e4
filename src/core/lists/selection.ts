import { computed, signal, type Signal } from '@angular/core';

/**
 * Which rows of a list are ticked, in the order in which they were. They stay so when the list is loaded anew; one that is
 * offered no more is ticked no more.
 */
export class Selection<Row extends object> {
  /** By their ids. */
  private readonly ticked = signal<readonly unknown[]>([]);

  readonly rows = computed(() => {
    const offered = new Map(this.offered().map((row) => [this.idOf(row), row]));
    return this.ticked()
      .map((id) => offered.get(id))
      .filter((row) => row !== undefined);
  });
  readonly isWhole = computed(() => !!this.rows().length && this.rows().length === this.offered().length);

  constructor(
    private readonly offered: Signal<readonly Row[]>,
    private readonly idOf: (row: Row) => unknown,
  ) {}

  toggle(row: Row): void {
    const rows = this.rows();
    this.tick(rows.includes(row) ? rows.filter((other) => other !== row) : [...rows, row]);
  }

  toggleAll(): void {
    this.tick(this.isWhole() ? [] : this.offered());
  }

  clear(): void {
    this.tick([]);
  }

  private tick(rows: readonly Row[]): void {
    this.ticked.set(rows.map(this.idOf));
  }
}
