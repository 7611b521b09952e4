/*
 * Tests how `MapProvider` finds positions, gives up on requests without an answer and waits for
 * the map script. Small fakes in `window.BMap` or in place of `Location` give the answers, and
 * fake timers make the long waits pass at once.
 */
import { TestBed } from '@angular/core/testing';
import { Location } from '@app/phone/location';
import { MapProvider } from './map-provider';
import type { MapScript } from './map-script';

/**
 * The callback brings the same point whatever the status is, so the status alone decides: 0
 * resolves, 6 rejects.
 */
function makeScript(status: number): MapScript {
  class Geolocation {
    getCurrentPosition(callback: (result: { point: { lng: number; lat: number } }) => void) {
      callback({ point: { lng: 120, lat: 30 } });
    }
    getStatus() {
      return status;
    }
  }
  // Without a `version`, `getBMap` would take the script as still loading and wait.
  return { version: '3.0', Geolocation } as unknown as MapScript;
}

// `window` outlives a single test, so a fake script left there would count as loaded in the next
// one.
afterEach(() => {
  vi.useRealTimers();
  delete window.BMap;
});

test('in a browser, the map script finds the position or says that it failed', async () => {
  const map = TestBed.inject(MapProvider);
  window.BMap = makeScript(0);
  expect(await map.getCurrentPosition()).toEqual({ longitude: 120, latitude: 30 });
  window.BMap = makeScript(6);
  await expect(map.getCurrentPosition()).rejects.toBe('定位失败');
});

test('a request that the map vendor never answers fails after a while', async () => {
  vi.useFakeTimers();
  // Its methods return without calling back, so only the time limit can end the requests.
  class Lost {
    getCurrentPosition = () => undefined;
    getLocation = () => undefined;
  }
  window.BMap = { version: '3.0', Geolocation: Lost, Geocoder: Lost, Point: Lost } as unknown as MapScript;
  const map = TestBed.inject(MapProvider);
  // The expectations are attached before the clock moves, so that each rejection already has a
  // handler when it comes.
  const position = expect(map.getCurrentPosition()).rejects.toBe('定位失败');
  const address = expect(map.getLocation(120, 30)).rejects.toBe('地址查询失败');
  await vi.advanceTimersByTimeAsync(15_000);
  await Promise.all([position, address]);
});

test('the map script may take two seconds to load', async () => {
  vi.useFakeTimers();
  const map = TestBed.inject(MapProvider);
  const late = map.getBMap();
  // The script comes after 1000 ms, but `getBMap` looks again only when its 2000 ms are over.
  setTimeout(() => (window.BMap = makeScript(0)), 1000);
  await vi.advanceTimersByTimeAsync(2000);
  expect((await late).version).toBe('3.0');

  delete window.BMap;
  const never = expect(map.getBMap()).rejects.toBe('百度地图初始化失败');
  await vi.advanceTimersByTimeAsync(2000);
  await never;
});

test("the phone's position is shifted to where the map shows it", async () => {
  // `isPresent` makes the provider ask the phone and leave the map script alone.
  const location = {
    isPresent: true,
    getCurrentPosition: async () => ({ longitude: 116.404, latitude: 39.915 }),
  };
  TestBed.configureTestingModule({ providers: [{ provide: Location, useValue: location }] });
  expect((await TestBed.inject(MapProvider).getCurrentPosition()).longitude).toBeCloseTo(116.41663, 4);
});
