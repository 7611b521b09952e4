type Overlay = HTMLElement & {
  animated: boolean;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
};

/** What lies over the pages and waits for the user, the topmost last. Toasts wait for nobody. */
export function shownOverlays(): Overlay[] {
  const kinds = 'ion-modal, ion-popover, ion-alert, ion-action-sheet';
  return (
    [...document.querySelectorAll<Overlay & { presented: boolean }>(kinds)]
      // It ends as soon as one begins to close.
      .filter(({ presented }) => presented)
      .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex))
  );
}

const moving = new Set<Promise<unknown>>();

/** Nobody waits longer for a movement. Some never end: the code of a page may not come at all. */
const patience = 3000;

/**
 * For whatever opens or closes: pages, pickers, questions. The back key waits until it is there, or gone; screen readers and
 * browser tests wait too.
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

export async function stillness(): Promise<void> {
  while (moving.size) await Promise.all(moving);
}

/** No other page lies over it, and its tab is chosen. */
export function isShown(element: HTMLElement): boolean {
  return !element.closest('.ion-page-hidden, .tab-hidden');
}

let lastClosing: Promise<unknown> = Promise.resolve();

/**
 * One after the other: of two that close together, such as a form and its menu, each would take the other for the one that
 * still hides the pages from screen readers, and hidden they would stay.
 */
export function closeOverlay(overlay: Overlay, value?: unknown, role?: string): Promise<unknown> {
  const closing = move(async () => {
    await lastClosing;
    // Nobody sees how the lower one goes.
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
