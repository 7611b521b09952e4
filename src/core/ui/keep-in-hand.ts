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
 * Keeps what the user has typed into a form for something new when the phone puts the application away. Phones may end
 * it then, some as soon as the camera opens. The next form `of` the same record gets everything back. The copy is
 * deleted when the user leaves the page, with or without a save. To be called while the page is made. `isDone`
 * gets the parts of a copy, and tells whether the server has stored them after all.
 */
export function keepInHand(
  place: DraftPlace,
  of: () => unknown,
  isChanged: () => boolean,
  parts: readonly FormPart[],
  isDone: (parts: never) => Promise<boolean>,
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
    // Another user's login closes the page, too. The copy then waits for its own user.
    if (hasCopy && drafts.owner() === owner) drafts.forget(place).catch(() => undefined);
  });

  afterNextRender(async () => {
    const copy = of() ? await drafts.take<Copy>(place, (draft) => draft.of === of()) : undefined;
    if (!copy || (await isDone(copy.parts as never))) return;
    // Undefined values have become null in the stored copy.
    parts.forEach((part, index) => part.set(copy.parts[index] ?? (undefined as never)));
    toasts.show('已恢复上次未保存的内容');
    keep();
  });
}
