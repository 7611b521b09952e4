import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Point } from '../../src/domain/map/outlines';
import { boundaryOf, distance, findPlace, outlinesWithin, searchPlaces } from './regions';

/** The browser's side of the service, as plain JavaScript. */
async function compileScript(): Promise<string> {
  const { default: ts } = await import('typescript');
  const source = readFileSync(join(import.meta.dirname, 'map-script.ts'), 'utf8');
  const compilerOptions = { target: ts.ScriptTarget.ES2022, module: ts.ModuleKind.ESNext };
  const code = ts.transpileModule(source, { compilerOptions }).outputText;
  // An ordinary script, whose names stay its own. Older iPhones lose them in a mere block.
  return `(() => {${code.replace('export {};', '')}})();`;
}

/** Compiled at the start: the compiler may take longer to load than a page waits for the script. */
const script = compileScript();

/**
 * Stands in for the map vendor: the script, and the requests that it sends. The data has no streets and
 * buildings, so each county gets one invented street, and one invented building at its centre.
 */
export async function answerMapRequest(name: string, params: URLSearchParams): Promise<Response> {
  const numbers = (key: string) => (params.get(key) ?? '').split(',').map(Number);
  const text = params.get('text') ?? '';
  switch (name) {
    case 'script':
      return new Response(await script, { headers: { 'Content-Type': 'text/javascript' } });
    case 'address':
      return Response.json(describe(numbers('point') as Point) ?? null);
    case 'search':
      return Response.json(searchPlaces(text, 10));
    case 'outlines':
      return Response.json(outlinesWithin(numbers('section') as [number, number, number, number]));
    case 'boundary':
      return Response.json(boundaryOf(text));
    default:
      return new Response(null, { status: 404 });
  }
}

function describe(point: Point) {
  const place = findPlace(point);
  if (!place) return undefined;
  const { province, city, district, center } = place;
  const away = distance(center, point);
  const [lng, lat] = center;
  const middle = { title: `${district || city}人民政府`, point: { lng, lat } };
  return {
    addressComponents: {
      province,
      city,
      district,
      street: away < 1 ? '人民路' : '',
      streetNumber: away < 1 ? `${Math.ceil(away * 100)}号` : '',
      business: '',
    },
    surroundingPois: away < 20 ? [middle, { ...middle, title: `${district || city}汽车站` }] : [],
  };
}
