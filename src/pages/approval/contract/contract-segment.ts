import { Component, computed, input, model, output } from '@angular/core';
import { FormPanel } from '@app/components/form/form-panel';
import { FactGrid } from '@app/components/text/fact-grid';
import type { ContractMode, ContractRow } from '@app/domain/contract/contract-row';
import type { FieldDef } from '@app/domain/contract/field-definitions';
import { panelFields, readFields, type ContractBaseData } from '@app/domain/contract/form-rows';
import type { FormField } from '@app/domain/form/form-field';
import { toNumber } from '@app/domain/number/amounts';
import type { Answer } from '@app/domain/server/answer';
import type { Fact } from '@app/domain/text/fact';

/** A field with the record that it belongs to. */
export interface TappedField {
  formValue: ContractRow;
  item: FieldDef;
}

const tidy = (text: string) => (toNumber(text) < 0 ? '0' : text.replace(/\s/g, ''));

/** Some fields of one of a contract's records: two to a line for readers, a form for whoever changes them. */
@Component({
  selector: 'contract-segment',
  imports: [FactGrid, FormPanel],
  template: `
    @if (type() === 'check') {
      <fact-grid [facts]="facts()" (tapped)="tap($event)" />
    } @else {
      <form-panel
        [fields]="fields()"
        [record]="formValues()"
        (changed)="formValues.set({ ...formValues(), ...$event })"
        (entered)="onFocusInput.emit()"
        (left)="finish($event)"
        (picked)="vote($event.label)"
      />
    }
  `,
  styles: ':host { display: block; }',
})
export class ContractSegmentComponent<Row extends ContractRow> {
  /** One or two fields for each line. */
  readonly fieldConfig = input<readonly (readonly FieldDef<keyof Row & string>[])[]>([]);
  readonly type = input<ContractMode>('check');
  readonly formValues = model.required<Row>();
  readonly baseData = input.required<Answer<ContractBaseData>>();

  readonly onFocusInput = output();
  readonly onBlur = output<FieldDef>();
  readonly onSelect = output<FieldDef>();
  /** A field was tapped for which the owner opens a choice. Readers can tap it too. */
  readonly onVoted = output<TappedField>();

  private readonly defs = computed(() => this.fieldConfig().flat());
  protected readonly facts = computed(() => {
    const facts = readFields(this.defs(), this.formValues(), this.baseData().value());
    // When their number is odd, the last fact takes a whole line.
    return facts.map((fact, index) => (index % 2 || facts[index + 1] ? fact : { ...fact, isWide: true }));
  });
  protected readonly fields = computed(() =>
    panelFields(this.defs(), this.formValues(), this.baseData(), {
      type: this.type(),
      oneself: false,
      modifiableField: {},
    }).map((field) => ('tidy' in field ? { ...field, tidy } : field)),
  );

  private defOf(label: string): FieldDef {
    return this.defs().find((def) => def.label === label)!;
  }

  protected tap({ label }: Fact): void {
    if (this.defOf(label).component) this.vote(label);
  }

  protected vote(label: string): void {
    this.onVoted.emit({ formValue: this.formValues(), item: this.defOf(label) });
  }

  protected finish({ kind, label }: FormField<Row>): void {
    if (kind === 'select') this.onSelect.emit(this.defOf(label));
    this.onBlur.emit(this.defOf(label));
  }
}
