/*
 * Shows two buttons and does nothing but navigate: each one pushes a page by its name through
 * PageOpener, and no state is kept here.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';

/** The entry to stock-taking. */
@Component({
  selector: 'page-part-check-stock-index',
  imports: [IonButton, IonContent, PageHeader],
  template: `
    <page-header title="配件盘存" />
    <ion-content>
      <div>
        <ion-button expand="block" (click)="toRange()">新建盘点</ion-button>
        <ion-button expand="block" (click)="toList()">盘点列表</ion-button>
      </div>
    </ion-content>
  `,
  styles: `
    div {
      display: grid;
      gap: 24px;
      align-content: center;
      width: 60%;
      min-height: 100%;
      margin: auto;
    }

    ion-button {
      min-height: 56px;
      margin: 0;
    }
  `,
})
export class PartCheckStockIndexPage {
  private readonly pages = inject(PageOpener);

  /**
   * Passes no isModalPage, so the range page keeps its default of false and goes on to the new
   * document's detail page instead of handing the document back to a list.
   */
  protected toRange(): Promise<void> {
    return this.pages.push('PartCheckStockRangePage');
  }

  protected toList(): Promise<void> {
    return this.pages.push('PartCheckStockListPage');
  }
}
