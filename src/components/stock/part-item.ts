/*
 * Draws one stock row as a plain button with no click handler of its own, so the surrounding list
 * has to handle the tap. A missing or zero quantity reads 0.
 */
import { Component, input } from '@angular/core';
import type { PartStockRow } from '@app/domain/stock/part-stock';

/** A part in a list, which decides what a tap does. */
@Component({
  selector: 'part-item',
  template: `
    <button type="button">
      <span class="name">{{ part().part_name }}</span>
      <span class="name quantity">{{ part().quantity || '0' }}</span>
      <span>{{ part().part_no }} / {{ part().producing_area }}</span>
      <span class="place">{{ part().warehouse_name }}</span>
    </button>
  `,
  styleUrl: './part-item.scss',
})
export class PartItemComponent {
  readonly part = input.required<PartStockRow>();
}
