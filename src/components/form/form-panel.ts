import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { FormField } from '@app/domain/form/form-field';
import { BaseOtherSelectComponent } from './base-other-select';
import { ChoiceButton } from './choice-button';
import { ColumnsField } from './columns-field';
import { DateField } from './date-field';
import { FormRow } from './form-row';
import { ItemSelectorComponent } from './item-selector';
import { RangeField } from './range-field';
import { RegionSelect } from './region-select';
import { SelectField } from './select-field';
import { SwitchField } from './switch-field';
import { TextField } from './text-field';
import { UnitSelect } from './unit-select';

/**
 * Draws the rows of a form for one record:
 * `<form-panel [fields]="fields()" [record]="customer()" (changed)="change($event)" />`. Only the changed members are
 * emitted, because the others may have changed since they were drawn. Business rules belong to the form's owner, who
 * computes the fields and is told which field was left.
 */
@Component({
  selector: 'form-panel',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [
    BaseOtherSelectComponent,
    ChoiceButton,
    ColumnsField,
    DateField,
    FormRow,
    IonIcon,
    ItemSelectorComponent,
    RangeField,
    RegionSelect,
    SelectField,
    SwitchField,
    TextField,
    UnitSelect,
  ],
  templateUrl: './form-panel.html',
  styleUrl: './form-panel.scss',
  // Keyboard users scroll by moving from field to field. A read-only form has no fields to move to, so the panel itself
  // takes the focus.
  host: { '[attr.tabindex]': 'isReadonly() ? 0 : null' },
})
export class FormPanel<Record extends object> {
  readonly fields = input.required<readonly FormField<Record>[]>();
  readonly record = input.required<Record>();
  /** Whether all fields are read-only. */
  readonly isReadonly = input(false);

  readonly changed = output<Partial<Record>>();
  /** The user has begun to edit a text. */
  readonly entered = output<FormField<Record>>();
  /** The user has finished a text, or made a choice. */
  readonly left = output<FormField<Record>>();
  /** A row of the kind "picker" was tapped. The owner opens the picker. */
  readonly picked = output<FormField<Record>>();
  /** The button at a row's end was tapped. */
  readonly acted = output<FormField<Record>>();

  protected valueOf({ key }: FormField<Record>): never {
    return this.record()[key] as never;
  }

  protected set(key: keyof Record, value: unknown): void {
    this.change([key], [value]);
  }

  protected textOf(keys: readonly (keyof Record)[]): string {
    return keys
      .map((key) => this.record()[key] ?? '')
      .join(' ')
      .trim();
  }

  protected setColumns(field: FormField<Record> & { kind: 'columns' }, value?: string | null): void {
    if (!field.keys) return this.set(field.key, value);
    const parts = (value ?? '').split(' ');
    this.change(
      field.keys,
      field.keys.map((_, index) => parts[index] || undefined),
    );
  }

  protected setPlace(field: FormField<Record> & { kind: 'region' }, place?: string | null): void {
    const { keys } = field;
    if (!keys) return this.set(field.key, place);
    const parts = (place ?? '').trim().split(' ');
    const own = keys.length > 1 ? parts : parts.slice(-1);
    this.change(
      keys,
      keys.map((_, index) => own[index] ?? ''),
    );
  }

  private change(keys: readonly (keyof Record)[], values: readonly unknown[]): void {
    const changes = Object.fromEntries(keys.map((key, index) => [key, values[index]]));
    this.changed.emit(changes as Partial<Record>);
  }
}
