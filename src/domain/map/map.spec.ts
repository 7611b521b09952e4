/*
 * Checks the shift of satellite positions and the choice of a province's main ring.
 */
import { trimBoundary } from './boundary';
import { fromSatellite } from './position';

test('positions in China are shifted onto the map, others stay', () => {
  const beijing = fromSatellite({ longitude: 116.404, latitude: 39.915 });
  expect(beijing.longitude).toBeCloseTo(116.41663, 5);
  expect(beijing.latitude).toBeCloseTo(39.9227, 5);
  expect(fromSatellite({ longitude: 2.35, latitude: 48.85 })).toEqual({ longitude: 2.35, latitude: 48.85 });
});

// 广东省 keeps index 2. 台湾省 would keep index 1, but with a single ring there is none, so the list
// stays whole.
test.each([
  ['广东省', ['a', 'b', 'c', 'd'], ['c']],
  ['台湾省', ['a'], ['a']],
  ['江苏省', ['a', 'b'], ['a', 'b']],
])('%s keeps its main outline', (province, rings, kept) => {
  expect(trimBoundary(province, rings)).toEqual(kept);
});
