/*
 * Runs `exchange` and `soon` without a server: `fetch` is stubbed, and a fake clock replaces the
 * waiting. Both are global, so they are undone after each test.
 */
import { Blob } from 'node:buffer';
import { exchange, soon, TransportFailure } from './transport';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('no character of a long answer is lost where its portions meet', async () => {
  // A name takes 7 bytes of JSON, 3 of them for 车. The 350,001 bytes make six portions, and the
  // borders at 131,072 and 327,680 cut a 车.
  const names = Array.from({ length: 50_000 }, (_, index) => `车${index % 7}`);
  // `Response` uses the global Blob, and jsdom's can't be read as bytes.
  vi.stubGlobal('Blob', Blob);
  vi.stubGlobal('fetch', async () => Response.json(names));
  expect(await exchange('http://north/names', {})).toEqual(names);
});

test('an empty answer is recognised when the phone puts a message of its own in its place', async () => {
  const headers = { 'Content-Type': 'application/json', 'Content-Length': '0' };
  vi.stubGlobal('fetch', async () => new Response('"未能读取数据，因为它的格式不正确。"', { headers }));
  expect(await exchange('http://north/save', { method: 'POST' })).toBeNull();
});

test.each([
  ['quick', () => Promise.resolve('answer'), 'answer'],
  ['slow', () => new Promise<string>((resolve) => setTimeout(resolve, 9000, 'answer')), undefined],
  ['lost', () => Promise.reject<string>(new TransportFailure('lost')), undefined],
])('nobody waits long for a %s answer that he can do without', async (_, ask, given) => {
  // Comes before `ask` and `soon` set their timers: 5000 then beats 9000 without real waiting.
  vi.useFakeTimers();
  const result = soon(ask());
  await vi.runAllTimersAsync();
  expect(await result).toBe(given);
});
