import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Work } from '@app/core/ui/work';

let count = 0;

/**
 * One row of a form: the label and its control. A tap anywhere in the row goes to the control. Use it for fields that
 * `form-panel` can't draw. The row is locked while the page's `Work` is busy.
 */
@Component({
  selector: 'form-row',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <!-- The label belongs to the control that is given as content. -->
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
  /** Messages about missing or wrong fields use these names instead of the label. */
  readonly otherNames = input<readonly string[]>();
  readonly isRequired = input(false);
  /** Puts the label above the control, for long texts. */
  readonly isAbove = input(false);
  /** Set if the row above has the same label. This row's label is invisible then, but screen readers still read it. */
  readonly isContinued = input(false);
  /** Set if the row has several controls. A tap on the label then goes to none of them. */
  readonly isGroup = input(false);
  readonly labelId = `form-row-${++count}`;
}
