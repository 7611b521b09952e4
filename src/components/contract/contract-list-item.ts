/*
 * Shows one contract as a button with its status, quantities, customer, price and seller. The
 * button has no click handler, so a tap bubbles up to the element that placed this component.
 * Status text, style and countdown are derived from the row and follow when another row is bound.
 */
import { Component, computed, input } from '@angular/core';
import { statusStyle } from '@app/domain/approval/approval-status';
import {
  contractStatusLabel,
  deliveryCountdown,
  type ContractListRow,
} from '@app/domain/contract/contract-list';
import { MoneyUnitPipe } from '../text/pipes';

/** A sales contract in a list, which decides what a tap does. */
@Component({
  selector: 'contract-list-item',
  imports: [MoneyUnitPipe],
  template: `
    @let contract = contractItem();
    <button type="button">
      <span class="line">
        <span class="status" [class]="style()">{{ status() }}</span>
        <span>{{ contract.contractNo }}</span>
        <span class="delivery"
          >交车{{ contract.arrivedQuantity || 0 }}台/共{{ contract.contractQuantity }}台{{
            countdown()
          }}</span
        >
      </span>
      <span class="line">
        <span class="customer">{{ contract.customerName }}</span>
        <span [class.loan]="contract.buyTypeMeaning === '按揭消贷'">{{ contract.buyTypeMeaning }}</span>
      </span>
      <span>{{ contract.vehicleGroupInfo }}</span>
      <span class="line">
        <span class="total">合计:{{ contract.vehiclePriceTotal | moneyUnit }}</span>
        <span>销售员：{{ contract.seller }}</span>
      </span>
    </button>
  `,
  styleUrl: './contract-list-item.scss',
})
export class ContractListItemComponent {
  /**
   * Bind a new object to show a change, as a row that is changed in place isn't noticed. A missing
   * `arrivedQuantity` counts as 0: a contract for 3 vehicles then reads 交车0台/共3台.
   */
  readonly contractItem = input.required<ContractListRow>();

  protected readonly status = computed(() => contractStatusLabel(this.contractItem().status));
  /**
   * Starts from the raw status like the label does, so the style doesn't depend on the label's
   * wording.
   */
  protected readonly style = computed(() => statusStyle(this.contractItem().status));
  protected readonly countdown = computed(() => deliveryCountdown(this.contractItem()));
}
