/**
 * Whether a key press belongs to the keyboard, which composes characters out of what is typed. An iPhone reports the
 * last one after the composition has ended, and marks it only by the code 229.
 */
export function isComposing(event: Event): boolean {
  const key = event as KeyboardEvent;
  return key.isComposing || key.keyCode === 229;
}
