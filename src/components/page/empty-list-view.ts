import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { albumsOutline } from 'ionicons/icons';

/** Stands where a list's rows would be while there are none. */
@Component({
  selector: 'empty-list-view',
  imports: [IonIcon],
  template: `<ion-icon [icon]="albumsOutline" aria-hidden="true" /> {{ text() }}`,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 12px;
      padding: 72px 24px;
      color: var(--ion-color-medium);
      font-size: 14px;
      text-align: center;
    }

    ion-icon {
      font-size: 44px;
      opacity: 0.5;
    }
  `,
})
export class EmptyListView {
  readonly text = input('暂无符合条件的数据');
  protected readonly albumsOutline = albumsOutline;
}
