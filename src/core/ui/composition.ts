/**
 * Whether a key belongs to the keyboard, which composes characters out of what is typed. An iPhone tells of its last one when the
 * composition has ended already.
 */
export function isComposing(event: Event): boolean {
  const key = event as KeyboardEvent;
  return key.isComposing || key.keyCode === 229;
}
