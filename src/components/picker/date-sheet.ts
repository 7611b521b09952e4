import { Component, input, linkedSignal } from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { injectLeave } from '@app/core/navigation/page-opener';
import { PickerSheet } from './picker-sheet';

/** Wheels for a day; gives it as "YYYY-MM-DD". Open it with `pickDate`. */
@Component({
  selector: 'date-sheet',
  imports: [IonDatetime, PickerSheet],
  template: `
    <picker-sheet (done)="leave({ value: day() })">
      <ion-datetime
        [presentation]="hasDays() ? 'date' : 'month-year'"
        size="cover"
        locale="zh-CN"
        [min]="min()"
        [max]="max()"
        [preferWheel]="true"
        [value]="value()"
        (ionChange)="day.set(asDay($event.detail.value))"
      />
    </picker-sheet>
  `,
  styles: `
    ion-datetime {
      min-height: 216px;
      --background: #fff;
      --wheel-fade-background-rgb: 255, 255, 255;
    }
  `,
})
export class DateSheet {
  readonly leave = injectLeave<string>();
  readonly value = input.required<string>();
  readonly hasDays = input(true);
  readonly min = input('1950-01-01');
  readonly max = input('2099-12-31');
  protected readonly day = linkedSignal(() => this.value());

  protected asDay(value: string | string[] | null | undefined): string {
    return String(value ?? this.value()).slice(0, 10);
  }
}
