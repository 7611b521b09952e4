import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Work } from '@app/core/ui/work';

let count = 0;

/**
 * One row of a form: the label, and the control that it names. A tap anywhere in the row goes to the control. For fields
 * written by hand; `form-panel` draws the others. While the `Work` that the page provides is under way, it is closed.
 */
@Component({
  selector: 'form-row',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <!-- The control is the content. -->
    <label [class.above]="isAbove()" [attr.for]="isGroup() ? labelId : null">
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
  host: {
    '[attr.data-names]': 'otherNames()',
    '[class.continued]': 'isContinued()',
    '[inert]': '!!work?.isBusy()',
  },
})
export class FormRow {
  protected readonly work = inject(Work, { optional: true });

  readonly label = input.required<string>();
  /** What a refusal calls it instead. */
  readonly otherNames = input<readonly string[]>();
  readonly isRequired = input(false);
  /** For long texts: the label stands above. */
  readonly isAbove = input(false);
  /** Below a row with the same label; its own one is only read out. */
  readonly isContinued = input(false);
  /** Several controls, named by the label: a tap on it goes to none of them. */
  readonly isGroup = input(false);
  readonly labelId = `form-row-${++count}`;
}
