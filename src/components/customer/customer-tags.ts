/*
 * Shows up to three small labels, taken from the fields of one customer row and computed again
 * when the row changes.
 */
import { Component, computed, input } from '@angular/core';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';

/** A customer's kind, standing and industry, as far as they are known. */
@Component({
  selector: 'customer-tags',
  template: `
    @for (tag of tags(); track $index) {
      <span>{{ tag }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 6px;
    }

    span {
      padding: 2px 8px;
      border-radius: 10px;
      background: var(--ion-color-light);
      color: var(--ion-color-medium);
      font-size: 0.75rem;
    }
  `,
})
export class CustomerTags {
  readonly customer = input.required<Partial<CustomerListRow>>();
  protected readonly tags = computed(() => {
    const { customer_kind, object_property, profession } = this.customer();
    // Drops null, undefined and '', so that no empty label is drawn. A customer with only a kind
    // and an industry gets two labels, in that order.
    return [customer_kind, object_property, profession].filter((tag) => tag);
  });
}
