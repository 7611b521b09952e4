import { computed, Injectable, signal, type Signal } from '@angular/core';
import { noteNewSight } from '../navigation/second-taps';

type GiveUp = (isByUser: boolean) => void;

interface Need {
  text: Signal<string>;
  giveUp?: GiveUp;
  since: number;
}

/** In milliseconds. An earlier tap is the second half of a double tap. */
const shortestLook = 1000;

/**
 * One indicator covers the page below its header while at least one caller needs it. The application root draws it. It
 * doesn't keep anything from being started twice: the back key closes it, and `Work` is there for that.
 */
@Injectable({ providedIn: 'root' })
export class LoadingIndicator {
  private readonly needs = signal<readonly Need[]>([]);
  private readonly newest = computed(() => this.needs().at(-1));

  /** The newest caller's text; undefined while nobody needs the indicator. */
  readonly text = computed(() => this.newest()?.text());
  /** Whether the user can close the indicator by a tap. */
  readonly canGiveUp = computed(() => !!this.newest()?.giveUp);

  /**
   * Gives the function that ends this caller's need. With `giveUp`, the user can end it too, and `giveUp` is then
   * called, as it is for a page that opens over the caller's.
   */
  show(text: string | Signal<string> = '请稍候...', giveUp?: GiveUp): () => void {
    const need = { text: typeof text === 'string' ? signal(text) : text, giveUp, since: Date.now() };
    this.needs.update((needs) => [...needs, need]);
    return () => this.drop([need]);
  }

  /**
   * For a user who doesn't want to wait. Ends the newest caller's need if that can be given up, and otherwise all of
   * them.
   */
  close(): void {
    const needs = this.needs();
    this.end(needs.at(-1)?.giveUp ? needs.slice(-1) : needs, true);
  }

  tap(): void {
    if (Date.now() - (this.newest()?.since ?? 0) >= shortestLook) this.close();
  }

  /** Ends the needs of all callers, for a page that opens over theirs. */
  clear(): void {
    this.end(this.needs(), false);
  }

  private drop(ended: readonly Need[]): void {
    this.needs.update((needs) => needs.filter((need) => !ended.includes(need)));
    noteNewSight();
  }

  private end(ended: readonly Need[], isByUser: boolean): void {
    this.drop(ended);
    for (const { giveUp } of ended) giveUp?.(isByUser);
  }
}
