import type { Position } from './position';
import type { RegionPlace } from './region-place';

/** A row of the coordinate table. `latitude` holds the longitude, and `longitude` the latitude. */
export interface CoordData {
  province: string;
  city: string;
  county: string;
  latitude: string;
  longitude: string;
}

/** Many counties share their names, so the city counts too. A city is in the table as a county of itself. */
export function centreOf(
  table: readonly CoordData[],
  { city, area }: Pick<RegionPlace, 'city' | 'area'>,
): Position | undefined {
  const row = table.find((row) => row.city === city && row.county === (area ?? city));
  return row && { longitude: Number(row.latitude), latitude: Number(row.longitude) };
}
