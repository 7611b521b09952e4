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

  readonly current = this.shown.asReadonly();

  /** An equal message counts anew: a second failure must not look like the first one. */
  show(message: string, duration = 3000, position: Toast['position'] = 'top'): void {
    clearTimeout(this.timer);
    this.shown.set({ message, position });
    this.timer = setTimeout(() => this.shown.set(undefined), duration);
  }

  /** Why something isn't done. The fields of a form that the message names stay marked when it has gone. */
  refuse(message: string, duration?: number, position?: Toast['position']): void {
    this.show(message, duration, position);
    afterNextRender(() => markNamedFields(message), { injector: this.injector });
  }
}
