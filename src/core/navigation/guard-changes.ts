import { DestroyRef, inject } from '@angular/core';
import { Dialogs, type DropQuestion } from '../ui/dialogs';
import { LoadingIndicator } from '../ui/loading-indicator';
import { Work } from '../ui/work';
import { BackKey } from './back-key';
import { injectLeave, type Leave } from './page-opener';

interface Guarded extends Leave<never> {
  /** Whether the form changes a stored record rather than writing a new one. */
  isStored?: () => boolean;
  question?: DropQuestion;
}

/**
 * Asks the user before he leaves a form with changes, by the page's back button or the phone's back key. To be called
 * while the page is made. Gives the function for a button "关闭". A page that closes after a save doesn't ask.
 */
export function guardChanges(
  hasChanges: () => boolean,
  { question, isStored, ...way }: Guarded = {},
): () => Promise<void> {
  const dialogs = inject(Dialogs);
  const page = inject(DestroyRef);
  const leave = injectLeave();
  const loading = inject(LoadingIndicator);
  const work = inject(Work, { optional: true });
  const isChanged = () => hasChanges() || !!work?.hasWrongNumber();
  const close = async () => {
    // A save that has been sent can't be given up any more. If it succeeds, the page closes without a question.
    const isSaved = isChanged() && !!work?.isBusy() && (await work.ended());
    const header = isStored?.() ? '放弃修改？' : '放弃已填写的内容？';
    const asked = question ?? { header, buttons: ['取消', '放弃'] };
    if (!isChanged() || (!isSaved && (await dialogs.askToDrop(page, asked)))) await leave(way);
  };
  inject(BackKey).guard(isChanged, () => void close());
  return () => {
    // Like the back button, a tap on "关闭" gives up whatever can be given up.
    loading.close();
    return close();
  };
}
