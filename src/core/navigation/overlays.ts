type Overlay = HTMLElement & {
  /** Ends as soon as it begins to close. */
  presented: boolean;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
};

/** What lies over the pages and waits for the user, the topmost last. Toasts wait for nobody. */
export function shownOverlays(): Overlay[] {
  const kinds = 'ion-modal, ion-popover, ion-alert, ion-action-sheet';
  return [...document.querySelectorAll<Overlay>(kinds)]
    .filter(({ presented }) => presented)
    .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex));
}

/** Each opener learns that its overlay was closed without a value. */
export async function closeOverlays(): Promise<void> {
  await Promise.all(shownOverlays().map((overlay) => overlay.dismiss(undefined, 'replaced')));
}
