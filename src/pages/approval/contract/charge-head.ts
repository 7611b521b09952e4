/*
 * Draws the inside of a button: an icon chosen by `kind`, the projected name, the sum as money and
 * a chevron that points down while open. It keeps no state and has no output, so the owner listens
 * for the click on the button itself and passes a new `isOpen` back in.
 */
import { Component, input } from '@angular/core';
import {
  cardOutline,
  chevronDown,
  chevronForward,
  constructOutline,
  giftOutline,
  receiptOutline,
  shieldCheckmarkOutline,
  walletOutline,
} from 'ionicons/icons';
import { LightIcon } from '@app/components/page/light-icon';
import { MoneyUnitPipe } from '@app/components/text/pipes';
import type { ChargeKindKey } from '@app/domain/contract/contract-layouts';

/**
 * The Record type demands an icon for each key of ChargeKindKey, so a new kind does not compile
 * until it gets one here.
 */
const icons: Record<ChargeKindKey, string> = {
  insurance: shieldCheckmarkOutline,
  item: constructOutline,
  charge: walletOutline,
  present: giftOutline,
  invoices: receiptOutline,
  budgetChargeList: cardOutline,
};

/** The heading above the rows of one kind of costs, with their sum. A tap shows or hides the rows. */
@Component({
  selector: 'button[charge-head]',
  imports: [LightIcon, MoneyUnitPipe],
  template: `
    <light-icon [icon]="icons[kind()]" />
    <span><ng-content /></span>
    <b>{{ sum() | moneyUnit }}</b>
    <light-icon [icon]="isOpen() ? openIcon : closedIcon" />
  `,
  styles: `
    :host {
      display: flex;
      gap: 10px;
      align-items: center;
      width: 100%;
      min-height: 48px;
      padding: 4px 16px;
      background: none;
      font-size: 1rem;
      text-align: start;
    }

    light-icon {
      flex: none;
      color: var(--ion-color-medium);
    }

    span {
      flex: 1;
      min-width: 0;
    }

    b {
      font-variant-numeric: tabular-nums;
      font-weight: 600;
    }
  `,
  host: { type: 'button', '[attr.aria-expanded]': 'isOpen()' },
})
export class ChargeHead {
  readonly kind = input.required<ChargeKindKey>();
  readonly sum = input(0);
  /**
   * Also written to `aria-expanded`; false appears there as the text "false", because Angular
   * removes an attribute only for null or undefined.
   */
  readonly isOpen = input(false);

  /**
   * The template can read only members of the class, so the module's constants are repeated as
   * fields.
   */
  protected readonly icons = icons;
  protected readonly openIcon = chevronDown;
  protected readonly closedIcon = chevronForward;
}
