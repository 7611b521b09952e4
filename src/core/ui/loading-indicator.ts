import { computed, Injectable, signal, type Signal } from '@angular/core';

interface Need {
  text: Signal<string>;
  giveUp?: () => void;
  since: number;
}

/** A tap that comes sooner is the second half of a double tap. */
const shortestLook = 1000;

/**
 * One indicator covers the page below its header while at least one caller needs it. The application root draws it. It is
 * no lock: the back key takes it away, and `Work` is what keeps a second start from happening.
 */
@Injectable({ providedIn: 'root' })
export class LoadingIndicator {
  private readonly needs = signal<readonly Need[]>([]);
  private readonly newest = computed(() => this.needs().at(-1));

  /** What the newest caller says; none while nobody needs the indicator. */
  readonly text = computed(() => this.newest()?.text());
  /** The user may tap it away. */
  readonly canGiveUp = computed(() => !!this.newest()?.giveUp);

  /**
   * Gives back the function that ends this caller's need. With `giveUp`, the user can end it too, which the caller
   * learns by it.
   */
  show(text: string | Signal<string> = '请稍候...', giveUp?: () => void): () => void {
    const need = { text: typeof text === 'string' ? signal(text) : text, giveUp, since: Date.now() };
    this.needs.update((needs) => [...needs, need]);
    return () => this.needs.update((needs) => needs.filter((other) => other !== need));
  }

  /** The user doesn't want to wait: for the newest caller, if that can be given up, else for anybody. */
  close(): void {
    const needs = this.needs();
    this.end(needs.at(-1)?.giveUp ? needs.slice(-1) : needs);
  }

  tap(): void {
    if (Date.now() - (this.newest()?.since ?? 0) >= shortestLook) this.close();
  }

  /** Whoever waited beneath waits no more. */
  clear(): void {
    this.end(this.needs());
  }

  private end(ended: readonly Need[]): void {
    this.needs.update((needs) => needs.filter((need) => !ended.includes(need)));
    for (const { giveUp } of ended) giveUp?.();
  }
}
