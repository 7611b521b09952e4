/*
 * Checks which place comes first for district names, whole addresses and a bare street, which
 * finds none.
 */
import { expect, test } from 'vitest';
import { searchPlaces } from './regions';

test.each([
  ['长安区', '西安市长安区'],
  ['石家庄市 长安区', '石家庄市长安区'],
  ['石家庄市长安区停车场 长安区工业园8号', '石家庄市长安区'],
  ['东莞市工业园3号', '东莞市'],
  ['人民北路 8号', undefined],
])('"%s" is found', (text, name) => {
  const [place] = searchPlaces(text, 1);
  expect(place && place.city + place.district).toBe(name);
});
