import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { injectLeave } from '@app/core/navigation/page-opener';
import { linkColumns, type PickerColumn } from '@app/domain/select/select-columns';
import { PickerSheet } from './picker-sheet';

/** A wheel for each column; gives the list of their values. Open it with `pickColumns`. */
@Component({
  selector: 'columns-sheet',
  imports: [IonPicker, IonPickerColumn, IonPickerColumnOption, PickerSheet],
  template: `
    <picker-sheet (done)="leave({ value: chosen() })">
      <ion-picker>
        @for (column of linked(); track $index) {
          <ion-picker-column [value]="column.value" (ionChange)="choose($index, $event.detail.value)">
            @for (option of column.options; track option.value) {
              <ion-picker-column-option [value]="option.value">{{ option.text }}</ion-picker-column-option>
            }
          </ion-picker-column>
        }
      </ion-picker>
    </picker-sheet>
  `,
  styles: `
    ion-picker-column {
      flex: 1 1 0;
      min-width: 0;
    }
  `,
})
export class ColumnsSheet {
  readonly leave = injectLeave<string[]>();
  readonly columns = input.required<readonly PickerColumn[]>();
  readonly values = input<readonly string[]>([]);

  private readonly wanted = linkedSignal(() => this.values());
  protected readonly linked = computed(() => linkColumns(this.columns(), this.wanted()));
  protected readonly chosen = computed(() => this.linked().map((column) => column.value));

  protected choose(index: number, value: unknown): void {
    this.wanted.set(Object.assign([...this.chosen()], { [index]: String(value) }));
  }
}
