import { Component, computed, input } from '@angular/core';
import { ValueControl } from './value-control';

/** A row of buttons that can be switched on and off. The value is one text, the chosen values joined by commas. */
@Component({
  selector: 'selector-inline',
  template: `
    @for (option of options(); track option.value) {
      <button
        type="button"
        [attr.aria-pressed]="chosen().includes(option.value)"
        [disabled]="isDisabled()"
        (click)="clickOption(option.value)"
      >
        {{ option.label }}
      </button>
    }
  `,
  styleUrl: './selector-inline.scss',
  host: { role: 'group' },
})
export class SelectorInlineComponent extends ValueControl<string> {
  readonly options = input<readonly { label: string; value: string }[]>([]);
  protected readonly chosen = computed(() => (this.value() || '').split(','));

  clickOption(value: string): void {
    const chosen = this.chosen();
    const place = chosen.indexOf(value);
    const changed = place < 0 ? [...chosen, value] : chosen.filter((_, index) => index !== place);
    this.change(changed.filter((part) => part).join(','));
  }
}
