/*
 * Shows the figures of one row of the periphery ranking from inputs alone. Unlike the customer
 * detail it takes its heading from a separate title input, so three values must be there before
 * the template draws anything.
 */
import { Component, input } from '@angular/core';
import { PageHeader } from '@app/components/page/page-header';
import { RowFigures } from '@app/components/report/row-figures';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { RankRow } from '@app/domain/report/ranks';
import type { Figure } from '@app/domain/report/rankings';

@Component({
  selector: 'page-report-periphery-detail',
  imports: [PageHeader, RowFigures],
  template: `
    <page-header title="水平事业渗透详情" />
    @let row = data();
    @let figures = keyMap();
    @if (row && figures && title()) {
      <row-figures [title]="title()" [row]="row" [figures]="figures" />
    }
  `,
})
export class ReportPeripheryDetailPage {
  private readonly leave = injectLeave();

  readonly data = input<RankRow>();
  readonly keyMap = input<readonly Figure[]>();
  readonly title = input('');

  ionViewDidEnter(): void {
    // The title defaults to an empty text, which counts as missing here just as in the template.
    if (!this.data() || !this.keyMap() || !this.title()) void this.leave({ fallback: 'ReportPeripheryPage' });
  }
}
