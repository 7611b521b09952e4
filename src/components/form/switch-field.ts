import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { ValueControl } from './value-control';

/** A form's field for yes or no. */
@Component({
  selector: 'switch-field',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <input
      type="checkbox"
      role="switch"
      [disabled]="isDisabled() || isReadonly()"
      [checked]="isOn()"
      (change)="change($any($event.target).checked)"
    />
  `,
  styleUrl: './switch-field.scss',
})
export class SwitchField extends ValueControl<boolean> {
  /** Some servers send a flag as a number or a text. */
  protected readonly isOn = computed(() => !['', '0', 'false'].includes(String(this.value() ?? '')));
}
