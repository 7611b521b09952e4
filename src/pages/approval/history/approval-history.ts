import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ApprovalItemComponent } from '@app/components/approval/approval-item';
import { ApprovalOpener } from '@app/components/approval/approval-opener';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageHeader } from '@app/components/page/page-header';
import { Approvals } from '@app/core/approval/approvals';

/** The documents that were opened last from the lists. */
@Component({
  selector: 'page-approval-history',
  imports: [ApprovalItemComponent, EmptyListView, IonContent, PageHeader],
  template: `
    <page-header title="最近查看" />
    <ion-content>
      @for (approval of list(); track approval.documentId) {
        <approval-item [approval]="approval" [showStatus]="false" (click)="opener.openPage(approval)" />
      } @empty {
        <empty-list-view />
      }
    </ion-content>
  `,
})
export class ApprovalHistoryPage {
  protected readonly opener = inject(ApprovalOpener);
  protected readonly list = inject(Approvals).viewed.rows;
}
