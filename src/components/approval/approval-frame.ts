import { Component, inject, input } from '@angular/core';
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
 * Around a document that wants approval: title, history and, for whoever may decide, the two buttons. What is marked
 * `summary` stays in sight below the title.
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
      <decision-footer [isDisabled]="isLoading()" (decided)="approvalSubmit($event)" />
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
  /** What the user reads of it before he decides. */
  readonly read = input.required<readonly Latest<unknown>[]>();
  /** Nobody decides on what isn't on the screen yet. */
  readonly isLoading = input(false);
  /** The document has been decided; this page leaves. */
  readonly refreshCallback = input<() => unknown>();

  /** They stay while something is looked up in the document once more. */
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
