import { afterNextRender, inject, Injectable, Injector, signal } from '@angular/core';
import { markNamedFields } from './named-fields';

export interface Toast {
  message: string;
  position: 'top' | 'bottom';
}

/** Short messages, which the application root draws. The newest takes the place of the one before. */
@Injectable({ providedIn: 'root' })
export class Toasts {
  private readonly injector = inject(Injector);
  private readonly shown = signal<Toast | undefined>(undefined);
  private timer?: ReturnType<typeof setTimeout>;
  private isRefusal = false;
  private waiting?: string;

  readonly current = this.shown.asReadonly();

  /**
   * Even an equal message appears anew, so that a second failure doesn't look like the first one. Longer messages stay
   * longer.
   */
  show(
    message: string,
    duration = Math.max(3000, 120 * message.length),
    position: Toast['position'] = 'top',
  ): void {
    clearTimeout(this.timer);
    this.isRefusal = false;
    this.waiting = undefined;
    this.shown.set({ message, position });
    this.timer = setTimeout(() => this.end(), duration);
  }

  private end(): void {
    const next = this.waiting;
    this.isRefusal = false;
    this.shown.set(undefined);
    if (next) this.show(next);
  }

  /**
   * Reports a failure that isn't about the user's own work. If he is still reading why that was refused, the message
   * waits.
   */
  tell(message: string): void {
    if (this.isRefusal) this.waiting = message;
    else this.show(message);
  }

  /** Tells why the user's work was refused. The form fields that the message names stay marked after it has gone. */
  refuse(message: string, duration?: number, position?: Toast['position']): void {
    this.show(message, duration, position);
    this.isRefusal = true;
    afterNextRender(() => markNamedFields(message), { injector: this.injector });
  }
}
