import { Component, inject, signal, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { IonReorder } from '@ionic/angular/ion-reorder';
import { IonReorderGroup } from '@ionic/angular/ion-reorder-group';
import { IonToggle } from '@ionic/angular/ion-toggle';
import type { ItemReorderEventDetail } from '@ionic/angular';
import { PageHeader } from '@app/components/page/page-header';
import { Settings } from '@app/core/config/settings';
import { Popedoms } from '@app/core/session/popedoms';
import type { DashboardApp, DashboardNotice } from '@app/domain/settings/dashboard-defaults';
import { SettingKeys } from '@app/domain/settings/setting-keys';

type Entry = Pick<DashboardApp, 'title' | 'enable'>;

/** Which apps and summaries the work tab shows, and in which order. Every change is stored at once. */
@Component({
  selector: 'page-setting-customer',
  imports: [PageHeader, IonContent, IonItem, IonList, IonListHeader, IonReorder, IonReorderGroup, IonToggle],
  templateUrl: './setting-customer.html',
})
export class SettingCustomerPage implements OnInit {
  private readonly popedoms = inject(Popedoms);
  private readonly settings = inject(Settings);

  protected readonly cards = [
    { title: '功能', key: SettingKeys.DASHBOARD.APPS, list: signal<readonly Entry[]>([]) },
    { title: '工作摘要', key: SettingKeys.DASHBOARD.NOTICE, list: signal<readonly Entry[]>([]) },
  ];

  async ngOnInit(): Promise<void> {
    const [apps, notices] = this.cards;
    // Apps that this user may not open drop out of what is stored; the next one who may finds them at the end.
    const stored = await this.settings.getWithMerge<DashboardApp[]>(apps.key, 'title');
    apps.list.set(this.popedoms.popedomFilter<'popedom', DashboardApp>(stored));
    notices.list.set(await this.settings.get<DashboardNotice[]>(notices.key));
  }

  protected toggle({ key, list }: (typeof this.cards)[number], entry: Entry, enable: boolean): void {
    list.update((entries) => entries.map((other) => (other === entry ? { ...entry, enable } : other)));
    this.settings.set(key, list()).catch(() => undefined);
  }

  protected reorder(
    { key, list }: (typeof this.cards)[number],
    event: CustomEvent<ItemReorderEventDetail>,
  ): void {
    ignoreClickOfDrop();
    const entries = [...list()];
    const { from, to, complete } = event.detail;
    entries.splice(to, 0, ...entries.splice(from, 1));
    // The list is drawn anew; the control must not move the row too.
    complete(false);
    list.set(entries);
    this.settings.set(key, entries).catch(() => undefined);
  }
}

/** Where a mouse lets go of a row, the browser sees a click, and the row would take it for its switch. */
function ignoreClickOfDrop(): void {
  const stop = (click: Event) => click.stopPropagation();
  document.addEventListener('click', stop, { capture: true });
  setTimeout(() => document.removeEventListener('click', stop, { capture: true }));
}
