/*
 * Turns a stock-taking document into four titled figures for a small grid. The titles stay in
 * place when there is no document yet, and only the texts beside them are empty.
 */
import { Component, computed, input } from '@angular/core';
import type { PartCheckStock } from '@app/domain/stock-taking/part-check-stock';

/** The progress of a stock-taking, and the value of surplus and missing parts. */
@Component({
  selector: 'part-check-stock-detail-header',
  template: `
    <dl>
      @for (figure of figures(); track figure.title) {
        <div>
          <dt>{{ figure.title }}</dt>
          <dd>{{ figure.text }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    :host {
      display: block;
      background: #fff;
      color: var(--ion-text-color);
    }

    dl {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 2px 12px;
      margin: 0;
      padding: 8px 16px;
      border-bottom: 1px solid var(--ion-border-color);
      font-size: 0.875rem;
      font-variant-numeric: tabular-nums;
      line-height: 1.5;
    }

    div {
      display: flex;
      flex-wrap: wrap;
    }

    dt {
      color: var(--ion-color-medium);
    }

    dd {
      min-width: 0;
      margin: 0;
      font-weight: 600;
      overflow-wrap: anywhere;
    }
  `,
})
export class PartCheckStockDetailHeaderComponent {
  /** Missing while the document is loading. */
  readonly partCheckStock = input<PartCheckStock>();

  protected readonly figures = computed(() => {
    // The empty object lets the fields be read as undefined before the document is there.
    const { planCheckQuantity, checkQuantity, profitAmount, lossesAmount } = this.partCheckStock() ?? {};
    // Tells a missing document from a missing amount: without a document the text is empty, but a
    // loaded one with a null amount shows "0元".
    const amount = (value: number | null | undefined) => (this.partCheckStock() ? `${value ?? 0}元` : '');
    // A quantity of 0 is shown, as `??` replaces only null and undefined. The titles must differ
    // from each other, because the template tracks the rows by them.
    return [
      { title: '计划盘点：', text: planCheckQuantity ?? '' },
      { title: '已盘品种：', text: checkQuantity ?? '' },
      { title: '盘盈金额：', text: amount(profitAmount) },
      { title: '盘亏金额：', text: amount(lossesAmount) },
    ];
  });
}
