/*
 * Collects the limits of a stock-taking (warehouse, positions, number of kinds, days) and has a
 * document generated from them. checkRange holds the current limits and generated those of the
 * last document, and the guard on leaving compares the two. After a success the document goes one
 * of two ways: back to the list that opened this page as a modal, or on to a detail page.
 */
import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FormPanel } from '@app/components/form/form-panel';
import { BackButton } from '@app/components/page/back-button';
import { PageHeader } from '@app/components/page/page-header';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { StockTakings } from '@app/core/stock-taking/stock-takings';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { typedText } from '@app/domain/form/changes';
import type { FormField } from '@app/domain/form/form-field';
import { derive } from '@app/domain/server/answer';
import { placeColumns, type CheckRange } from '@app/domain/stock-taking/check-range';
import type { PartCheckStock } from '@app/domain/stock-taking/part-check-stock';

/** Asks which parts are to be counted. The server makes the document. */
@Component({
  selector: 'page-part-check-stock-range',
  imports: [BackButton, FormPanel, IonButton, IonContent, PageHeader],
  templateUrl: './part-check-stock-range.html',
  // Narrow labels leave room for long placeholders.
  styles: ':host { --label-width: 5em; }',
  providers: [Work],
})
export class PartCheckStockRangePage {
  readonly leave = injectLeave<PartCheckStock>();
  private readonly pages = inject(PageOpener);
  private readonly stockTakings = inject(StockTakings);
  private readonly toasts = inject(Toasts);
  protected readonly work = inject(Work);

  /** Whether a list has opened this page. The list then shows the new document. */
  readonly isModalPage = input(false);

  /**
   * Created once for the page, so a repeated attempt goes through the same object as the first.
   * Both save and whenGivenUp are taken from it.
   */
  private readonly newDocument = this.stockTakings.newDocument();
  private readonly places = new Latest(() => this.stockTakings.rangeData());
  protected readonly checkRange = signal<CheckRange>({});
  /** The range of the last document that was made. Leaving the page doesn't lose it, so nobody is asked about it. */
  private readonly generated = signal<CheckRange>({});
  /**
   * Both ranges start as {}, so an untouched page closes without a question. They are compared
   * through typedText, because equal ranges needn't be the same object.
   */
  protected readonly close = guardChanges(() => typedText(this.checkRange()) !== typedText(this.generated()));
  /**
   * The first field covers two keys of the range, stationId and warehouseId. Its columns derive
   * from places, which therefore has to be initialized above.
   */
  protected readonly fields: FormField<CheckRange>[] = [
    {
      kind: 'columns',
      key: 'stationId',
      keys: ['stationId', 'warehouseId'],
      label: '仓库',
      isRequired: true,
      columns: derive(this.places, placeColumns),
    },
    {
      kind: 'text',
      key: 'depositPosition',
      label: '库位',
      placeholder: '请输入库位，多个库位用逗号隔开',
    },
    { kind: 'number', key: 'checkNum', label: '抽盘品种数', placeholder: '系统将按数量随机挑选配件品种' },
    {
      kind: 'range',
      of: 'day',
      key: 'beginDate',
      to: 'endDate',
      label: '出库日期',
      placeholders: ['开始日期', '结束日期'],
    },
  ];

  constructor() {
    void this.places.refresh();
  }

  protected async genPartCheckStocks(): Promise<void> {
    // Read once, before the wait. If the user changes the range while the document is being made,
    // generated gets the older range, and the guard still sees the change as unsaved.
    const range = this.checkRange();
    if (!range.stationId) return this.toasts.refuse('点击选择仓库', 6000, 'bottom');
    const answer = await this.work.run(
      (sending) => this.newDocument.save(range, sending),
      '正在生成盘点清单...',
      this.newDocument.whenGivenUp,
    );
    // The user may have left during the wait. Going on then would open a detail page over whatever
    // is shown by now.
    if (!answer || !this.work.isHere()) return;
    // Set before the navigation, so that the guard finds no difference when the page closes.
    this.generated.set(range);
    this.toasts.show('盘点清单生成成功', 1000);
    if (this.isModalPage()) await this.leave({ value: answer.result });
    else await this.pages.push('PartCheckStockDetailPage', { partCheckStock: answer.result });
  }
}
