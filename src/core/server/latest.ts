import { computed, DestroyRef, inject, signal } from '@angular/core';
import type { Answer } from '@app/domain/server/answer';
import { isForbidden } from '@app/domain/server/wire';
import { Api } from './api';
import { isUnreached, TransportFailure } from './transport';

/**
 * A record, or some figures, that can be loaded again and again. The last answer shows until the next one comes. An
 * answer that comes after the answer to a newer question is dropped. To be made in a field of a page: `readonly report
 * = new Latest(() => reports.get())`.
 */
export class Latest<Value> implements Answer<Value> {
  private readonly api = inject(Api);
  private readonly page = inject(DestroyRef);
  private readonly answer = signal<Value | undefined>(undefined);
  private readonly waiting = signal(false);
  private readonly failed = signal(false);
  private readonly failure = signal<unknown>(undefined);
  private asked = 0;
  private answered = 0;
  private isOutdated = false;

  readonly value = this.answer.asReadonly();
  readonly isLoading = computed(() => this.waiting() && this.answer() === undefined);
  readonly hasFailed = computed(() => this.failed() && this.answer() === undefined);
  readonly isForbidden = computed(() => isForbidden(this.failure()));
  /** Whether the server has said nothing yet. A refusal is an answer. */
  readonly isUnanswered = computed(
    () => this.isLoading() || (this.hasFailed() && this.failure() instanceof TransportFailure),
  );
  readonly empty = computed(() => {
    const value = this.answer();
    return Array.isArray(value) && !value.length;
  });

  constructor(private readonly ask: () => Promise<Value>) {}

  /**
   * Loads the value and gives true if an answer came. The user is told of a failure, unless something newer has been
   * asked for.
   */
  readonly refresh = (): Promise<boolean> => this.question(this.api.defaultCatchHandler);

  /** For `Work.ask`: rejects if it fails, since the user is only told if he still waits. */
  readonly load = (): Promise<boolean> => this.question((failure) => Promise.reject(failure));

  /**
   * Loads a value that is known to be outdated. The old one shows until the answer comes, and is removed if that fails.
   */
  readonly renew = (): Promise<boolean> => {
    this.isOutdated = true;
    return this.refresh();
  };

  /**
   * Loads without the user's doing, for example when the phone wakes. If there is no network just then, he isn't told.
   */
  readonly follow = (): Promise<boolean> =>
    this.question((failure) => (isUnreached(failure) ? undefined : this.api.defaultCatchHandler(failure)));

  /** Loads before the user needs the value. He isn't told of a failure, but errors in our own code are logged. */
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
      // The user isn't told after he has left the page. An answer still counts then, since a save under way may need
      // it.
      if (this.page.destroyed || question !== this.asked || question <= this.answered) return false;
      if (this.isOutdated) this.answer.set(undefined);
      this.failed.set(true);
      this.failure.set(failure);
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
   * Loads once more before the user acts on what he has read. Gives true if `textOf` gives the same text for the old
   * and the new value. Otherwise the new value shows.
   */
  async stillSays(textOf: (value: Value | undefined) => string): Promise<boolean> {
    const before = this.answer();
    const question = ++this.asked;
    // If the server refuses to show the value, it decides itself whether the user may act.
    const now = await this.ask().catch((failure) =>
      failure instanceof TransportFailure ? Promise.reject(failure) : before,
    );
    if (textOf(now) === textOf(before)) return true;
    this.answered = Math.max(question, this.answered);
    this.answer.set(now);
    return false;
  }

  /** Drops the value and the answers on their way, because something else will be asked for from now on. */
  forget(): void {
    this.answered = this.asked;
    this.answer.set(undefined);
    this.waiting.set(false);
    this.failed.set(false);
  }
}
