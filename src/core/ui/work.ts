import {
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injectable,
  Injector,
  signal,
  type Signal,
} from '@angular/core';
import type { AnswerState } from '@app/domain/server/answer';
import { isShown } from '../navigation/overlays';
import { Api } from '../server/api';
import { LoadingIndicator } from './loading-indicator';
import { findWrongNumber, notANumber } from './wrong-number';

/** What the user reads after he has given up a save before it was sent. An earlier attempt may still have arrived. */
export const notSent = '已取消，这次没有发送';

/**
 * What a page does while the user waits. `run` is for whatever changes something on a server: only one such task runs at
 * a time, and nobody can give it up once it sends something. `ask` and `has` are for whatever only reads or uploads: it
 * ends with its loading indicator.
 *
 * To be made in a field of a page: `private readonly work = new Work()`. A page with a form provides and injects it
 * instead: the form's rows then take no input while it is saved, since that would be lost.
 */
@Injectable()
export class Work {
  private readonly api = inject(Api);
  private readonly page = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loading = inject(LoadingIndicator);
  private readonly save = signal<Promise<unknown> | undefined>(undefined);
  private question?: { answer: Promise<unknown>; wait: AbortController };

  /** Whether something is being saved. */
  readonly isBusy = computed(() => !!this.save());

  constructor() {
    this.page.onDestroy(() => this.stopAsking());
  }

  /** Whether the user still sees this page. He may have left it during a save. */
  isHere(): boolean {
    return !this.page.destroyed && isShown(this.element);
  }

  /** Whether a field has a text that isn't a number. The form's record doesn't contain such a text. */
  hasWrongNumber(): boolean {
    return !!findWrongNumber(this.element);
  }

  /** Fails with a message for the user if a field has such a text. */
  checkNumbers(): void {
    const wrongNumber = findWrongNumber(this.element);
    if (wrongNumber) throw notANumber(wrongNumber.value);
  }

  /**
   * Gives what the task reads, or nothing if it fails, of which the user is told. He can give up waiting, by a tap, by
   * the back key or by leaving the page, and a newer question or a save takes this one's place: it gives nothing then
   * either, and the caller stops. `signal` tells the task that nobody waits any more, and `whenGivenUp` tells the user what
   * became of his tap, if he might think that it went on.
   */
  ask<Result>(
    task: (signal: AbortSignal) => Promise<Result>,
    text?: string | Signal<string>,
    whenGivenUp?: string,
  ): Promise<{ result: Result } | undefined> {
    if (!this.isHere()) return Promise.resolve(undefined);
    if (this.isBusy()) return this.ended().then(() => undefined);
    this.stopAsking();
    const wait = new AbortController();
    const giveUp = (isByUser: boolean) => {
      wait.abort();
      if (isByUser && whenGivenUp) void this.api.defaultCatchHandler(whenGivenUp);
    };
    const answer = this.waitFor(task, wait, this.loading.show(text, giveUp));
    this.question = { answer, wait };
    return answer;
  }

  private async waitFor<Result>(
    task: (signal: AbortSignal) => Promise<Result>,
    wait: AbortController,
    done: () => void,
  ): Promise<{ result: Result } | undefined> {
    const givenUp = new Promise<undefined>((resolve) =>
      wait.signal.addEventListener('abort', () => resolve(undefined)),
    );
    try {
      const answer = await Promise.race([task(wait.signal).then((result) => ({ result })), givenUp]);
      return this.isHere() ? answer : undefined;
    } catch (failure) {
      if (this.isHere()) await this.api.defaultCatchHandler(failure, 'refuse');
      return undefined;
    } finally {
      done();
      if (this.question?.wait === wait) this.question = undefined;
    }
  }

  private stopAsking(): void {
    this.question?.wait.abort();
    this.question = undefined;
  }

  /** For a tap that needs a loaded answer: gives true once it has come. One that had failed is loaded again. */
  async has(answer: AnswerState, whenGivenUp?: string): Promise<boolean> {
    return (await this.settled(answer, whenGivenUp)) && !answer.hasFailed();
  }

  /** Like `has`, for a tap that can do without the answer if it fails. Gives false if the user doesn't wait for it. */
  async settled(answer: AnswerState, whenGivenUp?: string): Promise<boolean> {
    if (answer.hasFailed()) answer.retry();
    return !answer.isLoading() || !!(await this.ask(() => this.loaded(answer), undefined, whenGivenUp));
  }

  private loaded(answer: AnswerState): Promise<void> {
    return new Promise((resolve) => {
      const waiting = effect(
        () => {
          if (answer.isLoading()) return;
          waiting.destroy();
          resolve();
        },
        { injector: this.injector },
      );
    });
  }

  /**
   * Gives the task's result, or nothing if the task failed or wasn't started. The user is told of a failure.
   *
   * Many saves begin by reading what is stored. With `whenGivenUp`, the user can give that up, and reads this text. Such a
   * task calls `sending` before it sends anything: that fails if he has given up, and from then on he can't.
   */
  async run<Result>(
    task: (sending: () => void) => Promise<Result>,
    text?: string,
    whenGivenUp?: string,
  ): Promise<{ result: Result } | undefined> {
    if (this.isBusy()) return void (await this.ended(text));
    this.stopAsking();
    const wait = new AbortController();
    const givenUp = new Promise<never>((_, reject) =>
      wait.signal.addEventListener('abort', () => reject(wait.signal.reason)),
    );
    const giveUp = (isByUser: boolean) => wait.abort(isByUser ? whenGivenUp : null);
    let done = this.loading.show(text, whenGivenUp ? giveUp : undefined);
    const sending = () => {
      wait.signal.throwIfAborted();
      done();
      done = this.loading.show(text);
    };
    const work = async () => {
      this.checkNumbers();
      return task(sending);
    };
    const save = Promise.race([work(), givenUp]);
    this.save.set(save);
    try {
      return { result: await save };
    } catch (failure) {
      await this.api.defaultCatchHandler(failure, 'refuse');
      return undefined;
    } finally {
      this.save.set(undefined);
      done();
    }
  }

  /** Waits for what is under way. Gives false if it fails or is given up. */
  async ended(text?: string): Promise<boolean> {
    // Whoever has asked goes on first, and may ask for more.
    while (this.question) if (!(await this.question.answer)) return false;
    const save = this.save();
    if (!save) return true;
    // The save's own indicator may let the user give it up, so it isn't covered.
    const done = this.loading.text() ? () => undefined : this.loading.show(text);
    return save
      .then(
        () => true,
        () => false,
      )
      .finally(done);
  }
}
