import { isMoving } from './overlays';

/** In milliseconds. Nobody can have read sooner what has come under his thumb. */
const firstLook = 500;
/** In pixels. */
const sameSpot = 30;
let newSince = -Infinity;

/** To be called when the user sees something new: a page or a question has opened, or what hid a page has gone. */
export function noteNewSight(): void {
  newSince = performance.now();
}

/**
 * Ignores the second half of a double tap, which happens by mistake or on a slow phone, if it hits something else than
 * the first half. So for a moment after a tap, and after something new has come into sight, another tap in the same place
 * counts only on the same control.
 */
export function dropSecondTaps(): void {
  let last: { x: number; y: number; time: number; control: unknown } | undefined;
  const judge = (tap: MouseEvent) => {
    // Clicks by keys or by code have no position, and always count.
    if (!tap.detail) return;
    const { clientX: x, clientY: y } = tap;
    const [time, control] = [performance.now(), controlOf(tap)];
    const isSecond =
      last &&
      control !== last.control &&
      Math.hypot(x - last.x, y - last.y) <= sameSpot &&
      (isMoving() || time - Math.max(last.time, newSince) < firstLook);
    if (!isSecond) last = { x, y, time, control };
    else {
      tap.preventDefault();
      tap.stopImmediatePropagation();
    }
  };
  document.addEventListener('click', judge, true);
}

/**
 * The control that a tap hits, in whatever part of it. A label stands for its field, which the browser taps next. The back
 * buttons of all pages are one control, since users go back through several pages by quick taps.
 */
function controlOf(tap: MouseEvent): unknown {
  const path = tap.composedPath();
  const find = (kinds: string) => path.find((part) => part instanceof Element && part.matches(kinds));
  if (find('app-back-button')) return 'back';
  const control = find('a, button, input, label, select, textarea, [role=button]');
  return (control instanceof HTMLLabelElement && control.control) || control || path[0];
}
