/*
 * Draws the given lines as a description list, label on the left and value on the right, without
 * formatting the values.
 */
import { Component, input } from '@angular/core';

export interface AmountLine {
  /**
   * Also identifies the row when the list is redrawn, so labels should differ within one list.
   */
  label: string;
  /**
   * Null and undefined leave the place empty, while 0 is shown.
   */
  value: string | number | null | undefined;
}

/** A list of amounts with their labels. */
@Component({
  selector: 'amount-lines',
  template: `
    <dl>
      @for (line of lines(); track line.label) {
        <div>
          <dt>{{ line.label }}</dt>
          <dd>{{ line.value }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      margin: 0;
      padding: 4px 16px 8px;
    }

    div {
      display: flex;
      flex-wrap: wrap;
      gap: 0 12px;
      align-items: center;
      min-height: 40px;
    }

    dt {
      color: var(--ion-color-medium);
      font-size: 0.9375rem;
    }

    dd {
      margin: 0 0 0 auto;
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class AmountLines {
  readonly lines = input.required<readonly AmountLine[]>();
}
