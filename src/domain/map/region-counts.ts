import type { RegionCounts } from '../customer/customer-map';
import type { RegionFeature } from './outlines';
import { bareName, labelOf } from './region-names';

/** A region on the map. */
export interface RegionChartItem {
  name: string;
  /** The full name, by which a tap opens the region. */
  displayName: string;
  /** Longitude, latitude and count. */
  value: [number, number, number];
}

export interface CountedRegions {
  items: RegionChartItem[];
  /** The upper end of the scale. */
  max: number;
}

/**
 * The server's counts under the names of the region table. The server may split a region's count between two spellings.
 */
export function fixData(counts: RegionCounts, names: readonly string[]): RegionCounts {
  const fixed: Record<string, number> = {};
  for (const [key, count] of Object.entries(counts)) {
    if (!key) continue;
    for (const name of names) if (name.startsWith(key)) fixed[name] = (fixed[name] ?? 0) + count;
  }
  return fixed;
}

/** The counts as the chart draws them. */
export function formatData(
  counts: RegionCounts,
  regions: readonly Pick<RegionFeature, 'properties'>[],
): CountedRegions {
  const names = new Map(Object.keys(counts).map((name) => [bareName(name), name]));
  const items = regions.map(({ properties: { name, cp = [0, 0] } }): RegionChartItem => {
    const displayName = names.get(bareName(name)) ?? name;
    return { name: labelOf(name), displayName, value: [...cp, counts[displayName] ?? 0] };
  });
  return { items, max: Math.max(2, ...items.map(({ value }) => value[2])) };
}
