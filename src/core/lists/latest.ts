import { inject, signal } from '@angular/core';
import { Api } from '../server/api';

/**
 * Something that is asked for again and again and shows its last answer until the next one comes. Of overlapping
 * questions, the newest one's answer counts. Made in a page's field, as `ListLoader` is.
 */
export class Latest<Value> {
  private readonly api = inject(Api);
  private readonly answer;
  private question = 0;

  readonly value;

  constructor(
    start: Value,
    private readonly ask: (before: Value) => Promise<Value>,
  ) {
    this.answer = signal(start);
    this.value = this.answer.asReadonly();
  }

  readonly refresh = async (): Promise<void> => {
    const question = ++this.question;
    try {
      const answer = await this.ask(this.value());
      if (question === this.question) this.answer.set(answer);
    } catch (failure) {
      if (question === this.question) await this.api.defaultCatchHandler(failure);
    }
  };
}
