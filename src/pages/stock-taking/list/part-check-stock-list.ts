/*
 * Lists stock-taking documents under one question (filters, keyword, order), which an AskedList
 * holds and loads page by page. The menus, the search field and the day filter all end in ask,
 * which drops the rows and changes the question. Rows also change from outside: the document that
 * StockTakings holds as opened replaces its row, and a change to 'stockTakings' renews the list. A
 * tap on a row pushes its detail page, while the add button opens the range page as a modal and
 * then shows the document that it made.
 */
import { Component, computed, effect, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, funnelOutline } from 'ionicons/icons';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { openFilter } from '@app/components/page/open-filter';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { PartCheckStockConditionComponent } from '@app/components/stock-taking/part-check-stock-condition';
import { PartCheckStockItemComponent } from '@app/components/stock-taking/part-check-stock-item';
import { AskedList } from '@app/core/lists/asked-list';
import { whenChanged } from '@app/core/lists/changes';
import { PageOpener } from '@app/core/navigation/page-opener';
import { StockTakings } from '@app/core/stock-taking/stock-takings';
import { ApprovalStatusLabels } from '@app/domain/approval/approval-status';
import {
  everyStatus,
  openDocuments,
  type StockTakingQuestion,
} from '@app/domain/stock-taking/document-query';
import type { PartCheckStock } from '@app/domain/stock-taking/part-check-stock';

/** A menu's `name` is the part of the question that the menu changes. */
type FilterButton = ListFilterButton & { name?: 'orderBy' | 'status' };

/**
 * Each name has to be a key of StockTakingQuestion, since choose uses it as one. The status menu
 * starts from openDocuments.status, and the list begins with openDocuments too, so the bar and the
 * first rows agree.
 */
const menus: FilterButton[] = [
  {
    type: 'menu',
    name: 'orderBy',
    title: '盘点时间',
    options: [
      { label: '盘点时间 ↑  ', value: 'createTime DESC', default: true },
      { label: '盘点时间 ↓  ', value: 'createTime ASC' },
    ],
  },
  {
    type: 'menu',
    name: 'status',
    title: '单据状态',
    value: openDocuments.status,
    options: [
      { label: '全部', value: everyStatus },
      ...[10, 20, 30, 50, 5, 70].map((value) => ({ label: ApprovalStatusLabels[value], value })),
    ],
  },
];

/** The stock-taking documents of all stations. */
@Component({
  selector: 'page-part-check-stock-list',
  imports: [
    IonButton,
    IonIcon,
    ListContent,
    ListFilterBarComponent,
    LongList,
    PageHeader,
    PartCheckStockItemComponent,
    SearchField,
  ],
  template: `
    <page-header title="盘点列表">
      <ion-button slot="end" aria-label="新建盘点" (click)="add()">
        <ion-icon slot="icon-only" [icon]="addIcon" aria-hidden="true" />
      </ion-button>
      <list-filter-bar
        [buttons]="filterButtons()"
        (buttonClick)="presentPopover()"
        (menuChange)="choose($event)"
      />
      <search-field placeholder="盘存单号/盘存人/备注" (searched)="ask({ keyword: $event })" />
    </page-header>
    <list-content [loader]="documents">
      <part-check-stock-item
        *longList="let document of documents.list()"
        [item]="document"
        (click)="displayDetail(document)"
      />
    </list-content>
  `,
  styles: `
    search-field {
      padding: 8px 4px;
      background: var(--ion-color-light);
    }
  `,
})
export class PartCheckStockListPage implements OnInit {
  private readonly pages = inject(PageOpener);
  private readonly stockTakings = inject(StockTakings);
  protected readonly addIcon = add;

  /**
   * A row is identified by its documentNo. The effect and add find a document's row by the same
   * field.
   */
  protected readonly documents = new AskedList({
    question: openDocuments,
    load: (question, pageNo) => this.stockTakings.list(question, pageNo),
    idOf: ({ documentNo }: PartCheckStock) => documentNo,
  });

  /**
   * Follows the question, so the button's mark changes with it. One end of the period is enough: a
   * filter with only a start day counts as chosen.
   */
  protected readonly filterButtons = computed((): FilterButton[] => {
    const { startCreateTime, endCreateTime } = this.documents.question();
    const isChosen = !!(startCreateTime || endCreateTime);
    return [...menus, { type: 'button', title: '筛选', icon: funnelOutline, isChosen }];
  });

  constructor() {
    // A document that was opened from here and changed shows its new state without asking the server again.
    effect(() => {
      // While nothing is opened, each row is compared with undefined and stays as it is. Otherwise
      // only the row with the same documentNo is replaced.
      const opened = this.stockTakings.opened();
      this.documents.update((row) => (opened?.documentNo === row.documentNo ? opened : row));
    });
    // Also shows a new document whose user didn't wait until it was made.
    whenChanged('stockTakings', () => this.documents.renew());
  }

  ngOnInit(): void {
    void this.documents.renew();
  }

  /**
   * A choice of 20 in the status menu becomes ask({ status: 20 }). The assertion needs a name on
   * each entry of menus; the filter button has none and is handled by presentPopover.
   */
  protected choose({ target, value }: MenuChange<FilterButton>): void {
    this.ask({ [target.name!]: value });
  }

  /** The old rows are removed at once, because they would be wrong under the new filter. */
  protected ask(change: Partial<StockTakingQuestion>): void {
    this.documents.clear();
    void this.documents.change(change);
  }

  protected async presentPopover(): Promise<void> {
    const { startCreateTime, endCreateTime } = this.documents.question();
    // Only the two days go to the filter, so status, order and keyword can't be changed there. If
    // it closes without a result, nothing is asked and the rows stay.
    const days = { startCreateTime, endCreateTime };
    const chosen = await openFilter(this.pages, PartCheckStockConditionComponent, days);
    if (chosen) this.ask(chosen);
  }

  protected displayDetail(partCheckStock: PartCheckStock): Promise<void> {
    return this.pages.push('PartCheckStockDetailPage', { partCheckStock });
  }

  protected async add(): Promise<void> {
    // The range page leaves with the new document as its value. Without one there is nothing to
    // show, and the list stays as it is.
    const made = (await this.pages.modal('PartCheckStockRangePage', { isModalPage: true }).closed) as
      PartCheckStock | undefined;
    if (!made) return;
    // The list is asked again before the detail page opens, so that the row found below is a fresh
    // one. The current filter may exclude the new document, and then the one that the modal
    // returned is opened instead.
    await this.documents.change();
    const row = this.documents.list().find(({ documentNo }) => documentNo === made.documentNo);
    await this.displayDetail(row ?? made);
  }
}
