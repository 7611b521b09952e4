/*
 * Lists the stock movements of the one part whose id is passed in, filtered by type. The AskedList
 * holds the type as its question and fetches page by page through PartStocks. Without an id the
 * page leaves for the part list and loads nothing.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { ListContent } from '@app/components/page/list-content';
import { ListFilterBarComponent, type ListFilterButton } from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { AskedList } from '@app/core/lists/asked-list';
import { injectLeave } from '@app/core/navigation/page-opener';
import { PartStocks } from '@app/core/stock/part-stocks';
import { groupDigits } from '@app/domain/number/amounts';

/**
 * The default entry has the same value as the type that movements starts with, so the menu and the
 * first rows agree.
 */
const typeMenu: ListFilterButton = {
  type: 'menu',
  title: '类型',
  options: [
    { label: '全部', value: '', default: true },
    { label: '入库', value: '1' },
    { label: '出库', value: '0' },
  ],
};

/** What came in of one part and what went out, the latest first. */
@Component({
  selector: 'page-part-stock',
  imports: [ListContent, ListFilterBarComponent, LongList, PageHeader],
  templateUrl: './part-stock.html',
  styleUrl: './part-stock.scss',
})
export class PartStockPage implements OnInit {
  private readonly leave = injectLeave();
  private readonly service = inject(PartStocks);
  protected readonly filterButtons = [typeMenu];
  protected readonly groupDigits = groupDigits;

  readonly stockId = input<string>();

  protected readonly movements = new AskedList({
    question: { type: '' },
    // The id isn't part of the question, as it stays the same whatever the filter. It is read at
    // each load, and the assertion relies on ngOnInit, which starts the first load only when there
    // is an id.
    load: ({ type }, pageNo) => this.service.movements(this.stockId()!, type, pageNo),
  });

  ngOnInit(): void {
    if (this.stockId()) void this.movements.renew();
    else void this.leave({ fallback: 'PartListPage' });
  }
}
