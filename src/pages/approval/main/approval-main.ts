import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';

/** Where an approver begins: one tile for each list. */
@Component({
  selector: 'page-approval-main',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="审批" />
    <ion-content color="light">
      <nav class="card">
        @for (type of approvalTypes; track type.title) {
          <button type="button" (click)="open(type)">
            <img [src]="type.icon" alt="" width="48" height="48" />{{ type.title }}
          </button>
        }
      </nav>
    </ion-content>
  `,
  styleUrl: './approval-main.scss',
})
export class ApprovalMainPage {
  private readonly pages = inject(PageOpener);

  protected readonly approvalTypes = [
    {
      title: '待我审批的',
      icon: 'assets/imgs/apps/approval-pending.png',
      params: { type: 'Approv', status: 'ing' },
    },
    {
      title: '我已审批的',
      icon: 'assets/imgs/apps/approval-approved.png',
      params: { type: 'Approv', status: 'ed' },
    },
    {
      title: '我发起的',
      icon: 'assets/imgs/apps/approval-init.png',
      params: { type: 'MyApprov', status: 'ing' },
    },
  ] as const;

  constructor() {
    void this.pages.prepare('ApprovalListPage');
  }

  protected open({ params }: (typeof this.approvalTypes)[number]): Promise<void> {
    return this.pages.push('ApprovalListPage', params);
  }
}
