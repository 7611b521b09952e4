/*
 * Checks that codes match their labels whether sent as number or text, and that an unlisted value
 * reads as itself.
 */
import { labelOf, type Option } from './options';

const modes: Option[] = [
  { label: '现款', value: 5 },
  { label: '按揭消贷', value: 10 },
  { label: '无', value: null },
];

test.each([
  [10, '按揭消贷'],
  ['10', '按揭消贷'],
  ['一证贷', '一证贷'],
  [0, '0'],
  [null, '无'],
])('the value %j reads %s', (value, label) => {
  expect(labelOf(modes, value)).toBe(label);
});
