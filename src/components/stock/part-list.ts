/*
 * Loads parts page by page for a question made up of filter, sorting and keyword, which
 * `AskedList` holds. The sort menus and the filter both end in `parts.change`, and the totals and
 * the filter button are computed from the signals of the same object. A page that embeds the list
 * turns the totals on with `hasTotals` and listens to `chosen`.
 */
import { Component, computed, inject, input, output, type OnInit } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { funnelOutline } from 'ionicons/icons';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { PartStocks } from '@app/core/stock/part-stocks';
import { groupDigits } from '@app/domain/number/amounts';
import { isGone, type PartStockQuestion, type PartStockRow } from '@app/domain/stock/part-stock';
import { FigureLines } from '../text/figure-lines';
import { ListContent } from '../page/list-content';
import { ListFilterBarComponent, type ListFilterButton, type MenuChange } from '../page/list-filter-bar';
import { LongList } from '../page/long-list';
import { openFilter } from '../page/open-filter';
import { SearchField } from '../page/search-field';
import { PartItemComponent } from './part-item';
import { PartListFilterComponent } from './part-list-filter';

/**
 * `name` is the key of the question that a menu sets. Buttons that aren't menus have none.
 */
type Button = ListFilterButton & { name?: 'by' | 'order' };

/**
 * The options marked as default have to agree with `by` and `order` in the opening question below,
 * or the menus would show another order than the one asked for.
 */
const menus: Button[] = [
  {
    type: 'menu',
    name: 'by',
    title: '排序方式',
    options: [
      { label: '最近入库', value: 'last_pis_time', default: true },
      { label: '最近出库', value: 'last_pos_time' },
    ],
  },
  {
    type: 'menu',
    name: 'order',
    title: '顺序',
    options: [
      { label: '降序', value: 'desc', default: true },
      { label: '升序', value: 'asc' },
    ],
  },
  { type: 'button', title: '最近查看' },
];

/** The list of parts in stock that fills a page below its header. Used for viewing parts and for choosing one. */
@Component({
  selector: 'part-list',
  imports: [
    FigureLines,
    IonFooter,
    IonToolbar,
    ListContent,
    ListFilterBarComponent,
    LongList,
    PartItemComponent,
    SearchField,
  ],
  templateUrl: './part-list.html',
  styles: ':host { display: contents; }',
})
export class PartList implements OnInit {
  private readonly pages = inject(PageOpener);
  private readonly service = inject(PartStocks);

  readonly hasTotals = input(false);
  readonly chosen = output<PartStockRow>();

  protected readonly parts = new AskedList({
    question: {
      filter: { skipZero: true },
      by: 'last_pis_time',
      order: 'desc',
      keyword: '',
    } as PartStockQuestion,
    load: (question, pageNo) => this.service.list(question, pageNo),
    // The input is read when totals are asked for, not when this object is created, because inputs
    // have no values from the parent yet at that time. Without totals, nothing is requested.
    totals: (question) => (this.hasTotals() ? this.service.totals(question) : Promise.resolve(undefined)),
    idOf: ({ stock_id }) => stock_id,
    // While `skipZero` is on, a part that `isGone` accepts isn't wanted. With it off, every part
    // is.
    isWanted: (part, { filter }) => !filter.skipZero || !isGone(part),
  });
  protected readonly totals = computed(() => {
    const totals = this.parts.totals();
    // Until the totals have loaded, 0 would look like a real figure.
    const [cost, count] = totals ? [groupDigits(totals.totalCost, 2, 0), totals.totalCount ?? 0] : ['–', '–'];
    // One line with two figures, in the nested form that `FigureLines` takes.
    return [[`金额：${cost}`, `库存数：${count}`]];
  });

  protected readonly filterButtons = computed((): Button[] => {
    // The button is marked as chosen once the filter differs from its cleared state: no stations
    // with `skipZero` on leaves it unmarked, while switching `skipZero` off marks it.
    const { stationIds, skipZero } = this.parts.question().filter;
    return [
      ...menus,
      { type: 'button', title: '筛选', icon: funnelOutline, isChosen: !!stationIds || !skipZero },
    ];
  });

  ngOnInit(): void {
    // The first request waits until here, since `hasTotals` is set by now.
    void this.parts.renew();
  }

  protected sort({ target, value }: MenuChange<Button>): void {
    // Choosing 升序 in the menu named `order` becomes `change({ order: 'asc' })`. Both menus have a
    // name, which the `!` relies on.
    void this.parts.change({ [target.name!]: value });
  }

  protected async onButton({ title }: Button): Promise<void> {
    // Buttons are told apart by their titles, so this text must equal the one in `menus`. Any
    // other title opens the filter.
    if (title === '最近查看') return this.pages.push('PartHistoryPage');
    const filter = await openFilter(this.pages, PartListFilterComponent, this.parts.question().filter);
    // Without a result from the popover, the question stays as it is and nothing is loaded again.
    if (filter) await this.parts.change({ filter });
  }
}
