/** The part of a region's name that the server, the region table and the outlines all spell alike. */
export function bareName(name: string): string {
  return name.replace(/市|省|壮族|回族|维吾尔|特别行政区|自治区/g, '');
}

/** A region's name as maps show it: 孟村自治县 for 孟村回族自治县. */
export function labelOf(name: string): string {
  return name.replace(/壮族|回族|维吾尔|自治区/g, '');
}
