/*
 * Puts a label beside projected content, with room for further elements at either end. The value
 * keeps its line breaks and may wrap anywhere, so long texts without spaces stay inside the row. A
 * parent can set `--label-width` to align the labels of several rows, and the last row among its
 * siblings has no border.
 */
import { Component, input } from '@angular/core';

/**
 * One read-only line of a record: `<value-row label="电话">{{ mobile }}</value-row>`. Elements marked `slot="start"` or
 * `slot="end"` stand beside the value.
 */
@Component({
  selector: 'value-row',
  template: `
    <ng-content select="[slot=start]" />
    @if (label(); as label) {
      <span class="label">{{ label }}</span>
    }
    <span class="value"><ng-content /></span>
    <ng-content select="[slot=end]" />
  `,
  styles: `
    :host {
      display: flex;
      gap: 4px 12px;
      align-items: baseline;
      min-height: 44px;
      padding: 4px 16px;
      font-size: 0.9375rem;
      line-height: 1.5;
    }

    :host(:not(:last-child)) {
      border-bottom: 1px solid var(--ion-border-color);
    }

    .label {
      flex: none;
      width: var(--label-width, 6em);
      padding-block: 6px;
      color: var(--ion-color-medium);
      text-align: start;
      overflow-wrap: anywhere;
    }

    .value {
      flex: 1;
      min-width: 0;
      padding-block: 6px;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class ValueRow {
  /**
   * An empty label draws no element, so the value takes up its space too.
   */
  readonly label = input('');
}
