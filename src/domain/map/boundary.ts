/** The index of the main ring, for provinces whose outline begins with small islands. */
const mainRing: Record<string, number> = { 台湾省: 1, 广东省: 2, 海南省: 2 };

export function trimBoundary(province: string, rings: string[]): string[] {
  const main = rings[mainRing[province] ?? -1];
  return main === undefined ? rings : [main];
}
