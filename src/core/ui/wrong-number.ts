/** What the user reads about a text that stands where a number is wanted. */
export const notANumber = (text: string) => `“${text}”不是数字，请重新输入`;

/** The first field on a page with such a text. Nothing is saved while there is one. */
export function findWrongNumber(page?: Element | null): HTMLInputElement | null | undefined {
  return page?.querySelector('[aria-invalid=true]');
}
