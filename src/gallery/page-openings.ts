/*
 * Lists pages as buttons and pushes the chosen one through PageOpener. Most entries need no input
 * and come from the openings table; the earnings and approval pages have methods of their own,
 * because their data must be loaded before the push. The wait for that data therefore comes before
 * the page starts to open.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { Approvals } from '@app/core/approval/approvals';
import { Contracts } from '@app/core/contract/contracts';
import type { PageReference } from '@app/core/navigation/page-inputs';
import { PageOpener } from '@app/core/navigation/page-opener';
import { buildContract } from '@app/domain/contract/contract-by-group';
import { ContractParts } from './contract-parts';
import { EmptyPage } from './empty-page';
import { MapPage } from './map-page';
import { Tables } from './tables';

/** Opens each page from this small one, so that the times they take can be compared. */
@Component({
  selector: 'app-page-openings',
  imports: [IonButton, IonContent, PageHeader],
  template: `
    <page-header title="页面" />
    <ion-content>
      @for (opening of openings; track opening.name) {
        <ion-button expand="block" fill="clear" (click)="pages.push(opening.page)">{{
          opening.name
        }}</ion-button>
      }
      <ion-button expand="block" fill="clear" (click)="openEarnings()">车辆收益概览</ion-button>
      <ion-button expand="block" fill="clear" (click)="openApproval()">合同审批</ion-button>
    </ion-content>
  `,
})
export class PageOpenings {
  protected readonly pages = inject(PageOpener);
  private readonly approvals = inject(Approvals);
  private readonly contracts = inject(Contracts);
  /**
   * A page is given either as a component class or by its name as text. The template tracks the
   * entries by name, so the names must stay distinct.
   */
  protected readonly openings: { name: string; page: PageReference }[] = [
    { name: '空白页', page: EmptyPage },
    { name: '客户管理', page: 'CustomerIndexPage' },
    { name: '系统设置', page: 'SettingSystemPage' },
    { name: '关于', page: 'SettingAboutPage' },
    { name: '我的客户', page: 'CustomerListPage' },
    { name: '公海客户', page: 'CustomerPublicPage' },
    { name: '我的日程', page: 'CustomerClueBackListPage' },
    { name: '配件库存', page: 'PartListPage' },
    { name: '业务请款', page: 'PaymentRequestPage' },
    { name: '地图', page: MapPage },
    { name: '客户地图', page: 'CustomerMapPage' },
    { name: '合同部件', page: ContractParts },
    { name: '表格', page: Tables },
  ];

  /** A contract that waits for the user. */
  protected async openApproval(): Promise<void> {
    const waiting = await this.approvals.waiting();
    // Number lets the comparison hold whether moduleId arrives as text or as a number. The first
    // match is taken; with none, approval is undefined and the page is pushed all the same.
    const approval = waiting.find(({ moduleId }) => Number(moduleId) === 102020);
    await this.pages.push('ApprovalContractPage', { approval, showButtons: true });
  }

  protected async openEarnings(): Promise<void> {
    const contract = await this.contracts.get('HT19009');
    // buildContract runs only when a contract was found. Otherwise the falsy result itself is
    // passed on as data, and the page still opens.
    await this.pages.push('EarningsPage', { data: contract && buildContract(contract) });
  }
}
