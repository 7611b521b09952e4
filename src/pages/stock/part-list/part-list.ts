/*
 * Wraps the shared part list with its totals switched on, and turns a chosen row into a visit to
 * the detail page that is also remembered for the history.
 */
import { Component, inject } from '@angular/core';
import { PageHeader } from '@app/components/page/page-header';
import { PartList } from '@app/components/stock/part-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { PartStocks } from '@app/core/stock/part-stocks';
import type { PartStockRow } from '@app/domain/stock/part-stock';

/** What parts lie in the company's warehouses, and what they are worth. */
@Component({
  selector: 'page-part-list',
  imports: [PageHeader, PartList],
  template: `
    <page-header title="配件库存" />
    <part-list [hasTotals]="true" (chosen)="goDetail($event)" />
  `,
})
export class PartListPage {
  private readonly pages = inject(PageOpener);
  private readonly parts = inject(PartStocks);

  protected goDetail(part: PartStockRow): Promise<void> {
    // PartHistoryPage shows what is added here. A new way to open parts has to add them too, or
    // they are missing there.
    this.parts.viewed.add(part);
    return this.pages.push('PartDetailPage', { part });
  }
}
