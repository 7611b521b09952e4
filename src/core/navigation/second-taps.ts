/** In milliseconds; nobody has read a page so soon. */
const firstLook = 500;
/** In pixels. */
const sameSpot = 30;
let openedAt = -Infinity;

export function notePageHasOpened(): void {
  openedAt = performance.now();
}

/**
 * Swallows taps: right after a page has slid in, one in the same place as the tap before it does nothing. It is the second
 * half of a double tap, which a thumb or a slow phone brings about, and isn't meant for what lies beneath it now.
 */
export function dropSecondTaps(): void {
  let last: MouseEvent | undefined;
  const judge = (tap: MouseEvent) => {
    // Keys and programs tap without a place.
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
