import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ringsOf, type Point, type RegionOutlines } from '../../src/domain/map/outlines';
import { ProvinceMapFiles } from '../../src/domain/map/map-files';
import { mapFileOf } from '../../src/domain/map/region-files';
import type { Region as TableEntry } from '../../src/domain/map/region-table';

interface Region {
  code: string;
  name: string;
  center: Point;
  rings: Point[][];
}

export interface Place {
  province: string;
  city: string;
  district: string;
  center: Point;
}

const project = join(import.meta.dirname, '../..');
/** The outlines in the second folder aren't free for commercial use, but the stand-in is used in development only. */
const folders = ['public/assets/map', 'county-outlines/map'].map((folder) => join(project, folder));
const read = <Content>(file: string) => JSON.parse(readFileSync(file, 'utf8')) as Content;
const table = read<TableEntry[]>(join(project, 'public/assets/tables/cities.json'));

const files = new Map<string, Region[]>();

function readRegions(file: string): Region[] {
  let regions = files.get(file);
  if (!regions) {
    const map = read<RegionOutlines>(
      folders.map((folder) => join(folder, `${file}.json`)).find((path) => existsSync(path))!,
    );
    regions = map.features.map((feature) => {
      const { id, properties } = feature;
      const rings = ringsOf(feature, map);
      return { code: String(id), name: properties.name, center: properties.cp ?? rings[0][0], rings };
    });
    files.set(file, regions);
  }
  return regions;
}

const cities = () => ProvinceMapFiles.flatMap(({ file }) => readRegions(`province/${file}`));

const provinceOf = ({ code }: Region) =>
  table.find((province) => province.code.slice(0, 2) === code.slice(0, 2))?.name ?? '';

/** The counties of a city. A city without counties counts as one region. */
function countiesOf(city: Region): Region[] {
  const place = { mapLevel: 'city', province: provinceOf(city), city: city.name, area: null } as const;
  const { path, region } = mapFileOf(place, true)!;
  return region ? [city] : readRegions(path);
}

function contains({ rings }: Region, [x, y]: Point): boolean {
  let isInside = false;
  for (const ring of rings) {
    for (let index = 0, last = ring.length - 1; index < ring.length; last = index++) {
      const [[x1, y1], [x2, y2]] = [ring[index], ring[last]];
      if (y1 > y !== y2 > y && x < ((x2 - x1) * (y - y1)) / (y2 - y1) + x1) isInside = !isInside;
    }
  }
  return isInside;
}

/** Counties that belong to no city directly stand in addresses as their own city. */
function toPlace(county: Region, city: Region): Place {
  const isCityItself = county.name === city.name || city.name.includes('直辖县级行政区划');
  return {
    province: provinceOf(city),
    city: isCityItself ? county.name : city.name,
    district: isCityItself ? '' : county.name,
    center: county.center,
  };
}

/** The county around a point. */
export function findPlace(point: Point): Place | undefined {
  const city = cities().find((region) => contains(region, point));
  if (!city) return undefined;
  const counties = countiesOf(city);
  return toPlace(counties.find((region) => contains(region, point)) ?? nearest(counties, point), city);
}

function nearest(regions: readonly Region[], point: Point): Region {
  return regions.reduce((best, region) =>
    distance(region.center, point) < distance(best.center, point) ? region : best,
  );
}

/** Approximate distance in kilometres. */
export function distance([x1, y1]: Point, [x2, y2]: Point): number {
  return 111 * Math.hypot((x1 - x2) * Math.cos((y1 * Math.PI) / 180), y1 - y2);
}

let places: Place[] | undefined;

/**
 * Places whose name contains the text, the shortest first; if there are none, places that an address lies in, the best
 * match first.
 */
export function searchPlaces(text: string, limit: number): Place[] {
  places ??= cities().flatMap((city) => countiesOf(city).map((county) => toPlace(county, city)));
  const nameOf = ({ province, city, district }: Place) => province + city + district;
  const parts = text.split(/\s+/).filter((part) => part);
  if (!parts.length) return [];
  const named = places
    .filter((place) => parts.every((part) => nameOf(place).includes(part)))
    .sort((a, b) => nameOf(a).length - nameOf(b).length);
  const lengthIn = ({ province, city, district }: Place) =>
    [province, city, district].filter((name) => text.includes(name)).join('').length;
  const around = () =>
    places!
      .filter(({ city, district }) => text.includes(district || city))
      .sort((a, b) => lengthIn(b) - lengthIn(a));
  return (named.length ? named : around()).slice(0, limit);
}

/** Outlines to draw on a map section: counties on a narrow one, cities on a wide one. */
export function outlinesWithin([west, south, east, north]: [number, number, number, number]): Region[] {
  const touches = ({ rings }: Region) =>
    rings.some(
      (ring) =>
        Math.min(...ring.map(([x]) => x)) < east &&
        Math.max(...ring.map(([x]) => x)) > west &&
        Math.min(...ring.map(([, y]) => y)) < north &&
        Math.max(...ring.map(([, y]) => y)) > south,
    );
  const touched = cities().filter(touches);
  const shown = east - west > 4 ? touched : touched.flatMap(countiesOf).filter(touches);
  const pixel = (east - west) / 800;
  return shown.map((region) => ({ ...region, rings: region.rings.map((ring) => thinOut(ring, pixel)) }));
}

/** Leaves out points that lie within two pixels of the one before. */
function thinOut(ring: Point[], pixel: number): Point[] {
  let last = ring[0];
  return ring.filter((point) => {
    const isKept = point === last || Math.hypot(point[0] - last[0], point[1] - last[1]) > 2 * pixel;
    if (isKept) last = point;
    return isKept;
  });
}

/** A province's rings as the map vendor writes them. */
export function boundaryOf(province: string): string[] {
  const region = readRegions('china').find(({ name }) => province.startsWith(name));
  return region?.rings.map((ring) => ring.map((point) => point.join(', ')).join(';')) ?? [];
}
