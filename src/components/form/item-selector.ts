import { Component, computed, input } from '@angular/core';
import type { ColumnOption, PickerColumn } from '@app/domain/select/select-columns';
import { ValueControl } from './value-control';

/** Chips, one for each option. The value is the list of the chosen ones. */
@Component({
  selector: 'item-selector',
  template: `
    @for (option of options(); track $index) {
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
  host: { role: 'group' },
})
export class ItemSelectorComponent extends ValueControl<readonly string[]> {
  /** Only the first column counts. */
  readonly multiPickerColumns = input<readonly PickerColumn[]>([]);
  /** One choice only. A tap replaces it, none takes it away. */
  readonly isOne = input(false);

  protected readonly options = computed(() => this.multiPickerColumns()[0]?.options ?? []);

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
