import { Component, input, output } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';

interface KeptVehicle {
  vehicleBrand?: string | null;
  profession?: string | null;
  vehicleCount?: string | number | null;
  vehiclePurchaseYear?: string | number | null;
}

/** A vehicle that a customer runs, in a list. Swiping the row shows a button that deletes it. */
@Component({
  selector: 'customer-keep-vehicle-item',
  imports: [IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel],
  template: `
    <ion-item-sliding>
      <ion-item>
        <ion-label class="ion-text-wrap">
          {{ vehicle().vehicleBrand || '未填写品牌' }}
          <p>
            {{ vehicle().profession || '未填写行业' }} ·
            {{ withUnit(vehicle().vehicleCount, '辆', '未知数量') }} ·
            {{ withUnit(vehicle().vehiclePurchaseYear, '年', '未知购车年份') }}
          </p>
        </ion-label>
      </ion-item>
      <ion-item-options>
        <ion-item-option color="danger" (click)="ionDelete.emit(vehicle())">删除</ion-item-option>
      </ion-item-options>
    </ion-item-sliding>
  `,
})
export class CustomerKeepVehicleItemComponent {
  readonly vehicle = input.required<KeptVehicle>();
  readonly ionDelete = output<KeptVehicle>();

  protected withUnit(value: string | number | null | undefined, unit: string, unknown: string): string {
    return value ? `${value}${unit}` : unknown;
  }
}
