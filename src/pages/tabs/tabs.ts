import { afterNextRender, Component, ElementRef, inject, Injector, signal } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';
import { PageOpener } from '@app/core/navigation/page-opener';
import { PageStack } from '@app/core/navigation/page-stack';
import type { PageName } from '@app/core/navigation/page-registry';
import { injectIsSeen } from '@app/core/ui/sight';

interface Tab {
  root: PageName;
  title: string;
  icon: string;
}

/** The logged-in application: four tabs, each with a stack of its own, and the button that creates something new. */
@Component({
  selector: 'page-tabs',
  imports: [IonNav, PageStack],
  templateUrl: './tabs.html',
  styleUrl: './tabs.scss',
  host: { '(document:visibilitychange)': 'wake()', '(window:online)': 'wake()' },
})
export class TabsPage {
  private readonly injector = inject(Injector);
  private readonly pages = inject(PageOpener);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly isSeen = injectIsSeen();

  protected readonly tabs: readonly Tab[] = [
    { root: 'TabWorkPage', title: '工作', icon: 'tab-homepage' },
    { root: 'TabContactsPage', title: '通讯录', icon: 'tab-contacts' },
    { root: 'TabCalendarPage', title: '日程', icon: 'tab-calendar' },
    { root: 'TabMePage', title: '我的', icon: 'tab-profile' },
  ];
  protected readonly selected = signal<PageName>('TabWorkPage');
  /** A tab's stack is made on the first visit. */
  protected readonly visited = signal<readonly PageName[]>([]);
  protected readonly globalAddPageShow = signal(false);
  private hasEntered = false;

  /** The first tab is only added here, so that the bar shows at once. */
  ionViewWillEnter(): void {
    if (!this.visited().length) this.visited.set([this.selected()]);
  }

  /** When the user comes back from a page above the tabs, their first pages are told, so that they can load again. */
  ionViewDidEnter(): void {
    if (!this.hasEntered) {
      this.hasEntered = true;
      return;
    }
    this.tellTabs('tabViewDidEnter');
  }

  /** Tells the tabs when the phone wakes or is online again, because what they show may be outdated. */
  protected wake(): void {
    if (!document.hidden && this.isSeen()) this.tellTabs('tabViewDidWake');
  }

  private tellTabs(event: string): void {
    for (const stack of this.element.querySelectorAll('ion-nav')) tell(stack.firstElementChild, event);
  }

  /**
   * Changes the tab. The pages are told of it here, because their own stack only tells them of changes within itself.
   */
  protected select(tab: PageName): void {
    if (tab === this.selected()) return;
    const left = this.shownPage();
    tell(left, 'ionViewWillLeave');
    this.selected.set(tab);
    tell(left, 'ionViewDidLeave');
    if (!this.visited().includes(tab)) {
      this.visited.update((visited) => [...visited, tab]);
      return;
    }
    afterNextRender(
      () => {
        const entered = this.shownPage();
        tell(entered, 'ionViewWillEnter');
        tell(entered, 'ionViewDidEnter');
      },
      { injector: this.injector },
    );
  }

  private shownPage(): Element | null {
    return this.element.querySelector('ion-nav:not(.tab-hidden) > .ion-page:not(.ion-page-hidden)');
  }

  protected async showAddPage(): Promise<void> {
    this.globalAddPageShow.set(true);
    try {
      const { GlobalAddComponent } = await import('./global-add/global-add');
      await this.pages.modal(GlobalAddComponent, {}, { cssClass: 'global-add-modal' }).closed;
    } finally {
      this.globalAddPageShow.set(false);
    }
  }
}

function tell(page: Element | null, event: string): void {
  page?.dispatchEvent(new CustomEvent(event));
}
