import type { Toasts } from './toasts';

/** The message about a text in a field for a number. */
export const notANumber = (text: string) => `“${text}”不是数字，请重新输入`;

/** The first field on a page with a text that isn't a number. Nothing is saved while there is one. */
export function findWrongNumber(page?: Element | null): HTMLInputElement | null | undefined {
  return page?.querySelector('[aria-invalid=true]');
}

/**
 * Blocks taps on buttons with the attribute `data-needs-numbers` while a field for a number has another text. Such a button
 * takes fields off the screen, for example by folding a section: the text would be lost, and a save would go through with
 * the former amount. Or it saves a form whose required fields would count as empty.
 */
export function keepWrongNumbers(toasts: Toasts): void {
  const judge = (tap: Event) => {
    const button = (tap.target as Element).closest('[data-needs-numbers]');
    const field = button && findWrongNumber(button.closest('.ion-page'));
    if (!field) return;
    tap.stopImmediatePropagation();
    toasts.refuse(notANumber(field.value));
  };
  document.addEventListener('click', judge, true);
}
