import type { Position } from './position';
import type { RegionPlace } from './region-place';

/** A row of the coordinate table, in which the two names are swapped: `latitude` holds the longitude. */
export interface CoordData {
  province: string;
  city: string;
  county: string;
  latitude: string;
  longitude: string;
}

/**
 * Counties of different cities may have the same name, so the city is compared too. A city's own row names it as its
 * county.
 */
export function centreOf(
  table: readonly CoordData[],
  { city, area }: Pick<RegionPlace, 'city' | 'area'>,
): Position | undefined {
  const row = table.find((row) => row.city === city && row.county === (area ?? city));
  return row && { longitude: Number(row.latitude), latitude: Number(row.longitude) };
}
