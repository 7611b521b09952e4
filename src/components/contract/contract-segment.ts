/*
 * Shows one set of field definitions in two ways, chosen by `type`: as facts to read for 'check',
 * otherwise as a form. Both are computed from the flattened definitions, the record and the base
 * data. The form writes into `formValues`, a two-way model, so the owner of the record receives
 * the edits. Entering, leaving and picking are merely passed on as events.
 */
import { Component, computed, input, model, output } from '@angular/core';
import type { FieldDef } from '@app/domain/contract/contract-fields';
import type { ContractMode, ContractRow } from '@app/domain/contract/contract-records';
import { panelFields, readFields, type ContractBaseData } from '@app/domain/contract/panel-fields';
import type { FormField } from '@app/domain/form/form-field';
import type { Answer } from '@app/domain/server/answer';
import { FormPanel } from '../form/form-panel';
import { FactGrid } from '../text/fact-grid';

/** Some fields of one of a contract's records: two to a line for readers, a form for whoever changes them. */
@Component({
  selector: 'contract-segment',
  imports: [FactGrid, FormPanel],
  template: `
    @if (type() === 'check') {
      <fact-grid [facts]="facts()" />
    } @else {
      <form-panel
        [fields]="fields()"
        [(record)]="formValues"
        (entered)="onFocusInput.emit()"
        (left)="onBlur.emit($event)"
        (picked)="onVoted.emit($event)"
      />
    }
  `,
  styles: ':host { display: block; }',
})
export class ContractSegmentComponent {
  /** In lines of one or two. */
  readonly fieldConfig = input<readonly (readonly FieldDef[])[]>([]);
  readonly type = input<ContractMode>('check');
  readonly formValues = model<ContractRow>({});
  readonly baseData = input.required<Answer<ContractBaseData>>();

  readonly onFocusInput = output();
  readonly onBlur = output<FormField<ContractRow>>();
  readonly onVoted = output<FormField<ContractRow>>();

  /**
   * Drops the grouping into lines: [[a, b], [c]] becomes [a, b, c].
   */
  private readonly defs = computed(() => this.fieldConfig().flat());
  /**
   * With three facts, the one at index 2 has an even index and no successor, so a wide copy takes
   * its place. With four facts, none is widened.
   */
  protected readonly facts = computed(() => {
    const facts = readFields(this.defs(), this.formValues(), this.baseData().value());
    // The last one of an odd number has its line for itself.
    return facts.map((fact, index) => (index % 2 || facts[index + 1] ? fact : { ...fact, isWide: true }));
  });
  /**
   * Reads the record, so the fields are computed anew after an edit. Unlike `readFields`,
   * `panelFields` gets the answer itself and not just its value.
   */
  protected readonly fields = computed(() =>
    panelFields(this.defs(), this.formValues(), this.baseData(), {
      type: this.type(),
      oneself: false,
      modifiableField: {},
    }),
  );
}
