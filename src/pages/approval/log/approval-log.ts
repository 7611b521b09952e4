import { Component, input, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ApprovalLogComponent } from '@app/components/approval/approval-log';
import { PageHeader } from '@app/components/page/page-header';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';

/** A page with nothing but a document's approval history. */
@Component({
  selector: 'page-approval-log',
  imports: [ApprovalLogComponent, IonContent, PageHeader],
  template: `
    <page-header title="审批历史" />
    <ion-content>
      @if (approvalIndex(); as approval) {
        <approval-log [approvalIndex]="approval" />
      }
    </ion-content>
  `,
})
export class ApprovalLogPage implements OnInit {
  private readonly leave = injectLeave();
  readonly approvalIndex = input<ApprovalIndex>();

  ngOnInit(): void {
    if (!this.approvalIndex()) void this.leave({ fallback: 'ApprovalListPage' });
  }
}
