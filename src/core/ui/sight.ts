import { afterNextRender, DestroyRef, ElementRef, inject, signal, type Signal } from '@angular/core';

/**
 * Whether an element is in sight: neither scrolled away nor beneath another page. The framework's own events don't
 * report every way in which a page comes back. To be called while a component is made; `find` chooses the element, at
 * first the component's own.
 */
export function injectIsSeen(find: (own: HTMLElement) => Element = (own) => own): Signal<boolean> {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const isSeen = signal(false);
  const observer = new IntersectionObserver((entries) => isSeen.set(entries.at(-1)!.isIntersecting));
  afterNextRender(() => observer.observe(find(element)));
  inject(DestroyRef).onDestroy(() => observer.disconnect());
  return isSeen.asReadonly();
}
