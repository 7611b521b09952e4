import {
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injectable,
  Injector,
  signal,
} from '@angular/core';
import type { AnswerState } from '@app/domain/server/answer';
import { isShown } from '../navigation/overlays';
import { Api } from '../server/api';
import { LoadingIndicator } from './loading-indicator';
import { findWrongNumber, notANumber } from './wrong-number';

/**
 * For whatever changes something on a server. One piece of work is done at a time: a second start, which a thumb or a
 * slow network brings about, only shows again that the first is under way. Made in a page's field:
 * `private readonly work = new Work()`. A page with a form provides and injects it instead: the form's rows then take
 * nothing in while it is saved, which would be lost.
 */
@Injectable()
export class Work {
  private readonly api = inject(Api);
  private readonly page = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loading = inject(LoadingIndicator);
  private readonly current = signal<Promise<unknown> | undefined>(undefined);

  readonly isBusy = computed(() => !!this.current());

  /** For what leads on to another page: nobody who has left, or has gone on elsewhere, is taken there. */
  async ask<Result>(task: () => Promise<Result>, text?: string): Promise<{ result: Result } | undefined> {
    const answer = await this.run(task, text);
    return this.isHere() ? answer : undefined;
  }

  private isHere(): boolean {
    return !this.page.destroyed && isShown(this.element);
  }

  /**
   * For a tap that needs an answer: whether it has come. Whoever taps early is served as soon as it is there, and sees until
   * then that he waits, unless he gives that up. What has failed is asked for again.
   */
  async has(answer: AnswerState): Promise<boolean> {
    if (answer.hasFailed()) answer.retry();
    if (answer.isLoading()) await this.waitFor(answer);
    return this.isHere() && !answer.isLoading() && !answer.hasFailed();
  }

  private waitFor(answer: AnswerState): Promise<void> {
    return new Promise((resolve) => {
      const end = () => {
        waiting.destroy();
        done();
        resolve();
      };
      const done = this.loading.show(undefined, end);
      const waiting = effect(() => void (answer.isLoading() || end()), { injector: this.injector });
      this.page.onDestroy(end);
    });
  }

  /** Waits for what is under way. Tells whether all is well. */
  async ended(): Promise<boolean> {
    const running = this.current();
    if (!running) return true;
    const done = this.loading.show();
    return running
      .then(
        () => true,
        () => false,
      )
      .finally(done);
  }

  /** What came of it; nothing when it failed, which the user has been told, or wasn't started. */
  async run<Result>(task: () => Promise<Result>, text?: string): Promise<{ result: Result } | undefined> {
    const running = this.current();
    const done = this.loading.show(text);
    if (running) {
      await running.finally(done).catch(() => undefined);
      return undefined;
    }
    const work = (async () => {
      const wrongNumber = findWrongNumber(this.element);
      if (wrongNumber) throw notANumber(wrongNumber.value);
      return task();
    })();
    this.current.set(work);
    try {
      return { result: await work };
    } catch (failure) {
      await this.api.defaultCatchHandler(failure, 'refuse');
      return undefined;
    } finally {
      this.current.set(undefined);
      done();
    }
  }
}
