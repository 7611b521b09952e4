import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { FormRow } from './form-row';

let count = 0;

/** The common look of controls whose value is chosen, not typed: shows the value, and a tap opens the choice. */
@Component({
  selector: 'choice-button',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isReadonly()) {
      <span>{{ text() }}</span>
    } @else {
      <button
        type="button"
        [disabled]="isDisabled()"
        [attr.aria-labelledby]="row && row.labelId + ' ' + valueId"
        (click)="opened.emit()"
      >
        <span [id]="valueId" [class.placeholder]="!text()">{{ text() || placeholder() }}</span>
      </button>
    }
  `,
  styleUrl: './choice-button.scss',
})
export class ChoiceButton {
  protected readonly row = inject(FormRow, { optional: true });
  protected readonly valueId = `choice-${++count}`;

  readonly text = input<string | null>();
  readonly placeholder = input('');
  readonly isDisabled = input(false);
  readonly isReadonly = input(false);
  readonly opened = output();
}
