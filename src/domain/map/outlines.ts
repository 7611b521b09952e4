import { labelOf } from './region-names';

/** Longitude and latitude. */
export type Point = [number, number];

type Ring = string | Point[];

/**
 * Outlines as the chart library reads them: points, or texts that encode the difference to the point before in two
 * characters.
 */
export interface RegionOutlines {
  UTF8Scale?: number;
  features: RegionFeature[];
}

export interface RegionFeature {
  id?: string;
  properties: { name: string; cp?: Point };
  geometry:
    | { type: 'Polygon'; coordinates: Ring[]; encodeOffsets?: Point[] }
    | { type: 'MultiPolygon'; coordinates: Ring[][]; encodeOffsets?: Point[][] };
}

export function ringsOf({ geometry }: RegionFeature, { UTF8Scale }: RegionOutlines): Point[][] {
  const isWhole = geometry.type === 'Polygon';
  const rings = isWhole ? geometry.coordinates : geometry.coordinates.flat();
  const starts = isWhole ? geometry.encodeOffsets : geometry.encodeOffsets?.flat();
  return rings.map((ring, index) =>
    typeof ring === 'string' ? decode(ring, starts![index], UTF8Scale ?? 1024) : ring,
  );
}

function decode(text: string, [x, y]: Point, scale: number): Point[] {
  const ring: Point[] = [];
  const difference = (index: number) => {
    const code = text.charCodeAt(index) - 64;
    return (code >> 1) ^ -(code & 1);
  };
  for (let index = 0; index < text.length; index += 2) {
    x += difference(index);
    y += difference(index + 1);
    ring.push([x / scale, y / scale]);
  }
  return ring;
}

/** The centre of the largest ring, so that a label doesn't lie on a small island. */
function middleOf(rings: Point[][]): Point {
  const boxes = rings.map((ring) => {
    const [xs, ys] = [ring.map(([x]) => x), ring.map(([, y]) => y)];
    const [west, east, south, north] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
    const middle: Point = [(west + east) / 2, (south + north) / 2];
    return { middle, size: (east - west) * (north - south) };
  });
  return boxes.reduce((largest, box) => (box.size > largest.size ? box : largest)).middle;
}

/** Gives every region a centre and the name that the map shows. */
export function prepareOutlines(outlines: RegionOutlines, onlyRegion?: string): RegionOutlines {
  const features = outlines.features
    .filter(({ properties: { name } }) => !onlyRegion || name === onlyRegion)
    .map((feature) => {
      const { name, cp = middleOf(ringsOf(feature, outlines)) } = feature.properties;
      return { ...feature, properties: { ...feature.properties, name: labelOf(name), cp } };
    });
  return { ...outlines, features };
}
