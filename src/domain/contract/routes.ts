/** "江苏省 徐州市 泉山区" gives "泉山区". */
export function lastPlace(place: string | null | undefined): string {
  return (place ?? '').trim().split(' ').at(-1)!;
}

/**
 * Start, waypoint and end of a stored route. Any other number of places can't be read, and the route is chosen anew.
 */
export function splitRoute(route: string | null | undefined): string[] {
  const places = (route ?? '').split('-').filter(Boolean);
  if (places.length === 2) return [places[0], '', places[1]];
  return places.length === 3 ? places : ['', '', ''];
}

export function joinRoute(places: readonly string[]): string {
  return places.map(lastPlace).filter(Boolean).join('-');
}
