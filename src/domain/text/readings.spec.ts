/*
 * Searches names by their Latin readings through the generated table, as full readings or as
 * initials.
 */
import { ChineseReadings, liesInChain } from './readings';
import table from './readings.json';

const chinese = new ChineseReadings(table);
const found = (name: string, text: string) => {
  const full = chinese.of(name);
  // "zs" is found in this chain: in the full one, "zhang" would have to end before "san" begins.
  const initials = full.map((readings) => readings.map((reading) => reading[0]));
  return liesInChain(full, text) || liesInChain(initials, text);
};

test.each([
  ['张三', 'zhangsan', true],
  ['张三', 'gsan', true],
  ['张三', 'zhangs', true],
  ['张三', 'zs', true],
  ['张三', 'ZS', false],
  ['张三', 'zhangsanx', false],
  ['张三', 'zsan', false],
  ['曾乐', 'zengle', true],
  ['曾乐', 'cengyue', true],
  ['吕布', 'lvbu', true],
  ['单雄信', 'sxx', true],
  ['重庆长行重工乐行有限公司', 'zhongqingchangxingzhonggonglehangyouxiangongsix', false],
])('%s is found by %s: %s', (name, text, expected) => {
  expect(found(name, text)).toBe(expected);
});
