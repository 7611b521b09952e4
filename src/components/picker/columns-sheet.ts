/*
 * Shows linked choices as wheels side by side and closes with one value for each wheel. `wanted`
 * holds the values asked for, and `linked` works out from them the columns to draw and the value
 * of each. Turning a wheel writes to `wanted`, which brings all the wheels up to date. If the
 * choices turn out not to fit, the sheet closes by itself with null.
 */
import { Component, computed, effect, input, linkedSignal, type OnInit } from '@angular/core';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { Answer } from '@app/domain/server/answer';
import { fitsWheels, linkColumns, type PickerColumn } from '@app/domain/select/select-columns';
import { AnswerView } from '../page/answer-view';
import { PickerSheet } from './picker-sheet';

/**
 * A wheel for each column. Gives the list of their values, or null if the choices don't fit on wheels. Open it with
 * `pickColumns`.
 */
@Component({
  selector: 'columns-sheet',
  imports: [AnswerView, IonPicker, IonPickerColumn, IonPickerColumnOption, PickerSheet],
  template: `
    <picker-sheet (done)="confirm()">
      @if (linked().length) {
        <ion-picker [style.--columns]="linked().length">
          @for (column of linked(); track $index) {
            <ion-picker-column [value]="column.value" (ionChange)="choose($index, $event.detail.value)">
              @for (option of column.options; track option.value) {
                <ion-picker-column-option [value]="option.value" [style.--length]="option.text.length">{{
                  option.text
                }}</ion-picker-column-option>
              }
            </ion-picker-column>
          }
        </ion-picker>
      }
      <answer-view [state]="columns()" [isPart]="true" />
    </picker-sheet>
  `,
  styles: `
    ion-picker-column {
      flex: 1 1 0;
      min-width: 0;
    }

    /* Long names are drawn smaller, so that two names with the same beginning can be told apart. */
    ion-picker-column-option {
      font-size: clamp(10px, (100vw / var(--columns) - 24px) / var(--length), 1.0625rem);
    }
  `,
})
export class ColumnsSheet implements OnInit {
  readonly leave = injectLeave<string[] | null>();
  readonly columns = input.required<Answer<readonly PickerColumn[]>>();
  readonly values = input<readonly string[]>([]);

  /**
   * Starts from the `values` input, is overwritten as the wheels turn, and starts over when the
   * input changes.
   */
  private readonly wanted = linkedSignal(() => this.values());
  private readonly offered = computed(() => this.columns().value() ?? []);
  private readonly fits = computed(() => fitsWheels(this.offered()));
  /**
   * Stays empty if the choices don't fit, so no wheels are drawn before the sheet closes.
   */
  protected readonly linked = computed(() => (this.fits() ? linkColumns(this.offered(), this.wanted()) : []));

  constructor() {
    // The choices may arrive while the sheet is open, so this is checked again whenever they
    // change. On null, `pickColumns` goes on to open the lists.
    effect(() => {
      if (!this.fits()) void this.leave({ value: null });
    });
  }

  /**
   * Not in the constructor, where a required input can't be read yet.
   */
  ngOnInit(): void {
    this.columns().retry();
  }

  /**
   * Begins with the values that the wheels show now, not with `wanted`, and replaces one of them:
   * with `['a', 'b']`, index 1 and "c" it sets `['a', 'c']`. `map` makes a new array, which the
   * signal needs in order to notice the change.
   */
  protected choose(index: number, value: unknown): void {
    const chosen = this.linked().map((column) => column.value);
    this.wanted.set(Object.assign(chosen, { [index]: String(value) }));
  }

  /** Gives nothing if the choices haven't loaded. */
  protected confirm(): void {
    // Without wheels the result is undefined rather than null, since null would make `pickColumns`
    // open the lists.
    const values = this.linked().map((column) => column.value);
    void this.leave({ value: values.length ? values : undefined });
  }
}
