import { inject, Injectable, Injector, type ErrorHandler } from '@angular/core';
import { Api } from './api';

/** What nobody has caught: the console learns all of it, and the user that something went wrong. */
@Injectable()
export class UncaughtErrors implements ErrorHandler {
  private readonly injector = inject(Injector);

  handleError(failure: unknown): void {
    console.error(failure);
    this.injector.get(Api).showFailure((failure as { rejection?: unknown } | null)?.rejection ?? failure);
  }
}
