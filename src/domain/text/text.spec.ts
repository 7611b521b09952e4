import { lastCharacter } from './characters';
import { unifyLineBreaks } from './line-breaks';

test('line breaks of every kind are one', () => {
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
