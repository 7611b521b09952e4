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
   * An equal message counts anew: a second failure must not look like the first one. Two lines take longer to read than one.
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

  /** What went wrong beside the work of the user, who may still be reading why that was refused. */
  tell(message: string): void {
    if (this.isRefusal) this.waiting = message;
    else this.show(message);
  }

  /** Why something isn't done. The fields of a form that the message names stay marked when it has gone. */
  refuse(message: string, duration?: number, position?: Toast['position']): void {
    this.show(message, duration, position);
    this.isRefusal = true;
    afterNextRender(() => markNamedFields(message), { injector: this.injector });
  }
}
