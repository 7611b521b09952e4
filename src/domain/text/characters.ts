/** Matches the two letters of a flag, or a character with its accents, skin tone and joined pictures. */
const lastOne = /(?:\p{RI}{2}|\P{M}(?:[\p{M}\p{Emoji_Modifier}]|\u200d.)*)$/su;

/** The last character as a reader sees it, which may be several code units. It is empty for an empty text. */
export function lastCharacter(text: string): string {
  return lastOne.exec(text)?.[0] ?? '';
}
