import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import { changesBetween } from '@app/domain/form/changes';
import { mayBeStored } from '../server/last-save';

/**
 * The record of a form, which knows what the user has changed in it. A save lays that over the record as it stands by then,
 * so that two people's changes both stand. Made in a page's field, of its inputs:
 * `readonly lead = new EditedRecord(() => toEditedLead(this.clue()))`.
 */
export class EditedRecord<Row extends object> {
  private readonly given: WritableSignal<Row>;
  private readonly additions: WritableSignal<Partial<Row>>;
  private readonly sent: WritableSignal<Row | undefined>;
  /** As the form shows it. */
  readonly value: WritableSignal<Row>;
  /** As a save has sent it that got no answer: any of it may be stored. */
  readonly unanswered: () => Row | undefined;

  readonly isChanged = computed(
    () => !!this.sent() || Object.keys(changesBetween(this.given(), this.value())).length > 0,
  );

  constructor(begin: () => Row) {
    const first = computed(begin);
    this.given = linkedSignal(first);
    this.value = linkedSignal(first);
    this.additions = linkedSignal({ source: first, computation: () => ({}) });
    this.sent = linkedSignal({ source: first, computation: () => undefined });
    this.unanswered = this.sent.asReadonly();
  }

  /** What the application knows by itself, such as the user's own name. It fills gaps, and is no change of the user's. */
  add(additions: Partial<Row>): void {
    this.additions.update((before) => ({ ...before, ...additions }));
    this.learn(this.given());
  }

  /** The form learns what is stored by now; what the user has changed already stays. */
  renew(stored: Row): void {
    this.learn(stored);
    this.sent.set(undefined);
  }

  private learn(stored: Row): void {
    const given = this.given();
    // Where the record isn't as it was, what was sent without an answer has got there, and may have been changed since.
    const sent = this.sent() ?? given;
    const arrived = Object.keys(changesBetween(given, stored)).map((column) => [
      column,
      sent[column as keyof Row],
    ]);
    const changes = changesBetween({ ...given, ...Object.fromEntries(arrived) }, this.value());
    this.given.set(this.complete(stored));
    this.value.set({ ...this.given(), ...changes });
  }

  private complete(stored: Row): Row {
    const isMissing = ([column]: [string, unknown]) => !stored[column as keyof Row];
    return { ...stored, ...Object.fromEntries(Object.entries(this.additions()).filter(isMissing)) };
  }

  /** Whatever saves the record runs in here, so that a lost answer is remembered: `edited.save(() => …)`. */
  async save<Result>(send: () => Promise<Result>): Promise<Result> {
    try {
      return await send();
    } catch (failure) {
      if (!mayBeStored(failure)) this.sent.set(undefined);
      throw failure;
    }
  }

  /** What such a save sends: the user's changes over what is stored by now. A new record isn't stored yet. */
  over(stored?: Row): Row {
    if (stored) this.learn(stored);
    this.sent.set(this.value());
    return this.value();
  }
}
