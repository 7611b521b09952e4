import { Directive, input, linkedSignal } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { FormField } from '@app/domain/form/form-field';

/**
 * What a list is narrowed down by: a list of fields over a copy of its conditions, handed back by "查询" alone. Extend it
 * with the template `<filter-popover [filter]="this" />` and open it with `openFilter`.
 */
@Directive()
export abstract class ListFilter<Conditions extends object> {
  readonly leave = injectLeave<Conditions>();

  readonly value = input.required<Conditions>();
  readonly conditions = linkedSignal(() => this.value());

  /** They follow the signals that are read here. */
  abstract fields(): readonly FormField<Conditions>[];

  /** What "重置" leaves. */
  cleared(): Conditions {
    return {} as Conditions;
  }

  /** A row of the kind `picker` was tapped. What is chosen there goes into the conditions with `change`. */
  pick(_field: FormField<Conditions>): unknown {
    return undefined;
  }

  /** "查询" was tapped. */
  query(): Promise<void> {
    return this.leave({ value: this.conditions() });
  }

  change(conditions: Partial<Conditions>): void {
    this.conditions.update((before) => ({ ...before, ...conditions }));
  }
}
