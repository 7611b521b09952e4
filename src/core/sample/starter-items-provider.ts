import { inject, Injectable, linkedSignal, type Signal } from '@angular/core';
import { Session } from '../session/session';

export interface StarterItem {
  name: string;
  about: string;
  /** An image's address or data URL; empty without one. */
  profilePic: string;
  note?: string;
}

const firstItems: readonly StarterItem[] = [
  {
    name: '远航牵引车',
    about: '适合长途干线运输。',
    profilePic: 'assets/img/ica-slidebox-img-4.png',
    note: '热销',
  },
  { name: '购车合同', about: '在手机上制作并提交审批。', profilePic: 'assets/img/ica-slidebox-img-2.png' },
  { name: '销售报表', about: '销量和目标一目了然。', profilePic: 'assets/img/ica-slidebox-img-3.png' },
];

/** The items of the sample list, as long as the application runs. Another user begins anew. */
@Injectable({ providedIn: 'root' })
export class StarterItemsProvider {
  readonly defaultItem: StarterItem = {
    name: '示例客户',
    about: '没有选择项目时显示。',
    profilePic: 'assets/img/ica-slidebox-img-1.png',
  };
  private readonly items = linkedSignal({ source: inject(Session).owner, computation: () => firstItems });

  query(): Signal<readonly StarterItem[]> {
    return this.items.asReadonly();
  }

  add(item: StarterItem): void {
    this.items.update((items) => [...items, item]);
  }

  delete(item: StarterItem): void {
    this.items.update((items) => items.filter((other) => other !== item));
  }
}
