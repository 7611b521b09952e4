import { Component, input } from '@angular/core';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { locationOutline } from 'ionicons/icons';
import { LightIcon } from './light-icon';

/** In a page's header: whom the record is about, and where that is. */
@Component({
  selector: 'record-title',
  imports: [IonToolbar, LightIcon],
  template: `
    <ion-toolbar>
      <h1>{{ name() }}</h1>
      <p><light-icon [icon]="placeIcon" /> {{ place() }}</p>
    </ion-toolbar>
  `,
  styles: `
    h1,
    p {
      margin: 0;
      padding: 0 12px;
      overflow-wrap: anywhere;
    }

    h1 {
      font-size: 1.125rem;
      font-weight: 600;
    }

    p {
      padding-block: 4px 8px;
      font-size: 0.8125rem;
      line-height: 1.4;
    }
  `,
})
export class RecordTitle {
  readonly name = input<string | null>();
  readonly place = input('');
  protected readonly placeIcon = locationOutline;
}
