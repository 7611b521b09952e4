import type { Signal } from '@angular/core';

/** How it stands with something that was asked of a server, whatever it is. Lists and single records draw it alike. */
export interface AnswerState {
  /** The user waits for it. */
  readonly isLoading: Signal<boolean>;
  /** There is nothing to show, since it didn't come. */
  readonly hasFailed: Signal<boolean>;
  /** It came, and there is nothing in it. */
  readonly empty: Signal<boolean>;
  /** Asks once more for what failed. */
  retry(): void;
}
