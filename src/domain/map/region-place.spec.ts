/*
 * Checks that steps down and up between map levels mirror each other, also where a province is its
 * own city.
 */
import { placeAbove, provincePlace, placeBelow, wholeCountry, type RegionPlace } from './region-place';

/**
 * A null area joins as an empty text, which is why names above the area level end in a space.
 */
const namesOf = ({ mapLevel, province, city, area }: RegionPlace) =>
  [mapLevel, province, city, area].join(' ');

test.each([
  [
    ['河北省', '石家庄市', '长安区'],
    'area 河北省 石家庄市 长安区',
    ['city 河北省 石家庄市 ', 'province 河北省  '],
  ],
  [['北京市', '朝阳区'], 'area 北京市 北京市 朝阳区', ['city 北京市 北京市 ']],
  [['香港特别行政区'], 'city 香港特别行政区 香港特别行政区 ', []],
])('taps on %j lead down, the back key up again', (taps, lowest, above) => {
  let place: RegionPlace | undefined = taps.reduce(placeBelow, wholeCountry);
  expect(namesOf(place)).toBe(lowest);
  // `place` moves up with each pass, so `above` must run from the nearest level to the highest.
  for (const names of above) expect(namesOf((place = placeAbove(place!)!))).toBe(names);
  expect(placeAbove(place)).toEqual(wholeCountry);
  expect(placeAbove(wholeCountry)).toBeUndefined();
});

test('a municipality is a province with one region', () => {
  const place = provincePlace('北京市');
  expect(placeAbove(place)).toEqual(wholeCountry);
  expect(namesOf(placeBelow(place, '北京市'))).toBe('city 北京市 北京市 ');
  expect(provincePlace('')).toEqual(wholeCountry);
});
