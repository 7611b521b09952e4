import { Component, input, viewChild } from '@angular/core';
import { SummaryList } from './summary-list';

/** Customers whose follow-up is overdue. The page isn't registered by name, so it is opened by its class. */
@Component({
  selector: 'maintain-customers',
  imports: [SummaryList],
  template: `<summary-list group="预警" [customerType]="customerType()" [skipLevel]="skipLevel()" />`,
})
export class MaintainCustomersComponent {
  readonly customerType = input(1);
  readonly skipLevel = input(false);
  private readonly list = viewChild.required(SummaryList);

  ionViewWillEnter(): void {
    void this.list().refresh();
  }
}
