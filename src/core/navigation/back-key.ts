import { DestroyRef, ElementRef, inject, Injectable } from '@angular/core';
import { Application } from '@app/phone/application';
import { Toasts } from '../ui/toasts';
import { LoadingIndicator } from '../ui/loading-indicator';
import { shownOverlays } from './overlays';

const exitWindow = 2000;

interface Guard {
  page: HTMLElement;
  leave: () => void;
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
  private lastExitQuestion?: number;

  listen(): void {
    void this.application.claimBackKey();
    document.addEventListener('ionBackButton', (event) => {
      // Above the framework's own rules, which know neither our stacks nor our guards.
      (event as CustomEvent).detail.register(999, () => this.press());
    });
  }

  /**
   * For a page that decides itself how it is left. Called while the page is made, it holds for as long as the page
   * lives and counts while it shows.
   */
  guard(leave: () => void): void {
    const guard = { page: inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, leave };
    this.guards.push(guard);
    inject(DestroyRef).onDestroy(() => this.guards.splice(this.guards.indexOf(guard), 1));
  }

  async press(): Promise<void> {
    const overlay = shownOverlays().at(-1);
    const scope: HTMLElement = overlay ?? document.body;
    const guard = this.guards.filter(({ page }) => scope.contains(page) && isShown(page)).at(-1);
    if (guard) guard.leave();
    else if (await goBack(scope)) return;
    else if (!overlay) await this.askToExit();
    else if (overlay.matches('ion-loading')) this.loading.close();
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
async function goBack(scope: HTMLElement): Promise<boolean> {
  for (const stack of scope.querySelectorAll('ion-nav')) {
    if (isShown(stack) && (await stack.canGoBack())) return stack.pop();
  }
  return false;
}

function isShown(element: HTMLElement): boolean {
  return !element.closest('.ion-page-hidden, .tab-hidden');
}
