import { Component, computed, input } from '@angular/core';
import type { TableColumn } from '@app/domain/table/table-column';

/**
 * Rows under a list of columns: `<data-table [columns]="columns" [rows]="rows()" />`. What is wider than the screen is
 * swiped; the first column stays. Where the page gives it a height, it scrolls in it by itself, and its titles stay too.
 */
@Component({
  selector: 'data-table',
  templateUrl: './data-table.html',
  styleUrl: './data-table.scss',
})
export class DataTable<Row> {
  readonly columns = input.required<readonly TableColumn<Row>[]>();
  /** Until they are known, totals have no figures: 0 would be a statement. */
  readonly rows = input<readonly Row[]>();

  protected readonly totals = computed(() => {
    const rows = this.rows();
    const totals = this.columns().map(({ total }) => total);
    if (!totals.some((total) => total !== undefined)) return undefined;
    return totals.map((total) => (typeof total === 'function' ? rows && total(rows) : total) ?? '');
  });
}
