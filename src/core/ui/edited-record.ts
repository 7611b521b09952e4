import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import { changesBetween } from '@app/domain/form/changes';

/**
 * The record of a form, which knows what the user has changed in it. A save lays that over the record as it stands by then,
 * so that two people's changes both stand. Made in a page's field, of its inputs:
 * `readonly lead = new EditedRecord(() => toEditedLead(this.clue()))`.
 */
export class EditedRecord<Row extends object> {
  private readonly given: WritableSignal<Row>;
  private readonly additions: WritableSignal<Partial<Row>>;
  /** As the form shows it. */
  readonly value: WritableSignal<Row>;

  private readonly changes = computed(() => changesBetween(this.given(), this.value()));
  readonly isChanged = computed(() => Object.keys(this.changes()).length > 0);

  constructor(begin: () => Row) {
    const first = computed(begin);
    this.given = linkedSignal(first);
    this.value = linkedSignal(first);
    this.additions = linkedSignal({ source: first, computation: () => ({}) });
  }

  /** What the application knows by itself, such as the user's own name. It fills gaps, and is no change of the user's. */
  add(additions: Partial<Row>): void {
    this.additions.update((before) => ({ ...before, ...additions }));
    this.renew(this.given());
  }

  /** The form learns what is stored by now; what the user has changed already stays. */
  renew(stored: Row): void {
    const value = this.over(stored);
    this.given.set(this.complete(stored));
    this.value.set(value);
  }

  /** What a save sends: the user's changes over what is stored by now. */
  over(stored: Row): Row {
    return { ...this.complete(stored), ...this.changes() };
  }

  private complete(stored: Row): Row {
    const isMissing = ([column]: [string, unknown]) => !stored[column as keyof Row];
    return { ...stored, ...Object.fromEntries(Object.entries(this.additions()).filter(isMissing)) };
  }
}
