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
 * Runs tasks that change something on a server, one at a time. A second start, for example by a double tap, only shows
 * again that the first is under way. To be made in a field of a page: `private readonly work = new Work()`. A page with
 * a form provides and injects it instead: the form's rows then take no input while it is saved, since that would be
 * lost.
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

  /** For tasks that open another page afterwards: gives nothing if the user has left this page meanwhile. */
  async ask<Result>(task: () => Promise<Result>, text?: string): Promise<{ result: Result } | undefined> {
    const answer = await this.run(task, text);
    return this.isHere() ? answer : undefined;
  }

  /** Whether a field has a text that isn't a number. The form's record doesn't contain such a text. */
  hasWrongNumber(): boolean {
    return !!findWrongNumber(this.element);
  }

  private isHere(): boolean {
    return !this.page.destroyed && isShown(this.element);
  }

  /**
   * For a tap that needs a loaded answer: gives true once the answer has come. Until then the user sees the loading
   * indicator, and can give up waiting. An answer that had failed is loaded again.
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

  /** Waits for the task that is under way. Gives false if it fails. */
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

  /** Gives the task's result, or nothing if the task failed or wasn't started. The user is told of a failure. */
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
