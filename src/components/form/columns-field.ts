import { Component, computed, inject, input } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { textsOf, type PickerColumn } from '@app/domain/select/select-columns';
import { ValueControl } from './value-control';
import { pickColumns } from '../picker/pick';

/** A form's field for linked choices, such as a place. The value is their values, joined. */
@Component({
  selector: 'columns-field',
  template: `
    <button type="button" class="field" [disabled]="isDisabledByForm()" (click)="open()">
      <span [class.placeholder]="!text()">{{ text() || placeholder() }}</span>
    </button>
  `,
  styleUrl: './field.scss',
})
export class ColumnsField extends ValueControl<string> {
  private readonly pages = inject(PageOpener);

  readonly columns = input.required<readonly PickerColumn[]>();
  readonly separator = input(' ');
  readonly placeholder = input('请选择');

  private readonly parts = computed(() => (this.value() ?? '').split(this.separator()));
  /** The values can be read themselves, whether or not they are offered. */
  readonly hasPlainValues = input(false);
  protected readonly text = computed(() =>
    (this.hasPlainValues() ? this.parts() : textsOf(this.columns(), this.parts())).join(' ').trim(),
  );

  protected async open(): Promise<void> {
    const values = await pickColumns(this.pages, { columns: this.columns(), values: this.parts() });
    if (values) this.change(values.join(this.separator()));
  }
}
