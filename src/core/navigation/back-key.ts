import { DestroyRef, ElementRef, inject, Injectable } from '@angular/core';
import { Application } from '@app/phone/application';
import { Toasts } from '../ui/toasts';
import { LoadingIndicator } from '../ui/loading-indicator';
import { shownOverlays } from './overlays';

const exitWindow = 2000;

interface Guard {
  page: HTMLElement;
  leave: () => void | boolean;
}

/**
 * Decides what the phone's back key and the pages' back buttons do: close what lies on top, else go back one page on
 * the stack that shows, else ask before leaving the application.
 */
@Injectable({ providedIn: 'root' })
export class BackKey {
  private readonly application = inject(Application);
  private readonly toasts = inject(Toasts);
  private readonly loading = inject(LoadingIndicator);
  private readonly guards: Guard[] = [];
  private lastPress = Promise.resolve();
  private lastExitQuestion?: number;

  listen(): void {
    void this.application.claimBackKey();
    document.addEventListener('ionBackButton', (event) => {
      // Above the framework's own rules, which know neither our stacks nor our guards.
      (event as CustomEvent).detail.register(999, () => void this.press());
    });
  }

  /**
   * For a page that decides itself how it is left. Called while the page is made, it holds for as long as the page
   * lives and counts while it shows. A guard that has nothing to do says so with false.
   */
  guard(leave: Guard['leave']): void {
    const guard = { page: inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, leave };
    this.guards.push(guard);
    // The swipe from the phone's edge goes back without asking anybody.
    const allowSwipe = (isAllowed: boolean) => () => {
      const stack = guard.page.closest('ion-nav');
      if (stack) stack.swipeGesture = isAllowed;
    };
    guard.page.addEventListener('ionViewDidEnter', allowSwipe(false));
    guard.page.addEventListener('ionViewWillLeave', allowSwipe(true));
    inject(DestroyRef).onDestroy(() => this.guards.splice(this.guards.indexOf(guard), 1));
  }

  /** A press that comes while a page still leaves counts for the next one. */
  press(): Promise<void> {
    this.lastPress = this.lastPress.then(() => this.goBack()).catch((failure) => console.error(failure));
    return this.lastPress;
  }

  private async goBack(): Promise<void> {
    if (this.loading.text()) return this.loading.close();
    const overlay = shownOverlays().at(-1);
    const scope: HTMLElement = overlay ?? document.body;
    const guards = this.guards.filter(({ page }) => scope.contains(page) && isShown(page));
    if (guards.reverse().some(({ leave }) => leave() !== false)) return;
    if (await popStack(scope)) return;
    if (!overlay) await this.askToExit();
    else await overlay.dismiss();
  }

  private async askToExit(): Promise<void> {
    const now = Date.now();
    if (this.lastExitQuestion && now - this.lastExitQuestion < exitWindow) return this.application.exit();
    this.lastExitQuestion = now;
    void this.toasts.show('再按一次退出应用', exitWindow);
  }
}

/** The outermost stack first: its pages lie over the stacks within. */
async function popStack(scope: HTMLElement): Promise<boolean> {
  for (const stack of scope.querySelectorAll('ion-nav')) {
    if (isShown(stack) && (await stack.canGoBack())) return stack.pop();
  }
  return false;
}

function isShown(element: HTMLElement): boolean {
  return !element.closest('.ion-page-hidden, .tab-hidden');
}
