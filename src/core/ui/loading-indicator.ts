import { computed, Injectable, signal } from '@angular/core';

/** One indicator covers the screen while at least one caller needs it. The application root draws it. */
@Injectable({ providedIn: 'root' })
export class LoadingIndicator {
  private readonly needs = signal<readonly { text: string }[]>([]);

  /** What the newest caller says; none while nobody needs the indicator. */
  readonly text = computed(() => this.needs().at(-1)?.text);

  /** Gives back the function that ends this caller's need. */
  show(text = '请稍候...'): () => void {
    const need = { text };
    this.needs.update((needs) => [...needs, need]);
    return () => this.needs.update((needs) => needs.filter((other) => other !== need));
  }

  /** The user doesn't want to wait. */
  close(): void {
    this.needs.set([]);
  }
}
