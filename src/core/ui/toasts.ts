import { Injectable, signal } from '@angular/core';

export interface Toast {
  message: string;
  position: 'top' | 'bottom';
}

/** Short messages, which the application root draws. The newest takes the place of the one before. */
@Injectable({ providedIn: 'root' })
export class Toasts {
  private readonly shown = signal<Toast | undefined>(undefined);
  private timer?: ReturnType<typeof setTimeout>;

  readonly current = this.shown.asReadonly();

  /** An equal message counts anew: a second failure must not look like the first one. */
  show(message: string, duration = 3000, position: Toast['position'] = 'top'): void {
    clearTimeout(this.timer);
    this.shown.set({ message, position });
    this.timer = setTimeout(() => this.shown.set(undefined), duration);
  }
}
