/*
 * Checks by examples how line breaks are unified, how the last visible character is found and how
 * typed text is cleaned.
 */
import { lastCharacter } from './characters';
import { unifyLineBreaks } from './line-breaks';
import { phoneDigits, readTyped } from './typed-text';

test('all kinds of line breaks are treated alike', () => {
  // "\r\n" has to become one break, not two.
  expect(unifyLineBreaks('a\r\nb\rc\nd')).toBe('a\nb\nc\nd');
});

test.each([
  ['欧阳建国', '国'],
  ['王𠮷', '𠮷'],
  ['李敏😀', '😀'],
  ['李敏👍🏽', '👍🏽'],
  ['李敏❤️', '❤️'],
  ['李敏👩‍👩‍👧', '👩‍👩‍👧'],
  ['李敏🇨🇳', '🇨🇳'],
  ['', ''],
])('the last character of "%s" is "%s"', (text, last) => {
  expect(lastCharacter(text)).toBe(last);
});

// The type argument takes the kinds from readTyped's own parameter. "19.3万" and "139转12" keep the
// characters that belong to no number.
test.each<[Parameters<typeof readTyped>[1], string, string]>([
  ['number', ' 386 000.5', '386000.5'],
  ['number', '￥３，０００元 ', '3000'],
  ['number', '\u202d3000\u202c', '3000'],
  ['number', '19.3万', '19.3万'],
  ['phone', '+86 139-0794 2757', '13907942757'],
  ['phone', '\u202d１３９0794275７\u202c ', '13907942757'],
  ['phone', '139转12', '139转12'],
  ['words', '+86 139 0794 2757', '13907942757'],
  ['words', '\u200b济宁 志强 ', '济宁 志强'],
  ['words', '(+86) 139-0794-2757', '13907942757'],
  ['words', '2026-0123 ', '2026-0123'],
  ['words', '李敏👩‍👩‍👧', '李敏👩‍👩‍👧'],
])('as %s, "%s" means "%s"', (kind, text, meant) => {
  expect(readTyped(text, kind)).toBe(meant);
});

test('the country code of a number from an address book is left out, also in brackets', () => {
  // "(+86)" has to go before the other non-digits do, or its 86 would remain in front of the
  // number.
  expect(phoneDigits('(+86) 139-0794-2757')).toBe('13907942757');
});
