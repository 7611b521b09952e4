import { CityMapFiles, ProvinceMapFiles } from './map-files';
import { bareName } from './region-names';
import type { RegionPlace } from './region-place';

/** Cities whose outlines are free for every use. Those of the others need their owner's permission. */
const freeCityFiles =
  '110100 120100 310100 310200 441900 442000 460300 469000 500100 620200 659000 810100 820000'.split(' ');

export interface MapFile {
  path: string;
  /** The region to draw, where the file holds more regions than the place. */
  region?: string;
}

/** The outline file of a place, or undefined for a city whose outlines aren't part of this build. */
export function mapFileOf(
  { mapLevel, province, city }: RegionPlace,
  hasCountyOutlines: boolean,
): MapFile | undefined {
  const provinceFile = ProvinceMapFiles.find(({ name }) => bareName(name) === bareName(province))?.file;
  if (mapLevel === 'country' || !provinceFile) return { path: 'china' };
  if (mapLevel === 'province') return { path: `province/${provinceFile}` };
  const code = cityCode(city);
  if (!code) return { path: `province/${provinceFile}`, region: city };
  return hasCountyOutlines || freeCityFiles.includes(code) ? { path: `city/${code}` } : undefined;
}

/** The code of a city's file. Prefectures that have become cities still have their old names there. */
function cityCode(city: string): string | undefined {
  const spellings = [(name: string) => name, bareName, (name: string) => name.replace(/(地区|市)$/, '')];
  for (const spell of spellings) {
    const row = CityMapFiles.find(({ name }) => spell(name) === spell(city));
    if (row) return row.code;
  }
  return undefined;
}
