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

  /** Lets the user choose a colleague from the staff directory. */
  async selectContacts(callback: (contact: unknown) => void): Promise<void> {
    await this.pages.modal('TabContactsPage', { onChoiceContact: callback }).closed;
  }

  /** The date of a date and time. */
  formatTheTime(text: string | null | undefined): string {
    return (text ?? '').slice(0, 10);
  }

  /** Picker options with a button that empties the field. */
  addClearButton<Field extends string>(record: Partial<Record<Field, unknown>>, field: Field) {
    return { buttons: [{ text: '清除', handler: () => void (record[field] = null) }] };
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
