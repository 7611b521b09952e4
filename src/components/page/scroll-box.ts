/** The nearest scrolling element around an element. */
export async function findScrollBox(element: Element | null): Promise<HTMLElement> {
  for (let box = element; box; box = box.parentElement) {
    // `ion-content` scrolls an element inside its shadow root, which the walk up through
    // `parentElement` would never meet.
    if (box.localName === 'ion-content') return (box as HTMLIonContentElement).getScrollElement();
    if (/auto|scroll/.test(getComputedStyle(box).overflowY)) return box as HTMLElement;
  }
  return document.documentElement;
}
