/** "area" is a county, which shows on the street map; the others are drawn from outlines. */
export type MapLevel = 'country' | 'province' | 'city' | 'area';

/** The region that the customer map shows, under the full names of the region table. */
export interface RegionPlace {
  mapLevel: MapLevel;
  /** Empty on maps of a higher level; so is `city`. */
  province: string;
  city: string;
  area: string | null;
}

export const wholeCountry: RegionPlace = { mapLevel: 'country', province: '', city: '', area: null };

export function isSamePlace(a: RegionPlace, b: RegionPlace): boolean {
  return a.province === b.province && a.city === b.city && a.area === b.area;
}

export function provincePlace(province: string): RegionPlace {
  return province ? { ...wholeCountry, mapLevel: 'province', province } : wholeCountry;
}

/** One level down. For a municipality or special administrative region, the province is also the city. */
export function placeBelow(place: RegionPlace, name: string): RegionPlace {
  switch (place.mapLevel) {
    case 'country':
      return /市|特别行政区$/.test(name)
        ? { ...wholeCountry, mapLevel: 'city', province: name, city: name }
        : provincePlace(name);
    case 'province':
      return { ...place, mapLevel: 'city', city: name };
    default:
      return { ...place, mapLevel: 'area', area: name };
  }
}

export function placeAt({ province, city }: RegionPlace, level: Exclude<MapLevel, 'area'>): RegionPlace {
  if (level === 'city') return { mapLevel: 'city', province, city, area: null };
  return level === 'country' || city === province ? wholeCountry : provincePlace(province);
}

const levelAbove = { country: undefined, province: 'country', city: 'province', area: 'city' } as const;

/** One level up, or undefined for the country. */
export function placeAbove(place: RegionPlace): RegionPlace | undefined {
  const level = levelAbove[place.mapLevel];
  return level && placeAt(place, level);
}
