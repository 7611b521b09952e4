import { Component, computed, inject, input } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { formatDate, today } from '@app/domain/time/days';
import { ValueControl } from './value-control';
import { pickDate } from '../picker/pick';

/** A form's field for a day; its value is "YYYY-MM-DD". */
@Component({
  selector: 'date-field',
  template: `
    <button type="button" class="field" [disabled]="isDisabledByForm()" (click)="open()">
      <span [class.placeholder]="!text()">{{ text() || placeholder() }}</span>
    </button>
  `,
  styleUrl: './field.scss',
})
export class DateField extends ValueControl<string> {
  private readonly pages = inject(PageOpener);

  readonly placeholder = input('YYYY-MM-DD');
  protected readonly text = computed(() => formatDate(this.value(), 'YYYY-MM-DD'));

  protected async open(): Promise<void> {
    const day = await pickDate(this.pages, { value: this.text() || today() });
    if (day) this.change(day);
  }
}
