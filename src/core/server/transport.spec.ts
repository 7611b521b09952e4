import { exchange } from './transport';

afterEach(() => vi.unstubAllGlobals());

test('no character of a long answer is lost where its portions meet', async () => {
  const names = Array.from({ length: 50_000 }, (_, index) => `车${index % 7}`);
  vi.stubGlobal('fetch', async () => Response.json(names));
  expect(await exchange('http://north/names', {})).toEqual(names);
});
