import { Directive, input, linkedSignal } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { FormField } from '@app/domain/form/form-field';

/**
 * The base of a list's filter: a form for a copy of the conditions. Only "查询" hands the copy back. Extend it with the
 * template `<filter-popover [filter]="this" />` and open it with `openFilter`.
 */
@Directive()
export abstract class ListFilter<Conditions extends object> {
  readonly leave = injectLeave<Conditions>();

  readonly value = input.required<Conditions>();
  readonly conditions = linkedSignal(() => this.value());

  /** The fields are computed again when a signal changes that is read here. */
  abstract fields(): readonly FormField<Conditions>[];

  /** The conditions after "重置". */
  cleared(): Conditions {
    return {} as Conditions;
  }

  /** A row of the kind `picker` was tapped. What is chosen there goes into the conditions with `change`. */
  pick(_field: FormField<Conditions>): unknown {
    return undefined;
  }

  /** Called by "查询". */
  query(): Promise<void> {
    return this.leave({ value: this.conditions() });
  }

  change(conditions: Partial<Conditions>): void {
    this.conditions.update((before) => ({ ...before, ...conditions }));
  }
}
