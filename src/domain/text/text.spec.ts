import { unifyLineBreaks } from './line-breaks';

test('line breaks of every kind are one', () => {
  expect(unifyLineBreaks('a\r\nb\rc\nd')).toBe('a\nb\nc\nd');
});
