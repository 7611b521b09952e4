/** In milliseconds. Nobody can have read a new page sooner. */
const firstLook = 500;
/** In pixels. */
const sameSpot = 30;
let openedAt = -Infinity;

export function notePageHasOpened(): void {
  openedAt = performance.now();
}

/**
 * Ignores a tap right after a page has opened if it is in the same place as the tap before. It is the second half of a
 * double tap, which happens by mistake or on a slow phone, and isn't meant for the new page.
 */
export function dropSecondTaps(): void {
  let last: MouseEvent | undefined;
  const judge = (tap: MouseEvent) => {
    // Clicks by keys or by code have no position, and always count.
    const way =
      last && tap.detail ? Math.hypot(tap.clientX - last.clientX, tap.clientY - last.clientY) : Infinity;
    if (way > sameSpot || performance.now() - openedAt > firstLook) last = tap;
    else {
      tap.preventDefault();
      tap.stopImmediatePropagation();
    }
  };
  document.addEventListener('click', judge, true);
}
