import { computed, signal, type Signal } from '@angular/core';

/** Which rows of a list are ticked, in the order in which they were. A row that is offered no more is ticked no more. */
export class Selection<Row> {
  private readonly ticked = signal<readonly Row[]>([]);

  readonly rows = computed(() => {
    const offered = new Set(this.offered());
    return this.ticked().filter((row) => offered.has(row));
  });
  readonly isWhole = computed(() => !!this.rows().length && this.rows().length === this.offered().length);

  constructor(private readonly offered: Signal<readonly Row[]>) {}

  toggle(row: Row): void {
    const rows = this.rows();
    this.ticked.set(rows.includes(row) ? rows.filter((other) => other !== row) : [...rows, row]);
  }

  toggleAll(): void {
    this.ticked.set(this.isWhole() ? [] : this.offered());
  }

  clear(): void {
    this.ticked.set([]);
  }
}
