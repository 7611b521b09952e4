/*
 * Shows the label of the chosen option and opens a picker to change it. The options come as a
 * plain list or as an answer that may still be loading; both are brought into one form first,
 * which the shown text and the picker then share.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { known, type Answer } from '@app/domain/server/answer';
import { labelOf, type Option } from '@app/domain/select/options';
import { pickOption } from '../picker/pick';
import { ChoiceButton } from './choice-button';
import { ValueControl } from './value-control';

/** A form's field for one of several options, which may still be loading. */
@Component({
  selector: 'select-field',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ChoiceButton],
  templateUrl: './choice-field.html',
  styleUrl: './field.scss',
})
export class SelectField extends ValueControl<Option['value']> {
  private readonly pages = inject(PageOpener);

  readonly options = input.required<readonly Option[] | Answer<readonly Option[]>>();
  readonly placeholder = input('点击选择');

  private readonly offered = computed(() => {
    const options = this.options();
    // An array has no "retry", so that member tells an answer from a plain list.
    return 'retry' in options ? options : known(options);
  });
  protected readonly text = computed(() => {
    const options = this.offered().value();
    // While the options are missing, a text such as "12" becomes "…", but "abc" stays. Once they
    // are there, even "12" is shown.
    const text = labelOf(options ?? [], this.value());
    // Until the options have loaded, "…" is shown instead of a bare code.
    return options || !/^\d+$/.test(text) ? text : '…';
  });

  protected async open(): Promise<void> {
    const option = await pickOption(this.pages, this.offered(), this.value());
    // Tests the option, not its value, so that choosing a value of 0 or an empty text still
    // counts.
    if (option) this.change(option.value);
  }
}
