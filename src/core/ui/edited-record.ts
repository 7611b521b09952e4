import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import { changesBetween } from '@app/domain/form/changes';
import { mayBeStored } from '../server/last-save';
import type { FormParts } from './keep-in-hand';

/**
 * The record of a form, which knows what the user has changed. Saving applies his changes to the record as the server
 * has it by then, so that a colleague's changes stay too. To be made in a field of a page, from its inputs: `readonly
 * lead = new EditedRecord(() => toEditedLead(this.clue()))`.
 */
export class EditedRecord<Row extends object> {
  private readonly given: WritableSignal<Row>;
  private readonly additions: WritableSignal<Partial<Row>>;
  /** The record as an unanswered save has sent it. Any of it may be stored. */
  private readonly sent: WritableSignal<Row | undefined>;
  /** The record as the form shows it. */
  readonly value: WritableSignal<Row>;
  /** Everything that `keepInHand` needs to restore the form. */
  readonly parts: FormParts;

  readonly isChanged = computed(
    () => !!this.sent() || Object.keys(changesBetween(this.given(), this.value())).length > 0,
  );

  constructor(
    begin: () => Row,
    /**
     * Columns that only make sense together, such as a place's coordinates. If two people change them, all of them come
     * from one of the two.
     */
    private readonly whole: readonly (keyof Row)[] = [],
  ) {
    const first = computed(begin);
    this.given = linkedSignal(first);
    this.value = linkedSignal(first);
    this.additions = linkedSignal({ source: first, computation: () => ({}) });
    this.sent = linkedSignal({ source: first, computation: () => undefined });
    this.parts = { given: this.given, value: this.value, sent: this.sent };
  }

  change(changes: Partial<Row>): void {
    this.value.update((row) => ({ ...row, ...changes }));
  }

  /**
   * Adds what the application knows by itself, such as the user's own name. It only fills gaps, and doesn't count as a
   * change of the user's.
   */
  add(additions: Partial<Row>): void {
    this.additions.update((before) => ({ ...before, ...additions }));
    this.learn(this.given());
  }

  /** Takes over the stored record. What the user has changed already stays. */
  renew(stored: Row): void {
    this.learn(stored);
    this.sent.set(undefined);
  }

  private learn(stored: Row): void {
    const [given, sent] = [this.given(), this.sent()];
    // If one column is stored as the unanswered save has sent it, the whole save has arrived, and colleagues may have
    // changed its other columns since.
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
   * Saves the record by `send`: `edited.save((over) => …)`. `over` gives what is to be sent: the user's changes over
   * the stored record, or over nothing if the record is new. `unanswered` is what an earlier save has sent without
   * getting an answer: any of it may be stored. `sending` is that of `Work.run`.
   */
  async save<Result>(
    send: (over: (stored?: Row) => Row, unanswered?: Row) => Promise<Result>,
    sending?: () => void,
  ): Promise<Result> {
    const unanswered = this.sent();
    let isBegun = false;
    const over = (stored?: Row) => {
      sending?.();
      isBegun = true;
      if (stored) this.learn(stored);
      this.sent.set(this.value());
      return this.value();
    };
    try {
      return await send(over, unanswered);
    } catch (failure) {
      // A refusal of this save says nothing about an earlier one without an answer.
      if (isBegun && !mayBeStored(failure)) this.sent.set(unanswered);
      throw failure;
    }
  }
}
