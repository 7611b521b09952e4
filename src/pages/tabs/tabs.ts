import { Component, ElementRef, inject, signal } from '@angular/core';
import { IonIcon, IonLabel, IonNav, IonTab, IonTabBar, IonTabButton, IonTabs } from '@ionic/angular';
import { GlobalAddComponent } from '@app/components/global-add/global-add';
import { PageOpener } from '@app/core/navigation/page-opener';
import { PageStack } from '@app/core/navigation/page-stack';
import type { PageName } from '@app/core/navigation/page-registry';

interface Tab {
  root: PageName;
  title: string;
  icon: string;
}

/** The logged-in application: four tabs, each with a stack of its own, and the button that creates something new. */
@Component({
  selector: 'page-tabs',
  imports: [IonIcon, IonLabel, IonNav, IonTab, IonTabBar, IonTabButton, IonTabs, PageStack],
  templateUrl: './tabs.html',
  styleUrl: './tabs.scss',
})
export class TabsPage {
  private readonly pages = inject(PageOpener);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly tabs: readonly Tab[] = [
    { root: 'TabWorkPage', title: '工作', icon: 'tab-homepage' },
    { root: 'TabContactsPage', title: '通讯录', icon: 'tab-contacts' },
    { root: 'TabCalendarPage', title: '日程', icon: 'tab-calendar' },
    { root: 'TabMePage', title: '我的', icon: 'tab-profile' },
  ];
  protected readonly selected = signal('');
  /** A tab's stack is made on the first visit. */
  protected readonly visited = signal<readonly string[]>([]);
  protected readonly globalAddPageShow = signal(false);

  /** Whatever was opened above the shell has gone: the tabs' first pages may bring themselves up to date. */
  ionViewDidEnter(): void {
    for (const stack of this.element.querySelectorAll('ion-nav'))
      tell(stack.firstElementChild, 'tabViewDidEnter');
  }

  /** Pages learn of a change of tabs as of any other: the framework tells them only about their own stack. */
  protected onTabChange(tab: string): void {
    const previous = this.selected();
    if (tab === previous) return;
    this.selected.set(tab);
    const left = this.shownPage(previous);
    tell(left, 'ionViewWillLeave');
    tell(left, 'ionViewDidLeave');
    if (!this.visited().includes(tab)) {
      this.visited.update((visited) => [...visited, tab]);
      return;
    }
    const entered = this.shownPage(tab);
    tell(entered, 'ionViewWillEnter');
    tell(entered, 'ionViewDidEnter');
  }

  private shownPage(tab: string): Element | null {
    return this.element.querySelector(`ion-tab[tab="${tab}"] > ion-nav > .ion-page:last-of-type`);
  }

  protected async showAddPage(): Promise<void> {
    this.globalAddPageShow.set(true);
    await this.pages.modal(GlobalAddComponent, {}, { cssClass: 'global-add-modal' }).closed;
    this.globalAddPageShow.set(false);
  }
}

function tell(page: Element | null, event: string): void {
  page?.dispatchEvent(new CustomEvent(event));
}
