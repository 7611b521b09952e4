/*
 * Checks RegionMaps against the JSON files on disk, with only `fetch` and the map vendor replaced.
 * Each test gets its service from makeMaps, which picks the folders to read and the answer of
 * `getPoint`. Whatever else a test injects must come after that call, since it configures the
 * TestBed. The results are compared with the region table, server counts, known centres and
 * addresses.
 */
import { existsSync, readFileSync } from 'node:fs';
import { TestBed } from '@angular/core/testing';
import { fixData, formatData } from '@app/domain/map/region-counts';
import { provincePlace, wholeCountry, type RegionPlace } from '@app/domain/map/region-place';
import { MapProvider } from './map-provider';
import type { MapAddress } from './map-script';
import { RegionMaps } from './region-maps';
import { Regions } from './regions';

const cityPlace = (province: string, city: string): RegionPlace => ({
  ...provincePlace(province),
  mapLevel: 'city',
  city,
});

/** Reads the application's real files. */
function makeMaps({
  hasCountyOutlines = false,
  getPoint = async () => Promise.reject('百度地图初始化失败'),
} = {}) {
  // `assets/map/x.json` is looked for as `public/assets/map/x.json` and then, if county outlines
  // are wanted, as `county-outlines/map/x.json`; the first that exists is read.
  const folders = ['public/assets', ...(hasCountyOutlines ? ['county-outlines'] : [])];
  vi.stubGlobal('fetch', async (file: string) => {
    const path = folders.map((folder) => file.replace('assets', folder)).find((path) => existsSync(path));
    return path ? new Response(readFileSync(path)) : Promise.reject(`${file} is missing`);
  });
  TestBed.configureTestingModule({ providers: [{ provide: MapProvider, useValue: { getPoint } }] });
  const maps = TestBed.inject(RegionMaps);
  // The field is filled from a build constant, so it is overwritten after construction. This works
  // because RegionMaps reads it anew in each call.
  Object.assign(maps, { hasCountyOutlines });
  return maps;
}
afterEach(() => vi.unstubAllGlobals());

test.each([
  { hasCountyOutlines: false, listCount: 328 },
  { hasCountyOutlines: true, listCount: 0 },
])('each city has its own map or list: %o', async ({ hasCountyOutlines, listCount }) => {
  const maps = makeMaps({ hasCountyOutlines });
  const strangers: string[] = [];
  const lists: string[] = [];
  for (const { name: province, children } of await TestBed.inject(Regions).getTable()) {
    // A city without children in the table is expected to list itself as its only county.
    for (const { name: city, children: counties = [{ name: city }] } of children!) {
      const { names, mapData } = await maps.load(cityPlace(province, city));
      expect(names).toEqual(counties.map(({ name }) => name));
      const counts = Object.fromEntries(names.map((name) => [name, 1]));
      // Every name has the count 1, so an item with a count is an outline whose name matched. With
      // 2 matches for 3 names, the city lands in `strangers`.
      const counted = formatData(counts, mapData?.features ?? []).items.filter(({ value }) => value[2]);
      if (!mapData) lists.push(city);
      else if (counted.length !== names.length) strangers.push(city);
    }
  }
  expect(strangers).toEqual([]);
  expect(lists).toHaveLength(listCount);
});

// In the second case, 3 and 2 stand under two spellings of one province and add up to 5, while the
// 9 under the empty name is dropped.
test.each([
  ['新疆', wholeCountry, { 新疆维吾尔自治区: 4 }, ['新疆', '新疆维吾尔自治区', 4]],
  ['河北', wholeCountry, { 河北: 3, 河北省: 2, '': 9 }, ['河北', '河北省', 5]],
  ['临夏', provincePlace('甘肃省'), { 临夏回族自治州: 1 }, ['临夏自治州', '临夏回族自治州', 1]],
  ['孟村', cityPlace('河北省', '沧州市'), { 孟村回族自治县: 7 }, ['孟村自治县', '孟村回族自治县', 7]],
  ['济源', cityPlace('河南省', '济源市'), { 济源市: 2 }, ['济源市', '济源市', 2]],
])("%s is coloured by the server's count", async (_, place, counts, [name, displayName, count]) => {
  const { names, mapData } = await makeMaps({ hasCountyOutlines: true }).load(place);
  const { items, max } = formatData(fixData(counts, names), mapData!.features);
  const item = items.find((item) => item.displayName === displayName)!;
  // The maximum doesn't fall below 2: a count of 1 still gives 2, while 5 gives 5.
  expect([item.name, item.value[2], max]).toEqual([name, count, Math.max(2, Number(count))]);
  expect(items.filter(({ value }) => value[2])).toHaveLength(1);
  expect(mapData!.features.map(({ properties }) => properties.name)).toContain(name);
});

// Districts of the same name lie in different cities, so the city must decide. The last county is
// unknown and `getPoint` rejects, which leaves the centre of its city.
test.each([
  ['北京市', '朝阳区', 116.49, 39.92],
  ['长春市', '朝阳区', 125.29, 43.83],
  ['三沙市', '南沙区', 112.89, 9.55],
  ['广州市', '南沙区', 113.53, 22.8],
  ['自治区直辖县级行政区划', '石河子市', 86.04, 44.31],
  ['香港特别行政区', '湾仔区', 114.18, 22.28],
  ['济源市', '济源市', 112.6, 35.07],
  ['石家庄市', '没有的县', 114.5, 38.05],
])('%s %s has its own centre', async (city, area, longitude, latitude) => {
  const maps = makeMaps({ hasCountyOutlines: true });
  const place: RegionPlace = { mapLevel: 'area', province: '', city, area };
  expect(await maps.getCenter(place)).toEqual({ longitude, latitude });
});

test('a centre that the application doesn’t know is asked from the map vendor', async () => {
  // The vendor's point goes before the city's centre, which is used only when `getPoint` fails.
  const maps = makeMaps({ getPoint: async () => ({ longitude: 1, latitude: 2 }) as never });
  const place: RegionPlace = { mapLevel: 'area', province: '河北省', city: '石家庄市', area: '长安区' };
  expect(await maps.getCenter(place)).toEqual({ longitude: 1, latitude: 2 });
});

test('for a place that isn’t in the region table, the whole country shows', async () => {
  const { place, mapData } = await makeMaps().load(provincePlace('加利福尼亚州'));
  expect([place, mapData?.features.length]).toEqual([wholeCountry, 34]);
});

// A trailing space gives an empty district, and two spaces alone give three empty names, which fit
// no region.
test.each([
  ['河北省 石家庄市 长安区', 'area 河北省 石家庄市 长安区'],
  ['新疆维吾尔自治区 石河子市 ', 'area 新疆维吾尔自治区 自治区直辖县级行政区划 石河子市'],
  ['广东省 东莞市 ', 'area 广东省 东莞市 东莞市'],
  ['河南省 济源市 济源市', 'area 河南省 济源市 济源市'],
  ['河北省 石家庄市 ', 'city 河北省 石家庄市 '],
  ['  ', undefined],
])('the address "%s" fits the region table', async (address, fitted) => {
  const [province, city, district] = address.split(' ');
  const place = await makeMaps().fitAddress({
    addressComponents: { province, city, district },
  } as MapAddress);
  expect(place && [place.mapLevel, place.province, place.city, place.area].join(' ')).toBe(fitted);
});
