import {
  afterNextRender,
  ApplicationRef,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injectable,
} from '@angular/core';
import { Application } from '@app/phone/application';
import { Toasts } from '../ui/toasts';
import { LoadingIndicator } from '../ui/loading-indicator';
import { isShown, move, shownOverlays, stillness } from './overlays';

const exitWindow = 2000;

interface Guard {
  element: HTMLElement;
  holds: () => boolean;
  leave: () => void;
}

/**
 * Decides what the phone's back key and the pages' back buttons do: close what lies on top, else go back one page on
 * the stack that shows, else ask before leaving the application.
 */
@Injectable({ providedIn: 'root' })
export class BackKey {
  private readonly app = inject(ApplicationRef);
  private readonly application = inject(Application);
  private readonly toasts = inject(Toasts);
  private readonly loading = inject(LoadingIndicator);
  private readonly guards: Guard[] = [];
  private lastPress = Promise.resolve();
  private lastExitQuestion?: number;

  listen(): void {
    void this.application.claimBackKey();
    document.addEventListener('backbutton', () => void this.press());
  }

  /**
   * While `holds()` is true and the page is in sight, going back calls `leave` instead of closing the page. To be
   * called while the page is made. `holds` must read signals.
   */
  guard(holds: Guard['holds'], leave: Guard['leave']): void {
    const guard = { element: inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, holds, leave };
    this.guards.push(guard);
    // The swipe from the phone's edge would close the page without calling `leave`, so it is switched off meanwhile.
    const allowSwipe = () => {
      const stack = guard.element.closest('ion-nav');
      if (stack) stack.swipeGesture = !this.guardsIn(stack).length;
    };
    effect(() => {
      holds();
      allowSwipe();
    });
    afterNextRender(() => {
      const page = guard.element.closest('.ion-page');
      for (const event of ['ionViewDidEnter', 'ionViewDidLeave']) page?.addEventListener(event, allowSwipe);
    });
    inject(DestroyRef).onDestroy(() => this.guards.splice(this.guards.indexOf(guard), 1));
  }

  private guardsIn(scope: HTMLElement): Guard[] {
    return this.guards.filter(
      ({ element, holds }) => scope.contains(element) && isShown(element) && attempt(holds),
    );
  }

  /** Handles the phone's back key. If a page is still closing, the press counts for the page beneath it. */
  press(): Promise<void> {
    return this.inTurn(async () => (this.loading.text() ? this.loading.close() : this.goBack()));
  }

  /** Handles a page's back button. Unlike the back key, it leaves the page even while the loading indicator shows. */
  leavePage(): Promise<void> {
    return this.inTurn(async () => {
      this.loading.close();
      await this.goBack();
    });
  }

  /** Waits until opening pages are in place and closed ones are gone, with their loading indicators. */
  private inTurn(press: () => Promise<void>): Promise<void> {
    this.lastPress = this.lastPress
      .then(stillness)
      .then(press)
      .catch((failure) => console.error(failure));
    return this.lastPress;
  }

  private async goBack(): Promise<void> {
    // Draws what the last tap has opened, such as a list over a map, so that this press can close it.
    attempt(() => this.app.tick());
    await move(async () => {
      const overlay = shownOverlays().at(-1);
      const scope: HTMLElement = overlay ?? document.body;
      const guard = this.guardsIn(scope).at(-1);
      // Not awaited: `leave` may wait for the user's answer, and the next press must not.
      if (guard) return void guard.leave();
      if (await popStack(scope)) return;
      if (!overlay) await this.askToExit();
      else await overlay.dismiss();
    });
  }

  private async askToExit(): Promise<void> {
    const now = Date.now();
    if (this.lastExitQuestion && now - this.lastExitQuestion < exitWindow) return this.application.exit();
    this.lastExitQuestion = now;
    this.toasts.show('再按一次退出应用', exitWindow);
  }
}

/** Runs what can fail on a page that can't be drawn. The user must be able to leave such a page, too. */
function attempt<Result>(task: () => Result): Result | undefined {
  try {
    return task();
  } catch (failure) {
    console.error(failure);
    return undefined;
  }
}

/** Goes back one page, on the outermost stack first, since its pages lie over the stacks within. */
async function popStack(scope: HTMLElement): Promise<boolean> {
  for (const stack of scope.querySelectorAll('ion-nav')) {
    if (!isShown(stack) || !(await stack.canGoBack())) continue;
    // Removes nothing, but waits until a page that the user has just swiped away is gone.
    await stack.removeIndex(0, 0);
    if (await stack.canGoBack()) return stack.pop();
  }
  return false;
}
