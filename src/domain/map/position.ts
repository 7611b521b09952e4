/** Decimal degrees in the map's own coordinate system. */
export interface Position {
  longitude: number;
  latitude: number;
}

const earthRadius = 6378245;
const eccentricity = 0.00669342162296594;
const degrees = Math.PI / 180;

/**
 * Maps of mainland China use a shifted coordinate system: an uncorrected satellite position is off by some
 * hundred metres. Outside of China nothing is shifted.
 */
export function fromSatellite({ longitude, latitude }: Position): Position {
  const inChina = longitude > 72 && longitude < 137.9 && latitude > 0.8 && latitude < 55.9;
  return inChina ? toMapVendor(shift(longitude, latitude)) : { longitude, latitude };
}

/** From WGS-84 to the national system. */
function shift(longitude: number, latitude: number): Position {
  const x = longitude - 105;
  const y = latitude - 35;
  const common = (20 * Math.sin(6 * x * Math.PI) + 20 * Math.sin(2 * x * Math.PI)) * (2 / 3);
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * Math.sqrt(Math.abs(x)) +
    common +
    (waves(y, 20, 1) + waves(y, 40, 1 / 3) + waves(y, 160, 1 / 12) + waves(y, 320, 1 / 30)) * (2 / 3);
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * Math.sqrt(Math.abs(x)) +
    common +
    (waves(x, 20, 1) + waves(x, 40, 1 / 3) + waves(x, 150, 1 / 12) + waves(x, 300, 1 / 30)) * (2 / 3);
  const flattening = 1 - eccentricity * Math.sin(latitude * degrees) ** 2;
  const root = Math.sqrt(flattening);
  return {
    longitude: longitude + east / ((earthRadius / root) * Math.cos(latitude * degrees) * degrees),
    latitude: latitude + north / (((earthRadius * (1 - eccentricity)) / (flattening * root)) * degrees),
  };
}

function waves(value: number, height: number, frequency: number): number {
  return height * Math.sin(value * frequency * Math.PI);
}

/** From the national system to the map vendor's. */
function toMapVendor({ longitude, latitude }: Position): Position {
  const turn = (Math.PI * 3000) / 180;
  const distance = Math.hypot(longitude, latitude) + 0.00002 * Math.sin(latitude * turn);
  const angle = Math.atan2(latitude, longitude) + 0.000003 * Math.cos(longitude * turn);
  return { longitude: distance * Math.cos(angle) + 0.0065, latitude: distance * Math.sin(angle) + 0.006 };
}
