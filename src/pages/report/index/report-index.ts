/*
 * Draws a fixed table of report groups as a menu and opens the page that belongs to a tapped tile.
 * The table is plain data outside the class, so a new report needs only another entry there and a
 * registered page name.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { PageName } from '@app/core/navigation/page-registry';

/**
 * The title is also the key by which the template tracks a tile, so it must be unique within its
 * group; the same goes for the group titles.
 */
interface ReportTile {
  title: string;
  icon: string;
  /**
   * Typed as a registered page name, so a misspelt page in the table fails to compile.
   */
  page?: PageName;
}

const reportGroups: { title: string; children: ReportTile[] }[] = [
  {
    title: '销售报表',
    children: [
      { title: '销售战报', icon: 'assets/imgs/apps/report-5.png', page: 'ReportSellPage' },
      { title: '销售年报', icon: 'assets/imgs/apps/report-6.png', page: 'ReportSellYearPage' },
      { title: '实时战报', icon: 'assets/imgs/apps/report-7.png', page: 'ReportRealTimePage' },
    ],
  },
];

/** The list of sales reports. */
@Component({
  selector: 'page-report-index',
  imports: [IonContent, IonItem, IonLabel, IonList, IonListHeader, PageHeader],
  template: `
    <page-header title="报表" />
    <ion-content color="light">
      @for (group of groups; track group.title) {
        <ion-list-header>{{ group.title }}</ion-list-header>
        <ion-list inset>
          @for (tile of group.children; track tile.title) {
            <ion-item button detail (click)="goDetail(tile)">
              <img slot="start" [src]="tile.icon" alt="" width="28" height="28" />
              <ion-label>{{ tile.title }}</ion-label>
            </ion-item>
          }
        </ion-list>
      }
    </ion-content>
  `,
})
export class ReportIndexPage {
  private readonly pages = inject(PageOpener);
  protected readonly groups = reportGroups;

  /** For a report without a page, `push` tells the user that it isn't available yet. */
  protected goDetail({ page }: ReportTile): Promise<void> {
    // The cast is needed because a tile may lack a page, and it switches off the check of the name
    // for this call.
    return this.pages.push((page ?? '') as PageName);
  }
}
