import { Component, input } from '@angular/core';
import { locationOutline } from 'ionicons/icons';
import { LightIcon } from './light-icon';

/** The name and place of the customer whose record a page shows. Stands in a toolbar below the page's title. */
@Component({
  selector: 'record-title',
  imports: [LightIcon],
  template: `
    <h1>{{ name() }}</h1>
    <p><light-icon [icon]="placeIcon" /> {{ place() }}</p>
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
