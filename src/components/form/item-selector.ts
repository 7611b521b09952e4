import { Component, computed, inject, input } from '@angular/core';
import type { Option } from '@app/domain/select/options';
import type { ColumnOption, PickerColumn } from '@app/domain/select/select-columns';
import type { Answer } from '@app/domain/server/answer';
import { FormRow } from './form-row';
import { ValueControl } from './value-control';

/** Chips, one for each option. The value is the list of the chosen ones. */
@Component({
  selector: 'item-selector',
  template: `
    @for (option of offered(); track $index) {
      <button
        type="button"
        [class.custom]="option.text === '自定义'"
        [attr.aria-pressed]="isSelected(option)"
        [disabled]="isDisabled()"
        (click)="clickItem(option)"
      >
        {{ option.text }}
      </button>
    }
  `,
  styleUrl: './item-selector.scss',
  host: { role: 'group', '[attr.aria-labelledby]': 'row?.labelId' },
})
export class ItemSelectorComponent extends ValueControl<readonly string[]> {
  protected readonly row = inject(FormRow, { optional: true });

  readonly options = input<readonly Option[] | Answer<readonly Option[]>>();
  /** Options in the form of a picker's columns. Only the first column is used. */
  readonly multiPickerColumns = input<readonly PickerColumn[]>([]);
  /** Allows only one choice. A tap can replace the choice, but not remove it. */
  readonly isOne = input(false);

  protected readonly offered = computed((): readonly ColumnOption[] => {
    const options = this.options();
    if (!options) return this.multiPickerColumns()[0]?.options ?? [];
    const known = 'retry' in options ? (options.value() ?? []) : options;
    return known.map(({ label, value }) => ({ text: label, value: String(value ?? '') }));
  });

  isSelected({ value }: ColumnOption): boolean {
    return !!this.value()?.includes(value);
  }

  clickItem(option: ColumnOption): void {
    const chosen = this.value() ?? [];
    if (this.isOne()) {
      this.change([option.value, ...chosen.slice(1)]);
    } else if (this.isSelected(option)) {
      const place = chosen.indexOf(option.value);
      this.change(chosen.filter((_, index) => index !== place));
    } else {
      this.change([...chosen, option.value]);
    }
  }
}
