/*
 * Lays a flat list of figures out as a table, filled row by row, with an optional figure in front
 * that spans the full height. `getRows` does the arranging and the template only draws its result,
 * with a blank cell for each gap.
 */
import { Component, computed, input } from '@angular/core';

/** One labelled figure. */
export interface HeaderCell {
  title: string;
  value?: string | number | null;
  unit?: string;
  rowSpan?: number;
}

/**
 * Figures in two columns, beside a `header` figure as high as all of them if there is one: `<contract-header
 * [detail]="figures()" />`.
 */
@Component({
  selector: 'contract-header',
  template: `
    @if (title()) {
      <h2>{{ title() }}</h2>
    }
    <table>
      @for (row of rows(); track $index) {
        <tr>
          @for (cell of row; track $index) {
            @if (cell) {
              <td [attr.rowspan]="cell.rowSpan" [class.lead]="cell.rowSpan">
                <small>{{ cell.title }}</small>
                <b>{{ cell.value }}{{ cell.unit }}</b>
              </td>
            } @else {
              <td>&nbsp;</td>
            }
          }
        </tr>
      }
    </table>
  `,
  styleUrl: './contract-header.scss',
})
export class ContractHeaderComponent {
  readonly header = input<HeaderCell | null | false>();
  readonly detail = input<readonly (HeaderCell | null | undefined)[]>([]);
  readonly title = input('');

  /**
   * Two figures to a row, not counting the header.
   */
  protected readonly rows = computed(() => this.getRows(2));

  /**
   * Five figures with a count of 2 give ceil(5 / 2) = 3 rows; the last holds `detail[4]` and
   * undefined, drawn as a blank cell. The header goes into row 0 only, its `rowSpan` set to 3.
   * Without figures there are no rows, and the header is not drawn either.
   */
  getRows(count: number): (HeaderCell | null | undefined)[][] {
    const [header, detail] = [this.header(), this.detail()];
    const rowSpan = Math.ceil(detail.length / count);
    return Array.from({ length: rowSpan }, (_, row) => [
      ...(header && !row ? [{ ...header, rowSpan }] : []),
      ...Array.from({ length: count }, (_, place) => detail[row * count + place]),
    ]);
  }
}
