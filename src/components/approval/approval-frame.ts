import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { guardChanges } from '@app/core/navigation/guard-changes';
import type { Latest } from '@app/core/server/latest';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { AttachmentConfig } from '../files/attachment-config';
import { PageHeader } from '../page/page-header';
import { ApprovalLogComponent } from './approval-log';
import { DecisionFooter } from './decision-footer';

/**
 * The frame around a document that needs approval: title, history and, for users who may decide, the two buttons.
 * Content marked `summary` stays in sight below the title.
 */
@Component({
  selector: 'approval-frame',
  imports: [ApprovalLogComponent, DecisionFooter, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="title()">
      <ion-button slot="end" (click)="goLog()">历史</ion-button>
      <ng-content select="[summary]" />
    </page-header>
    <ion-content color="light">
      <ng-content />
      <approval-log class="card" [approvalIndex]="approval()" />
    </ion-content>
    @if (showButtons()) {
      <decision-footer [isDisabled]="!isRead()" (decided)="approvalSubmit($event)" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class ApprovalFrame {
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);

  readonly title = input('');
  readonly approval = input.required<ApprovalIndex>();
  readonly showButtons = input(false);
  /**
   * Everything that the user reads before he decides. Until it has come, the buttons are disabled. If it has changed
   * meanwhile, he has to decide again.
   */
  readonly read = input.required<readonly Latest<unknown>[]>();
  /** Called when the document has been decided, before this page closes. */
  readonly refreshCallback = input<() => unknown>();

  protected readonly isRead = computed(() => !this.read().some((part) => part.isUnanswered()));

  /** The approver's own files. They are kept when he goes back from his comment to the document. */
  private readonly files = new AttachmentConfig({
    edit: true,
    includeImage: true,
    includeAtt: true,
    imageTitle: '图片',
  });

  constructor() {
    guardChanges(this.files.isChanged);
  }

  protected goLog(): Promise<void> {
    return this.pages.push('ApprovalLogPage', { approvalIndex: this.approval() });
  }

  protected approvalSubmit(isAgree: boolean): Promise<void> {
    const afterApproval = () => {
      this.refreshCallback()?.();
      return this.leave({ fallback: 'ApprovalListPage' });
    };
    return this.pages.push('ApprovalCommentPage', {
      approvalIndex: this.approval(),
      isAgree,
      read: this.read(),
      files: this.files,
      afterApproval,
    });
  }
}
