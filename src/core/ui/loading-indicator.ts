import { computed, Injectable, linkedSignal, signal } from '@angular/core';

interface Need {
  text: string;
}

/** One indicator covers the screen while at least one caller needs it. The application root draws it. */
@Injectable({ providedIn: 'root' })
export class LoadingIndicator {
  private readonly needs = signal<readonly Need[]>([]);

  readonly isShown = computed(() => this.needs().length > 0);

  /** What the newest caller says. It stays readable while the indicator fades. */
  readonly text = linkedSignal<readonly Need[], string>({
    source: this.needs,
    computation: (needs, previous) => needs.at(-1)?.text ?? previous?.value ?? '',
  }).asReadonly();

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
