import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import { changesBetween } from '@app/domain/form/changes';
import { mayBeStored } from '../server/last-save';
import type { FormPart } from './keep-in-hand';

/**
 * The record of a form, which knows what the user has changed in it. A save lays that over the record as it stands by then,
 * so that two people's changes both stand. Made in a page's field, of its inputs:
 * `readonly lead = new EditedRecord(() => toEditedLead(this.clue()))`.
 */
export class EditedRecord<Row extends object> {
  private readonly given: WritableSignal<Row>;
  private readonly additions: WritableSignal<Partial<Row>>;
  /** As a save has sent it that got no answer: any of it may be stored. */
  private readonly sent: WritableSignal<Row | undefined>;
  /** As the form shows it. */
  readonly value: WritableSignal<Row>;
  /** All that the phone has to keep of it, for `keepInHand`. */
  readonly parts: readonly FormPart[];

  readonly isChanged = computed(
    () => !!this.sent() || Object.keys(changesBetween(this.given(), this.value())).length > 0,
  );

  constructor(
    begin: () => Row,
    /** What says something only as a whole, such as a place: one of two people's counts, not half of each. */
    private readonly whole: readonly (keyof Row)[] = [],
  ) {
    const first = computed(begin);
    this.given = linkedSignal(first);
    this.value = linkedSignal(first);
    this.additions = linkedSignal({ source: first, computation: () => ({}) });
    this.sent = linkedSignal({ source: first, computation: () => undefined });
    this.parts = [this.given, this.value, this.sent];
  }

  /** What the user changes. */
  change(changes: Partial<Row>): void {
    this.value.update((row) => ({ ...row, ...changes }));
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
    const [given, sent] = [this.given(), this.sent()];
    // Where one column is as it was sent without an answer, all of them have got there, and may have been changed since.
    const attempt = sent ? changesBetween(given, sent) : {};
    const left = Object.keys(changesBetween({ ...stored, ...attempt }, stored));
    const hasArrived = left.length < Object.keys(attempt).length;
    const changes = changesBetween(hasArrived ? { ...given, ...attempt } : given, this.value());
    if (this.whole.some((column) => column in changes))
      for (const column of this.whole) changes[column] = this.value()[column];
    this.given.set(this.complete(stored));
    this.value.set({ ...this.given(), ...changes });
  }

  private complete(stored: Row): Row {
    const isMissing = ([column]: [string, unknown]) => !stored[column as keyof Row];
    return { ...stored, ...Object.fromEntries(Object.entries(this.additions()).filter(isMissing)) };
  }

  /**
   * Whatever saves the record runs in here: `edited.save((over) => …)`. What it sends is given by `over`: the user's changes
   * over what is stored by now, which is nothing for a new record. `unanswered` is what an earlier save has sent whose answer
   * got lost: any of it may be stored.
   */
  async save<Result>(
    send: (over: (stored?: Row) => Row, unanswered?: Row) => Promise<Result>,
  ): Promise<Result> {
    const unanswered = this.sent();
    const over = (stored?: Row) => {
      if (stored) this.learn(stored);
      this.sent.set(this.value());
      return this.value();
    };
    try {
      return await send(over, unanswered);
    } catch (failure) {
      // Why this one is refused says nothing about an earlier one.
      if (!mayBeStored(failure)) this.sent.set(unanswered);
      throw failure;
    }
  }
}
