/*
 * Shows the summary list for one fixed group, passes its two inputs through, and reloads the list
 * whenever Ionic is about to show the page, also on coming back.
 */
import { Component, input, viewChild } from '@angular/core';
import { SummaryList } from '@app/components/customer/summary-list';

/** Customers that want a follow-up. */
@Component({
  selector: 'page-remind-list',
  imports: [SummaryList],
  template: `<summary-list group="提醒" [customerType]="customerType()" [skipLevel]="skipLevel()" />`,
})
export class RemindListPage {
  readonly customerType = input(3);
  readonly skipLevel = input(false);
  private readonly list = viewChild.required(SummaryList);

  ionViewWillEnter(): void {
    void this.list().refresh();
  }
}
