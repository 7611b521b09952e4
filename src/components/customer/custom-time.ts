import { Component, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { DateRange } from '@app/domain/time/date-range';
import { DateField } from '../form/date-field';
import { FormRow } from '../form/form-row';
import { PickerFrame } from '../picker/picker-frame';

/** Chooses a first and a last day, either of which may be left empty. */
@Component({
  selector: 'custom-time',
  imports: [DateField, FormRow, IonButton, PickerFrame],
  template: `
    <picker-frame title="自定义日期">
      <ion-button slot="end" strong (click)="leave({ value: [from(), to()] })">确定</ion-button>
      <form-row label="起始日期"
        ><date-field [value]="from()" (valueChange)="from.set($event ?? '')"
      /></form-row>
      <form-row label="结束日期">
        <date-field placeholder="YYYY-MM-DD >" [value]="to()" (valueChange)="to.set($event ?? '')" />
      </form-row>
    </picker-frame>
  `,
})
export class CustomTimeComponent {
  readonly leave = injectLeave<DateRange>();
  readonly dataTime = input<DateRange>(['', '']);
  protected readonly from = linkedSignal(() => this.dataTime()[0]);
  protected readonly to = linkedSignal(() => this.dataTime()[1]);
}
