import { DestroyRef, inject } from '@angular/core';
import { Dialogs, type DropQuestion } from '../ui/dialogs';
import { Work } from '../ui/work';
import { BackKey } from './back-key';
import { injectLeave, type Leave } from './page-opener';

interface Guarded extends Leave<never> {
  /** A stored record is changed, rather than something new written. */
  isStored?: () => boolean;
  question?: DropQuestion;
}

/**
 * Called while the page of a form is made: with changes in it, it asks once before it is left, by its own button, the
 * phone's key or the swipe. Gives the function for a button "关闭". A page that leaves after a save isn't asked.
 */
export function guardChanges(
  isChanged: () => boolean,
  { question, isStored, ...way }: Guarded = {},
): () => Promise<void> {
  const dialogs = inject(Dialogs);
  const page = inject(DestroyRef);
  const leave = injectLeave();
  const work = inject(Work, { optional: true });
  const close = async () => {
    // What is being saved can't be given up any more. Once it is stored, the page leaves by itself.
    const isSaved = isChanged() && !!work?.isBusy() && (await work.ended());
    const header = isStored?.() ? '放弃修改？' : '放弃已填写的内容？';
    const asked = question ?? { header, buttons: ['取消', '放弃'] };
    if (!isChanged() || (!isSaved && (await dialogs.askToDrop(page, asked)))) await leave(way);
  };
  inject(BackKey).guard(isChanged, () => void close());
  return close;
}
