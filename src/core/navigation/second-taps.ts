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
    // Whoever chooses an option by mistake sees it in his form, and can change it.
    const since = partOf(tap, 'option-sheet [role=radio]') ? 0 : newSince;
    const isSecond =
      last &&
      control !== last.control &&
      Math.hypot(x - last.x, y - last.y) <= sameSpot &&
      (isMoving() || time - Math.max(last.time, since) < firstLook);
    if (!isSecond) last = { x, y, time, control };
    else {
      tap.preventDefault();
      tap.stopImmediatePropagation();
    }
  };
  document.addEventListener('click', judge, true);
}

/**
 * The control that a tap hits, in whatever part of it. A label stands for its field, which the browser taps next. The ways
 * back from all pages are one control, since users go back through several pages by quick taps.
 */
function controlOf(tap: MouseEvent): unknown {
  // What the work tab has in their place opens a page.
  if (partOf(tap, 'ion-buttons[slot=start]:not(page-tab-work *)')) return 'back';
  const control = partOf(tap, 'a, button, input, label, select, textarea, [role=button]');
  return (control instanceof HTMLLabelElement && control.control) || control || tap.composedPath()[0];
}

function partOf(tap: MouseEvent, kinds: string): EventTarget | undefined {
  return tap.composedPath().find((part) => part instanceof Element && part.matches(kinds));
}
