/*
 * Shows one stock row that its opener passes in: the part itself, and below it the facts that
 * partFacts makes of the row. It loads nothing on its own. A button leads on to the movements of
 * the same part, and without a part the page goes back to the part list.
 */
import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { PartItemComponent } from '@app/components/stock/part-item';
import { ValueRow } from '@app/components/text/value-row';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { partFacts, type PartStockRow } from '@app/domain/stock/part-stock';

/** All that the list knows of one part. */
@Component({
  selector: 'page-part-detail',
  imports: [IonButton, IonContent, PageHeader, PartItemComponent, ValueRow],
  template: `
    <page-header title="配件详情">
      <ion-button slot="end" (click)="goHistory()">出入库</ion-button>
    </page-header>
    <ion-content>
      @if (part(); as part) {
        <part-item [part]="part" />
        @for (fact of facts(); track fact.label) {
          <value-row [label]="fact.label">{{ fact.value }}</value-row>
        }
      }
    </ion-content>
  `,
  styles: `
    /* A tap does nothing on this page, so the part doesn't react to it. */
    part-item {
      pointer-events: none;
    }

    value-row {
      --label-width: 9em;
      font-variant-numeric: tabular-nums;
      text-align: end;
    }
  `,
})
export class PartDetailPage implements OnInit {
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);

  readonly part = input<PartStockRow>();
  protected readonly facts = computed(() => partFacts(this.part()!));

  ngOnInit(): void {
    if (!this.part()) void this.leave({ fallback: 'PartListPage' });
  }

  protected goHistory(): Promise<void> {
    // Only the id is handed on, because PartStockPage loads the movements by it. That page leaves
    // at once when the id is missing.
    return this.pages.push('PartStockPage', { stockId: this.part()?.stock_id });
  }
}
