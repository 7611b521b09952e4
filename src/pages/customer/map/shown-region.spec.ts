/*
 * Tests `ShownRegion` against maps and counts that arrive only when a test settles them by hand.
 * Each load parks its promise under a key: the province with `.json` for a map, the bare province
 * for its counts. The counts are asked for only once the map has come, so a scenario has to bring
 * the map before it can answer or fail the counts.
 */
import { TestBed } from '@angular/core/testing';
import { Customers } from '@app/core/customer/customers';
import { RegionMaps } from '@app/core/map/region-maps';
import { Api } from '@app/core/server/api';
import type { CustomerMapQuery } from '@app/domain/customer/customer-map';
import { provincePlace, type RegionPlace } from '@app/domain/map/region-place';
import { ShownRegion } from './shown-region';

const [hebei, henan, hunan] = ['河北省', '河南省', '湖南省'].map(provincePlace);

/** A region whose outlines and counts come when the test says so, province by province. */
function makeRegion() {
  const waiting = new Map<string, { resolve: (value: unknown) => void; reject: (failure: string) => void }>();
  // A second request under the same name replaces the first one's entry, so only the newest can
  // still be settled.
  const wait = (name: string) =>
    new Promise<never>((resolve, reject) => waiting.set(name, { resolve: resolve as never, reject }));
  // A timer fires after the pending promise callbacks, so `open` has run on to its next parked
  // request before the test continues.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  const messages: unknown[] = [];
  TestBed.configureTestingModule({
    providers: [
      { provide: RegionMaps, useValue: { load: ({ province }: RegionPlace) => wait(`${province}.json`) } },
      { provide: Customers, useValue: { onMap: ({ province }: CustomerMapQuery) => wait(province) } },
      { provide: Api, useValue: { defaultCatchHandler: async (failure: unknown) => messages.push(failure) } },
    ],
  });
  const region = TestBed.runInInjectionContext(() => new ShownRegion());
  return {
    region,
    messages,
    bringMap: (place: RegionPlace) => {
      waiting.get(`${place.province}.json`)!.resolve({ place, names: [] });
      return settle();
    },
    answer: ({ province }: RegionPlace, total_customer: number) => {
      waiting.get(province)!.resolve({ group: {}, total: { total_customer }, customers: [] });
      return settle();
    },
    // Takes the full key, so '河南省.json' fails a map and '河南省' fails the counts.
    fail: (name: string) => {
      waiting.get(name)!.reject(`${name} 失败`);
      return settle();
    },
    /** The province and the count on the screen. */
    look: () => [region.place().province, region.result.value()?.total.total_customer],
  };
}

test('of several quick taps the last one counts, however late the others are answered', async () => {
  const { region, bringMap, answer, look } = makeRegion();
  void region.open(hebei);
  await bringMap(hebei);
  void region.open(henan);
  void region.open(hunan);
  // Hunan was tapped last, and its map comes first. Henan's map then finds a newer opening and is
  // dropped, and Hebei's late count of 1 must not show under Hunan.
  await bringMap(hunan);
  await bringMap(henan);
  await answer(hebei, 1);
  expect(look()).toEqual(['湖南省', undefined]);
  await answer(hunan, 3);
  expect(look()).toEqual(['湖南省', 3]);
});

test('a map that fails to come leaves everything as it was, also for the next change of a filter', async () => {
  const { region, bringMap, answer, fail, look, messages } = makeRegion();
  void region.open(hebei);
  await bringMap(hebei);
  await answer(hebei, 1);
  void region.open(henan);
  await fail('河南省.json');
  expect(look()).toEqual(['河北省', 1]);
  expect(messages).toEqual(['河南省.json 失败']);
  // Without an argument this loads the wanted place, which the failure has set back from Henan to
  // Hebei.
  void region.open();
  await bringMap(hebei);
  await answer(hebei, 2);
  expect(look()).toEqual(['河北省', 2]);
});

test('when the counts fail to load, another region shows none and the same one keeps its own', async () => {
  const { region, bringMap, answer, fail, look } = makeRegion();
  void region.open(hebei);
  await bringMap(hebei);
  await answer(hebei, 1);
  void region.open();
  await bringMap(hebei);
  await fail('河北省');
  expect(look()).toEqual(['河北省', 1]);
  void region.open(henan);
  await bringMap(henan);
  await fail('河南省');
  expect(look()).toEqual(['河南省', undefined]);
  expect(region.result.hasFailed()).toBe(true);
});
