/*
 * Collects the comment and files for a decision whose direction is passed in, and sends them with
 * it. Typed text is kept in `UnsentComments` on each change, so that the comment field can start
 * from it again. `confirmSubmit` asks about files that aren't uploaded, then `doConfirmSubmit`
 * sends the decision, reports it, closes the document's page and leaves this one.
 */
import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AttachmentComponent } from '@app/components/files/attachment';
import { AttachmentConfig } from '@app/components/files/attachment-config';
import { UploadStatus } from '@app/components/files/attachment-item';
import { TextField } from '@app/components/form/text-field';
import { PageHeader } from '@app/components/page/page-header';
import { Approvals } from '@app/core/approval/approvals';
import { UnsentComments } from '@app/core/approval/unsent-comments';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { Latest } from '@app/core/server/latest';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { joinNames } from '@app/domain/files/stored-names';

/** Where an approver adds a comment and files to a decision and sends it. */
@Component({
  selector: 'page-approval-comment',
  imports: [AttachmentComponent, IonButton, IonContent, IonFooter, IonToolbar, PageHeader, TextField],
  templateUrl: './approval-comment.html',
  styleUrl: './approval-comment.scss',
})
export class ApprovalCommentPage implements OnInit {
  private readonly approvals = inject(Approvals);
  private readonly dialogs = inject(Dialogs);
  private readonly leave = injectLeave();
  private readonly toasts = inject(Toasts);
  protected readonly work = new Work();

  readonly approvalIndex = input<ApprovalIndex>();
  readonly isAgree = input(false);
  /** What the user has read of the document. If it has changed since, the decision isn't sent. */
  readonly read = input<readonly Latest<unknown>[]>([]);
  /** The document's page holds the chosen files, so that they survive when this page is left. */
  readonly files = input(new AttachmentConfig({}));
  /** Closes the document's page. */
  readonly afterApproval = input<() => Promise<void>>();

  private readonly unsent = inject(UnsentComments);
  /**
   * Starts from the kept text of the current approval and can be overwritten by typing. Another
   * approval makes it start anew, which a plain signal wouldn't do.
   */
  protected readonly remark = linkedSignal((): string | null | undefined => {
    const approval = this.approvalIndex();
    return approval && this.unsent.of(approval);
  });
  protected readonly choice = computed(() => (this.isAgree() ? '同意' : '不同意'));
  ngOnInit(): void {
    // The other methods use `approvalIndex()!`, so a page opened without an approval is left at
    // once.
    if (!this.approvalIndex()) void this.leave({ fallback: 'ApprovalListPage' });
  }

  protected change(remark: string | null | undefined): void {
    this.remark.set(remark);
    this.unsent.keep(this.approvalIndex()!, remark ?? '');
  }

  protected async confirmSubmit(): Promise<void> {
    const isComplete = this.files().status() === UploadStatus.Success;
    const question = '部分图片或附件未上传成功，确定提交审批？';
    // Complete uploads skip the question. Any answer but `确定` sends nothing and keeps the page
    // open.
    if (isComplete || (await this.dialogs.ask('图片或附件未上传', question, '取消', '确定')) === '确定') {
      await this.doConfirmSubmit();
    }
  }

  private async doConfirmSubmit(): Promise<void> {
    const decision = {
      agree: this.isAgree(),
      comment: this.remark() ?? '',
      pics: joinNames(this.files().getImages()),
      fileUrls: joinNames(this.files().getAtts()),
    };
    const decide = () => this.approvals.decide(this.approvalIndex()!, decision, this.read());
    const done = await this.work.run(decide, '正在提交...');
    // Two outcomes end early: without `done` the user stays on the page with the input; with
    // `done` but no `result` the page is left without the toast, and the document's page isn't
    // closed from here.
    if (!done) return;
    if (!done.result) return this.leave({ fallback: 'ApprovalListPage' });
    // Reached only after a decision that has a result, so an early end leaves the kept text alone.
    this.unsent.keep(this.approvalIndex()!);
    this.toasts.show('审批完成', 1000);
    // Awaited first, so that the two pages close one after the other.
    await this.afterApproval()?.();
    await this.leave({ fallback: 'ApprovalListPage' });
  }
}
