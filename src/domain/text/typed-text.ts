/**
 * Invisible marks, which are copied along from address books and web pages. The mark that joins emojis isn't one of
 * them.
 */
const unseen = /[^\P{Cf}\u200d]/gu;

/**
 * Cleans a text that the user has typed or pasted. An amount or a phone number becomes plain digits, whatever keyboard
 * or application it comes from. In "words", which is how every search reads its text, this only happens to a whole mobile
 * number. Characters that belong to no number stay, so that the user sees them.
 */
export function readTyped(text: string, kind: 'number' | 'phone' | 'words' = 'words'): string {
  const seen = text.replace(unseen, '').trim();
  if (kind === 'words') {
    const phone = readTyped(seen, 'phone');
    return isMobile(phone) ? phone : seen;
  }
  const plain = seen.normalize('NFKC').replace(/\s/g, '');
  return kind === 'phone'
    ? plain.replace(/\(?\+86\)?|\p{Pd}/gu, '')
    : plain.replace(/[,¥]/g, '').replace(/元$/, '');
}

export function isMobile(digits: string): boolean {
  return /^1\d{10}$/.test(digits);
}

/** Only the digits of a phone number. */
export function phoneDigits(text: string): string {
  return readTyped(text, 'phone').replace(/\D/g, '');
}
