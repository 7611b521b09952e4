import { Component } from '@angular/core';
import { ValueControl } from './value-control';

/** A form's field for yes or no. */
@Component({
  selector: 'switch-field',
  template: `
    <input
      type="checkbox"
      role="switch"
      [disabled]="isDisabled() || isReadonly()"
      [checked]="value()"
      (change)="change($any($event.target).checked)"
    />
  `,
  styleUrl: './switch-field.scss',
})
export class SwitchField extends ValueControl<boolean> {}
