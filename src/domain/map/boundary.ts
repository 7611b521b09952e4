/** The ring that holds the mainland or main island, where the map script lists smaller ones before it. */
const mainRing: Record<string, number> = { 台湾省: 1, 广东省: 2, 海南省: 2 };

export function trimBoundary(province: string, rings: string[]): string[] {
  const main = rings[mainRing[province] ?? -1];
  return main === undefined ? rings : [main];
}
