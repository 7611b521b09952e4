/** The message about a text in a field for a number. */
export const notANumber = (text: string) => `“${text}”不是数字，请重新输入`;

/** The first field on a page with a text that isn't a number. Nothing is saved while there is one. */
export function findWrongNumber(page?: Element | null): HTMLInputElement | null | undefined {
  return page?.querySelector('[aria-invalid=true]');
}
