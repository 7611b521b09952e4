import { inject, Injectable, Injector, type ErrorHandler } from '@angular/core';
import { Api } from './api';

/** Browsers report this as an error when a measured box changes once more within a frame; nothing is lost by it. */
const harmless = 'ResizeObserver loop';

/** Logs every uncaught error to the console, and tells the user that something went wrong. */
@Injectable()
export class UncaughtErrors implements ErrorHandler {
  private readonly injector = inject(Injector);

  handleError(failure: unknown): void {
    if (String(failure).includes(harmless)) return;
    console.error(failure);
    void this.injector.get(Api).defaultCatchHandler(failure);
  }
}
