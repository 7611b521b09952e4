/*
 * Draws a switch whose taps hand on the checkbox's own true or false. A read-only switch is
 * disabled as well, because HTML checkboxes ignore the readonly attribute.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { isGiven } from '@app/domain/server/records';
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
  /**
   * Derived from the value, so a change from outside moves the switch, too.
   */
  protected readonly isOn = computed(() => isGiven(this.value()));
}
