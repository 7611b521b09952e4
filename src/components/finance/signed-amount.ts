import { Component, computed, input } from '@angular/core';
import { signedAmount, type FundsEntry } from '@app/domain/finance/funds';

/** The amount of an entry, with its sign: green for money received, red for money spent. */
@Component({
  selector: 'signed-amount',
  template: `{{ amount()?.text }}`,
  styles: `
    :host {
      color: var(--status-bad);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }

    :host(.in) {
      color: var(--status-good);
    }
  `,
  host: { '[class.in]': 'amount()?.isIn' },
})
export class SignedAmountText {
  readonly entry = input.required<FundsEntry>();
  protected readonly amount = computed(() => signedAmount(this.entry()));
}
