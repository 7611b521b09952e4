/*
 * Shows the figures of one ranking row that the opening page hands over, so it loads nothing
 * itself. The template draws the row only when both inputs are there; otherwise the page stays
 * blank under its header and leaves once it has been entered.
 */
import { Component, input } from '@angular/core';
import { PageHeader } from '@app/components/page/page-header';
import { RowFigures } from '@app/components/report/row-figures';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { RankRow } from '@app/domain/report/ranks';
import type { Figure } from '@app/domain/report/rankings';

@Component({
  selector: 'page-report-customer-detail',
  imports: [PageHeader, RowFigures],
  template: `
    <page-header title="客户价值详情" />
    @let row = data();
    @let figures = keyMap();
    @if (row && figures) {
      <row-figures [title]="row['customer_name']" [row]="row" [figures]="figures" />
    }
  `,
})
export class ReportCustomerDetailPage {
  private readonly leave = injectLeave();

  readonly data = input<RankRow>();
  readonly keyMap = input<readonly Figure[]>();

  ionViewDidEnter(): void {
    if (!this.data() || !this.keyMap()) void this.leave({ fallback: 'ReportCustomerPage' });
  }
}
