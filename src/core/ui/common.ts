import { inject, Injectable } from '@angular/core';
import { PageOpener, type PageParameters, type PageReference } from '../navigation/page-opener';
import { Toasts } from './toasts';

/** Conveniences that pages share. */
@Injectable({ providedIn: 'root' })
export class Common {
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);

  showMessage(message: string, duration?: number, position?: 'top' | 'bottom'): Promise<void> {
    return this.toasts.show(message, duration, position);
  }

  /** Opens a picker. The callback is given no value when the user closed it without a choice. */
  async popupSelectionPage<Result>(
    page: PageReference,
    parameters?: PageParameters,
    callback?: (result?: Result) => void,
  ): Promise<void> {
    const result = await this.pages.modal<Result>(page, parameters).closed;
    callback?.(result);
  }
}
