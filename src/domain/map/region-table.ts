import { wholeCountry, type RegionPlace } from './region-place';

/** A province with its cities, a city with its counties; some cities have none. */
export interface Region {
  name: string;
  code: string;
  children?: Region[];
}

type Names = Pick<RegionPlace, 'province' | 'city'>;

const named = (regions: readonly Region[] | undefined, name: string) =>
  regions?.find((region) => region.name === name);

function findCity(provinces: readonly Region[], { province, city }: Names): Region | undefined {
  return named(named(provinces, province)?.children, city);
}

/** The regions that a map of the place shows, or undefined for a place that isn't in the table. */
export function namesWithin(provinces: readonly Region[], place: RegionPlace): string[] | undefined {
  if (place.mapLevel === 'country') return provinces.map(({ name }) => name);
  const region = place.city ? findCity(provinces, place) : named(provinces, place.province);
  return region && (region.children ?? [region]).map(({ name }) => name);
}

/**
 * The county of an address under its name in the region table. Some cities have no counties and count as one, and some
 * counties are commonly called cities. Undefined for an address abroad.
 */
export function fitAddress(
  provinces: readonly Region[],
  { province, city, district }: Names & { district?: string },
): RegionPlace | undefined {
  const cities = named(provinces, province)?.children;
  if (!cities) return undefined;
  const place = { ...wholeCountry, mapLevel: 'area', province } as const;
  const own = named(cities, city);
  if (own?.children && !district) return { ...place, mapLevel: 'city', city };
  if (own) return { ...place, city, area: own.children ? district! : city };
  const parent = cities.find(({ children }) => named(children, city));
  return parent ? { ...place, city: parent.name, area: city } : { ...place, mapLevel: 'province' };
}
