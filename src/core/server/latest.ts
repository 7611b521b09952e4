import { computed, DestroyRef, inject, signal } from '@angular/core';
import type { Answer } from '@app/domain/server/answer';
import { isForbidden } from '@app/domain/server/wire';
import { Api } from './api';
import { TransportFailure } from './transport';

/**
 * A record, or some figures, asked for again and again: the last answer shows until the next one comes, and there is none
 * at first. An answer that comes after that of a newer question is dropped. Made in a page's field:
 * `readonly report = new Latest(() => reports.get())`.
 */
export class Latest<Value> implements Answer<Value> {
  private readonly api = inject(Api);
  private readonly page = inject(DestroyRef);
  private readonly answer = signal<Value | undefined>(undefined);
  private readonly waiting = signal(false);
  private readonly failed = signal(false);
  private readonly forbidden = signal(false);
  private asked = 0;
  private answered = 0;
  private isOutdated = false;

  readonly value = this.answer.asReadonly();
  readonly isLoading = computed(() => this.waiting() && this.answer() === undefined);
  readonly hasFailed = computed(() => this.failed() && this.answer() === undefined);
  readonly isForbidden = this.forbidden.asReadonly();
  readonly empty = computed(() => {
    const value = this.answer();
    return Array.isArray(value) && !value.length;
  });

  constructor(private readonly ask: () => Promise<Value>) {}

  /** Whether an answer came. A failure is told, unless something newer has been asked for. */
  readonly refresh = (): Promise<boolean> => this.question(this.api.defaultCatchHandler);

  /** What is known is known to be outdated: it shows until the next answer comes, and no longer when that fails. */
  readonly renew = (): Promise<boolean> => {
    this.isOutdated = true;
    return this.refresh();
  };

  /** Asks by itself, such as when the phone wakes: nobody is told that there is no network just then. */
  readonly follow = (): Promise<boolean> =>
    this.question((failure) => {
      const isUnreached = failure instanceof TransportFailure && !failure.isAnswer;
      return isUnreached ? undefined : this.api.defaultCatchHandler(failure);
    });

  /** Asks before anybody waits for it: a failure is told when somebody does. The console learns of faults of our own. */
  prepare(): void {
    void this.question((failure) => {
      if (failure instanceof Error && !(failure instanceof TransportFailure)) console.error(failure);
    });
  }

  private async question(tell: (failure: unknown) => unknown): Promise<boolean> {
    const question = ++this.asked;
    this.waiting.set(true);
    this.failed.set(false);
    try {
      const answer = await this.ask();
      if (question <= this.answered) return false;
      this.answered = question;
      this.isOutdated = false;
      this.answer.set(answer);
      return true;
    } catch (failure) {
      // Whoever has left isn't told. Answers still come, for what is being saved by then.
      if (this.page.destroyed || question !== this.asked || question <= this.answered) return false;
      if (this.isOutdated) this.answer.set(undefined);
      this.failed.set(true);
      this.forbidden.set(isForbidden(failure));
      await tell(failure);
      return false;
    } finally {
      if (question === this.asked) this.waiting.set(false);
    }
  }

  retry(): void {
    if (this.answer() === undefined && !this.waiting()) void this.refresh();
  }

  /**
   * For whoever acts on what he has read: asks once more, and tells whether it still says the same by `textOf`. Otherwise the
   * new answer shows.
   */
  async stillSays(textOf: (value: Value | undefined) => string): Promise<boolean> {
    const before = this.answer();
    const question = ++this.asked;
    // Whoever may not read it any more, or never could, hears from the server whether he may act.
    const now = await this.ask().catch((failure) =>
      before !== undefined && failure instanceof TransportFailure ? Promise.reject(failure) : before,
    );
    if (textOf(now) === textOf(before)) return true;
    this.answered = Math.max(question, this.answered);
    this.answer.set(now);
    return false;
  }

  /** Something else is asked for from now on: what was known, or is still on its way, doesn't answer it. */
  forget(): void {
    this.answered = this.asked;
    this.answer.set(undefined);
    this.waiting.set(false);
    this.failed.set(false);
  }
}
