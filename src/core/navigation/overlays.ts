type Overlay = HTMLElement & {
  animated: boolean;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
};

/** The modals, menus and questions over the pages, the topmost last. Toasts don't count, since they need no answer. */
export function shownOverlays(): Overlay[] {
  const kinds = 'ion-modal, ion-popover, ion-alert, ion-action-sheet';
  return (
    [...document.querySelectorAll<Overlay & { presented: boolean }>(kinds)]
      // `presented` becomes false as soon as an overlay begins to close.
      .filter(({ presented }) => presented)
      .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex))
  );
}

const moving = new Set<Promise<unknown>>();

/**
 * In milliseconds. Some movements never end, for example when the code of a page doesn't arrive, so nothing waits
 * longer than this.
 */
const patience = 3000;

/**
 * Runs whatever opens or closes a page, a picker or a question. Meanwhile the back key, screen readers and browser
 * tests wait.
 */
export function move<Result>(start: () => Promise<Result>): Promise<Result> {
  const movement = start();
  const late = new Promise((resolve) => setTimeout(resolve, patience));
  const end = () => {
    moving.delete(awaited);
    if (!moving.size) document.body.ariaBusy = null;
  };
  const awaited = Promise.race([movement, late]).then(end, end);
  moving.add(awaited);
  document.body.ariaBusy = 'true';
  return movement;
}

export function isMoving(): boolean {
  return moving.size > 0;
}

export async function stillness(): Promise<void> {
  while (moving.size) await Promise.all(moving);
}

/** Whether the element's tab is chosen and no other page lies over its page. */
export function isShown(element: HTMLElement): boolean {
  return !element.closest('.ion-page-hidden, .tab-hidden');
}

let lastClosing: Promise<unknown> = Promise.resolve();

/**
 * Closes overlays one after the other. If a form and its menu closed together, each would take the other for the one
 * that still hides the pages from screen readers, and the pages would stay hidden.
 */
export function closeOverlay(overlay: Overlay, value?: unknown, role?: string): Promise<unknown> {
  const closing = move(async () => {
    await lastClosing;
    // An overlay that lies beneath another one closes without an animation, since nobody would see it.
    if (shownOverlays().at(-1) !== overlay) overlay.animated = false;
    return overlay.dismiss(value, role);
  });
  lastClosing = closing.catch(() => undefined);
  return closing;
}

/** Each opener learns that its overlay was closed without a value. */
export async function closeOverlays(): Promise<void> {
  await Promise.all(shownOverlays().map((overlay) => closeOverlay(overlay, undefined, 'replaced')));
}
