import { afterNextRender, DestroyRef, inject } from '@angular/core';
import { Drafts, type DraftPlace } from '../session/drafts';
import { Toasts } from './toasts';

/** A signal of a form, or what can be read and set like one. */
export interface FormPart {
  (): unknown;
  set(value: never): void;
}

interface Copy {
  of: unknown;
  parts: never[];
}

/**
 * Called while the page of a form for something new is made. Phones end applications that they have put away, some as soon
 * as the camera opens: what was typed comes back with the next form `of` the same record. It goes once the page is left,
 * whether after a save or without one.
 */
export function keepInHand(
  place: DraftPlace,
  of: () => unknown,
  isChanged: () => boolean,
  parts: readonly FormPart[],
): void {
  const drafts = inject(Drafts);
  const toasts = inject(Toasts);
  const owner = drafts.owner();
  let hasCopy = false;

  const keep = () => {
    if (!of() || !isChanged()) return;
    hasCopy = true;
    const copy = { of: of(), parts: parts.map((part) => part()) };
    drafts.keep(place, copy, owner).catch(() => undefined);
  };
  const follow = () => document.hidden && keep();
  document.addEventListener('visibilitychange', follow);
  inject(DestroyRef).onDestroy(() => {
    document.removeEventListener('visibilitychange', follow);
    if (hasCopy) drafts.forget(place).catch(() => undefined);
  });

  afterNextRender(async () => {
    const copy = of() ? await drafts.take<Copy>(place, (draft) => draft.of === of()) : undefined;
    if (!copy) return;
    // What said nothing has become null on the way.
    parts.forEach((part, index) => part.set(copy.parts[index] ?? (undefined as never)));
    toasts.show('已恢复上次未保存的内容');
    keep();
  });
}
