import { DestroyRef, inject, signal } from '@angular/core';
import { Api } from './api';

/**
 * Something that is asked for again and again and shows its last answer until the next one comes. An answer that comes
 * after that of a newer question is dropped. Made in a page's field, as `ListLoader` is.
 */
export class Latest<Value> {
  private readonly api = inject(Api);
  private readonly answer;
  private asked = 0;
  private answered = 0;

  readonly value;

  constructor(
    private readonly start: Value,
    private readonly ask: (before: Value) => Promise<Value>,
  ) {
    this.answer = signal(start);
    this.value = this.answer.asReadonly();
    inject(DestroyRef).onDestroy(() => this.forget());
  }

  readonly refresh = async (): Promise<void> => {
    const question = ++this.asked;
    try {
      const answer = await this.ask(this.value());
      if (question <= this.answered) return;
      this.answered = question;
      this.answer.set(answer);
    } catch (failure) {
      if (question === this.asked && question > this.answered) await this.api.defaultCatchHandler(failure);
    }
  };

  /** Something else is asked for from now on: what was known, or is still on its way, doesn't answer it. */
  forget(): void {
    this.answered = this.asked;
    this.answer.set(this.start);
  }
}
