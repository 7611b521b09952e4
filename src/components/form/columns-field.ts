import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { Answer } from '@app/domain/server/answer';
import { textsOf, type PickerColumn } from '@app/domain/select/select-columns';
import { pickColumns } from '../picker/pick';
import { ChoiceButton } from './choice-button';
import { ValueControl } from './value-control';

/**
 * A form's field for linked choices, such as a province and its cities. The value is one text, the chosen values joined
 * by the separator.
 */
@Component({
  selector: 'columns-field',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ChoiceButton],
  templateUrl: './choice-field.html',
  styleUrl: './field.scss',
})
export class ColumnsField extends ValueControl<string> {
  private readonly pages = inject(PageOpener);

  readonly columns = input.required<Answer<readonly PickerColumn[]>>();
  readonly separator = input(' ');
  readonly placeholder = input('请选择');
  /** Set if the values are readable texts. They are shown as they are then, even if they aren't among the options. */
  readonly hasPlainValues = input(false);

  private readonly parts = computed(() => (this.value() ?? '').split(this.separator()));
  protected readonly text = computed(() =>
    (this.hasPlainValues() ? this.parts() : textsOf(this.columns().value() ?? [], this.parts()))
      .join(' ')
      .trim(),
  );

  protected async open(): Promise<void> {
    const values = await pickColumns(this.pages, { columns: this.columns(), values: this.parts() });
    if (values) this.change(values.join(this.separator()));
  }
}
