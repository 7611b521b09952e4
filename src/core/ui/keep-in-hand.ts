import { afterNextRender, DestroyRef, inject } from '@angular/core';
import { stillness } from '../navigation/overlays';
import { Drafts, type DraftPlace } from '../session/drafts';
import type { Dialogs } from './dialogs';
import { Toasts } from './toasts';

/** A signal of a form, or what can be read and set like one. */
export interface FormPart {
  (): unknown;
  set(value: never): void;
}

/** By the names that a kept copy has for them. After an update, a form may have more parts, or fewer. */
export type FormParts = Readonly<Record<string, FormPart>>;

type Ids = Readonly<Record<string, string | null | undefined>>;

interface Copy {
  of: Ids;
  parts: Readonly<Record<string, never>>;
}

/**
 * Keeps what the user has typed into a form for something new when the phone puts the application away. Phones may end
 * it then, some as soon as the camera opens. The next form for the same records gets everything back: `of` gives their
 * ids, and an id that the next form doesn't know yet is ignored. The copy is deleted when the user leaves the page, with
 * or without a save. To be called while the page is made. `isDone` gets the parts of a copy, and tells whether they
 * aren't needed any more, since the server has stored them after all.
 */
export function keepInHand(
  place: DraftPlace,
  of: () => Ids | undefined,
  isChanged: () => boolean,
  parts: FormParts,
  isDone: (parts: never) => Promise<boolean>,
): void {
  const drafts = inject(Drafts);
  const page = inject(DestroyRef);
  const toasts = inject(Toasts);
  const owner = drafts.owner();
  let hasCopy = false;

  const keep = () => {
    const ids = of();
    if (!ids || !isChanged()) return;
    hasCopy = true;
    const values = Object.entries(parts).map(([name, part]) => [name, part()]);
    const copy = { of: ids, parts: Object.fromEntries(values) };
    drafts.keep(place, copy, owner).catch(() => undefined);
  };
  const follow = () => document.hidden && keep();
  document.addEventListener('visibilitychange', follow);
  page.onDestroy(() => {
    document.removeEventListener('visibilitychange', follow);
    // Another user's login closes the page, too. The copy then waits for its own user.
    if (hasCopy && drafts.owner() === owner) drafts.forget(place).catch(() => undefined);
  });

  afterNextRender(async () => {
    const ids = of();
    if (!ids) return;
    const isSame = (copy: Copy) => Object.entries(ids).every(([name, id]) => !id || id === copy.of[name]);
    const copy = await drafts.take<Copy>(place, isSame, ({ parts }) => isDone(parts as never));
    if (!copy) return;
    for (const [name, part] of Object.entries(parts)) if (name in copy.parts) part.set(copy.parts[name]);
    toasts.show('已恢复上次未保存的内容');
    keep();
    // Whoever was leaving already hasn't seen it. The copy then waits for the next time.
    await stillness();
    if (page.destroyed) drafts.keep(place, copy, owner).catch(() => undefined);
  });
}

/**
 * For a copy that an unanswered save may have stored, other than as it is now. If it came back for the next record, that
 * would replace the stored one, so the user is asked. Gives true if he begins a new record.
 */
export async function beginsAnew(dialogs: Dialogs, page: DestroyRef, what: string): Promise<boolean> {
  // Whoever has given up waiting may be leaving the page.
  await stillness();
  if (page.destroyed) return false;
  const question = `上次的${what}可能已经保存。继续修改上次的${what}，还是新建？`;
  return (await dialogs.ask('恢复上次的内容？', question, '新建', '继续修改')) === '新建';
}
