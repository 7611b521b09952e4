import { Component, inject, signal, type OnInit, type WritableSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { IonReorder } from '@ionic/angular/ion-reorder';
import { IonReorderGroup } from '@ionic/angular/ion-reorder-group';
import { IonToggle } from '@ionic/angular/ion-toggle';
import type { ItemReorderEventDetail, ToggleCustomEvent } from '@ionic/angular';
import { PageHeader } from '@app/components/page/page-header';
import type { DashboardApp, DashboardNotice } from '@app/core/config/dashboard-defaults';
import { SettingKeys } from '@app/core/config/setting-keys';
import { Settings } from '@app/core/config/settings';
import { Api } from '@app/core/server/api';
import { Popedoms } from '@app/core/session/popedoms';

type Entry = Pick<DashboardApp, 'title' | 'enable'>;

interface Card {
  title: string;
  key: string;
  list: WritableSignal<readonly Entry[]>;
}

/** Which apps and summaries the work tab shows, and in which order. Every change is stored at once. */
@Component({
  selector: 'page-setting-customer',
  imports: [PageHeader, IonContent, IonItem, IonList, IonListHeader, IonReorder, IonReorderGroup, IonToggle],
  templateUrl: './setting-customer.html',
})
export class SettingCustomerPage implements OnInit {
  private readonly api = inject(Api);
  private readonly popedoms = inject(Popedoms);
  private readonly settings = inject(Settings);

  protected readonly cards: [Card, Card] = [
    { title: '功能', key: SettingKeys.DASHBOARD.APPS, list: signal([]) },
    { title: '工作摘要', key: SettingKeys.DASHBOARD.NOTICE, list: signal([]) },
  ];

  async ngOnInit(): Promise<void> {
    const [apps, notices] = this.cards;
    // Apps that this user may not open are lost when the list is stored. For a user who may, they come back at its end.
    const stored = await this.settings.getWithMerge<DashboardApp[]>(apps.key, 'title');
    apps.list.set(this.popedoms.popedomFilter<'popedom', DashboardApp>(stored));
    notices.list.set(await this.settings.get<DashboardNotice[]>(notices.key));
  }

  protected async toggle(card: Card, entry: Entry, { target }: ToggleCustomEvent): Promise<void> {
    const changed = { ...entry, enable: target.checked };
    const isStored = await this.store(
      card,
      card.list().map((other) => (other === entry ? changed : other)),
    );
    // The switch has already moved, so it is moved back.
    if (!isStored) target.checked = entry.enable;
  }

  protected reorder(card: Card, event: CustomEvent<ItemReorderEventDetail>): void {
    ignoreClickOfDrop();
    const entries = [...card.list()];
    const { from, to, complete } = event.detail;
    entries.splice(to, 0, ...entries.splice(from, 1));
    // `false` keeps Ionic from moving the row, because the list is drawn in its new order anyway.
    complete(false);
    void this.store(card, entries);
  }

  /** Shows the changed entries. If they can't be stored, the former ones come back and the user is told. */
  private async store({ key, list }: Card, entries: readonly Entry[]): Promise<boolean> {
    const before = list();
    list.set(entries);
    try {
      await this.settings.set(key, entries);
      return true;
    } catch (failure) {
      list.set(before);
      this.api.showFailure(failure);
      return false;
    }
  }
}

/** After a row was dragged with a mouse, the browser reports a click, which would toggle the row's switch. */
function ignoreClickOfDrop(): void {
  const stop = (click: Event) => click.stopPropagation();
  document.addEventListener('click', stop, { capture: true });
  setTimeout(() => document.removeEventListener('click', stop, { capture: true }));
}
