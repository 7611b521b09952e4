import { computed, signal, type Signal } from '@angular/core';
import { keyOf } from '@app/domain/server/records';

/**
 * The ticked rows of a list, in the order in which the user ticked them. They stay ticked when the list is loaded
 * again, unless it no longer contains them.
 */
export class Selection<Row extends object> {
  private readonly ticked = signal<readonly unknown[]>([]);

  readonly rows = computed(() => {
    const offered = new Map(this.offered().map((row) => [this.keyOf(row), row]));
    return this.ticked()
      .map((id) => offered.get(id))
      .filter((row) => row !== undefined);
  });
  readonly isWhole = computed(() => !!this.rows().length && this.rows().length === this.offered().length);

  constructor(
    private readonly offered: Signal<readonly Row[]>,
    private readonly idOf: (row: Row) => unknown,
  ) {}

  private readonly keyOf = (row: Row) => keyOf(row, this.idOf(row));

  toggle(row: Row): void {
    const rows = this.rows();
    this.tick(rows.includes(row) ? rows.filter((other) => other !== row) : [...rows, row]);
  }

  selectAll(): void {
    this.tick(this.offered());
  }

  clear(): void {
    this.tick([]);
  }

  private tick(rows: readonly Row[]): void {
    this.ticked.set(rows.map(this.keyOf));
  }
}
