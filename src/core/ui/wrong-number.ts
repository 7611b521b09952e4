import type { Toasts } from './toasts';

/** The message about a text in a field for a number. */
export const notANumber = (text: string) => `“${text}”不是数字，请重新输入`;

/** The first field on a page with a text that isn't a number. Nothing is saved while there is one. */
export function findWrongNumber(page?: Element | null): HTMLInputElement | null | undefined {
  return page?.querySelector('[aria-invalid=true]');
}

/**
 * Blocks taps that would take fields off the screen, such as one that folds a section, while one of them has a text that
 * isn't a number: the text would be lost, and a save would go through with the former amount. Buttons that do this have the
 * attribute `data-hides-fields`.
 */
export function keepWrongNumbers(toasts: Toasts): void {
  const judge = (tap: Event) => {
    const button = (tap.target as Element).closest('[data-hides-fields]');
    const field = button && findWrongNumber(button.closest('.ion-page'));
    if (!field) return;
    tap.stopImmediatePropagation();
    toasts.refuse(notANumber(field.value));
  };
  document.addEventListener('click', judge, true);
}
