/** Address books and web pages copy marks along that nobody sees. The one that joins emojis belongs to what is seen. */
const unseen = /[^\P{Cf}\u200d]/gu;

/**
 * What somebody means by a text that he has typed or pasted: the plain digits of an amount or of a phone number, whatever
 * keyboard or application they come from. Of any other text, such as a search, they are the digits where it is a whole phone
 * number, else its words. What is no number stays, for the user to see.
 */
export function readTyped(text: string, kind: 'number' | 'phone' | 'words' = 'words'): string {
  const seen = text.replace(unseen, '');
  if (kind === 'words') {
    const phone = readTyped(seen, 'phone');
    return /^\d{11}$/.test(phone) ? phone : seen.trim();
  }
  const plain = seen.normalize('NFKC').replace(/\s/g, '');
  return kind === 'phone'
    ? plain.replace(/^\+86|\p{Pd}/gu, '')
    : plain.replace(/[,¥]/g, '').replace(/元$/, '');
}

/** A phone number without whatever else stands beside it. */
export function phoneDigits(text: string): string {
  return readTyped(text, 'phone').replace(/\D/g, '');
}
