import { Component, input } from '@angular/core';

/** A card with the details of one row of a report, and the row's name as its title. */
@Component({
  selector: 'report-card',
  template: `
    <h2>{{ title() }}</h2>
    <ng-content />
  `,
  styles: `
    h2 {
      margin: 0;
      padding: 12px 16px;
      border-bottom: 1px solid var(--ion-border-color);
      font-size: 1.0625rem;
      font-weight: 600;
      overflow-wrap: anywhere;
    }

    h2:empty {
      display: none;
    }
  `,
  host: { class: 'card' },
})
export class ReportCard {
  readonly title = input<string | number | null>();
}
