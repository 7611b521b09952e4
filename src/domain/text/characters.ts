/** Pairs of letters that draw a flag, or a character with what belongs to it: accents, skin tones, joined pictures. */
const lastOne = /(?:\p{RI}{2}|\P{M}(?:[\p{M}\p{Emoji_Modifier}]|\u200d.)*)$/su;

/** The last character as a reader sees it, which may be several code units; nothing for an empty text. */
export function lastCharacter(text: string): string {
  return lastOne.exec(text)?.[0] ?? '';
}
