import { Component, input } from '@angular/core';

let count = 0;

/**
 * One row of a form: the label, and the control that it names. A tap anywhere in the row goes to the control. For fields
 * written by hand; `form-panel` draws the others.
 */
@Component({
  selector: 'form-row',
  template: `
    <!-- The control is the content. -->
    <!-- eslint-disable-next-line @angular-eslint/template/label-has-associated-control -->
    <label [class.above]="isAbove()">
      <span class="label" [id]="labelId">
        {{ label() }}
        @if (isRequired()) {
          <span class="required" aria-hidden="true">*</span>
        }
      </span>
      <span class="control"><ng-content /></span>
    </label>
  `,
  styleUrl: './form-row.scss',
})
export class FormRow {
  readonly label = input.required<string>();
  readonly isRequired = input(false);
  /** For long texts: the label stands above. */
  readonly isAbove = input(false);
  readonly labelId = `form-row-${++count}`;
}
