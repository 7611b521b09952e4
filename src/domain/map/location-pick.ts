import type { Position } from './position';

/** A chosen place: province, city, district, address line and point. An empty list clears the place. */
export type LocationPick = [string, string, string, string, { lng: number; lat: number }] | [];

/** Where a map opens for a record: its point, or nowhere when it has none. */
export function usablePoint(center: unknown): readonly [number, number] | undefined {
  if (!Array.isArray(center) || center.length !== 2) return undefined;
  const [longitude, latitude] = center.map(Number);
  return longitude * latitude ? [longitude, latitude] : undefined;
}

/** The destination of a route, as records name it. */
export interface Destination {
  latitude?: string | number | null;
  longitude?: string | number | null;
  city?: string | null;
}

/** The path and query of the map vendor's route page. */
export function directionTo(from: Position, to: Destination, source: string): string {
  const query = Object.entries({
    origin: `${from.latitude},${from.longitude}`,
    destination: `${to.latitude},${to.longitude}`,
    mode: 'driving',
    region: to.city ?? '',
    output: 'html',
    ...(source && { src: source }),
  });
  return `/direction?${query.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`;
}
