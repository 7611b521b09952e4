/**
 * Invisible marks, which are copied along from address books and web pages. The mark that joins emojis isn't one of
 * them.
 */
const unseen = /[^\P{Cf}\u200d]/gu;

/**
 * Cleans a text that the user has typed or pasted. An amount or a phone number becomes plain digits, whatever keyboard
 * or application it comes from. In "words", such as a search for customers, this only happens to a phone number or a part
 * of one. Characters that belong to no number stay, so that the user sees them.
 */
export function readTyped(text: string, kind: 'number' | 'phone' | 'words' = 'words'): string {
  const seen = text.replace(unseen, '');
  if (kind === 'words') {
    const phone = readTyped(seen, 'phone');
    return /^\d+$/.test(phone) ? phone : seen.trim();
  }
  const plain = seen.normalize('NFKC').replace(/\s/g, '');
  return kind === 'phone'
    ? plain.replace(/\+86|\p{Pd}/gu, '')
    : plain.replace(/[,¥]/g, '').replace(/元$/, '');
}

/** Only the digits of a phone number. */
export function phoneDigits(text: string): string {
  return readTyped(text, 'phone').replace(/\D/g, '');
}
