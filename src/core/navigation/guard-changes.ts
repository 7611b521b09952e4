import { DestroyRef, inject } from '@angular/core';
import { Dialogs, type DropQuestion } from '../ui/dialogs';
import { Work } from '../ui/work';
import { BackKey } from './back-key';
import { injectLeave, type Leave } from './page-opener';

/**
 * Called while the page of a form is made: with changes in it, it asks once before it is left, by its own button, the
 * phone's key or the swipe. Gives the function for a button "关闭". A page that leaves after a save isn't asked.
 */
export function guardChanges(
  isChanged: () => boolean,
  { question, ...way }: Leave<never> & { question?: DropQuestion } = {},
): () => Promise<void> {
  const dialogs = inject(Dialogs);
  const page = inject(DestroyRef);
  const leave = injectLeave();
  const work = inject(Work, { optional: true });
  const close = async () => {
    // What is being saved can't be given up any more. Once it is stored, the page leaves by itself.
    const isSaved = isChanged() && !!work?.isBusy() && (await work.ended());
    if (!isChanged() || (!isSaved && (await dialogs.askToDrop(page, question)))) await leave(way);
  };
  inject(BackKey).guard(isChanged, () => void close());
  return close;
}
