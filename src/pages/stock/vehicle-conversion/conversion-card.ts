/*
 * Shows a vehicle conversion as a button with its name, type and cost, which unfolds a list of
 * facts. Whether it is open is the card's own state, so each card opens and closes by itself. The
 * details stay in the document while closed, and inert keeps them out of reach of focus and taps.
 */
import { Component, computed, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown } from 'ionicons/icons';
import { ValueRow } from '@app/components/text/value-row';
import { groupDigits } from '@app/domain/number/amounts';
import type { VehicleConversionItem } from '@app/domain/stock/vehicle-stock';

/** One conversion of a vehicle with its cost. A tap shows all that is known of it. */
@Component({
  selector: 'conversion-card',
  imports: [IonIcon, ValueRow],
  template: `
    <button type="button" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
      <span class="what">
        <b>{{ item().itemName }}</b>
        <span>{{ item().conversionTypeMeaning }}</span>
      </span>
      <span class="cost">{{ cost() }}</span>
      <ion-icon [icon]="arrow" aria-hidden="true" />
    </button>
    <div class="details" [class.active]="isOpen()" [inert]="!isOpen()">
      <div>
        @for (fact of facts(); track fact[0]) {
          <value-row [label]="fact[0]!" [class.long]="$last">{{ fact[1] }}</value-row>
        }
      </div>
    </div>
  `,
  styleUrl: './conversion-card.scss',
})
export class ConversionCard {
  readonly item = input.required<VehicleConversionItem>();
  protected readonly arrow = chevronDown;
  protected readonly isOpen = signal(false);

  /**
   * A cost of null or undefined shows nothing, but a cost of 0 is a known amount and is shown with
   * its ¥. A plain test for a falsy value would hide it.
   */
  protected readonly cost = computed(() => {
    const { itemCost } = this.item();
    return (itemCost ?? undefined) === undefined ? '' : `¥${groupDigits(itemCost, 2, 0)}`;
  });

  /**
   * Pairs of label and value. The template tracks rows by label, so labels have to differ, and it
   * gives the last row the class long, so the remark has to stay at the end. The cost here is
   * itemCostOri, while the button shows itemCost.
   */
  protected readonly facts = computed(() => {
    const item = this.item();
    return [
      ['改装单号', item.conversionNo],
      ['车辆改装', item.itemName],
      ['项目编码', item.itemNo],
      ['改装成本', groupDigits(item.itemCostOri, 2, 0)],
      ['改装类型', item.conversionTypeMeaning],
      ['供应商', item.supplierName],
      ['车辆类型', item.vehicleKindMeaning],
      ['备注', item.remark],
    ];
  });
}
