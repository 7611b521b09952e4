import { Component, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { DateRange } from '@app/domain/time/date-range';
import { PickerFrame } from '../picker/picker-frame';
import { DateField } from '../form/date-field';

/** Two days of the user's own choice, either of which may stay open. */
@Component({
  selector: 'custom-time',
  imports: [DateField, FormsModule, IonButton, IonItem, PickerFrame],
  template: `
    <picker-frame title="自定义日期">
      <ion-button slot="end" strong (click)="leave({ value: [from(), to()] })">确定</ion-button>
      <ion-item>起始日期<date-field slot="end" [(ngModel)]="from" /></ion-item>
      <ion-item>结束日期<date-field slot="end" placeholder="YYYY-MM-DD >" [(ngModel)]="to" /></ion-item>
    </picker-frame>
  `,
})
export class CustomTimeComponent {
  readonly leave = injectLeave<DateRange>();
  readonly dataTime = input<DateRange>(['', '']);
  protected readonly from = linkedSignal(() => this.dataTime()[0]);
  protected readonly to = linkedSignal(() => this.dataTime()[1]);
}
