/*
 * Takes a decision from the dialog to `Approvals.decide`, with the caller's `Work` running the
 * request. The typed comment is kept until the decision has gone through, so the next dialog for
 * the document starts with it.
 */
import { inject, Injectable } from '@angular/core';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import type { Latest } from '../server/latest';
import { Dialogs } from '../ui/dialogs';
import { Toasts } from '../ui/toasts';
import type { Work } from '../ui/work';
import { Approvals } from './approvals';
import { UnsentComments } from './unsent-comments';

/** Asks for a comment in a dialog and sends the decision, for pages that have no form for it. */
@Injectable({ providedIn: 'root' })
export class QuickDecision {
  private readonly approvals = inject(Approvals);
  private readonly dialogs = inject(Dialogs);
  private readonly toasts = inject(Toasts);
  private readonly unsent = inject(UnsentComments);

  /** Gives true if the document has been decided. */
  async decide(work: Work, approval: ApprovalIndex, agree: boolean, read: Latest<unknown>): Promise<boolean> {
    const question = {
      header: agree ? '同意' : '不同意',
      message: '请输入审批意见',
      placeholder: '审批意见',
      isLong: true,
      value: this.unsent.of(approval),
    };
    const { button, text: comment } = await this.dialogs.askForText(question, '取消', '确定');
    // Comes before the button is looked at, so that cancelling keeps the text too.
    this.unsent.keep(approval, comment);
    if (button !== '确定') return false;
    const decide = () => this.approvals.decide(approval, { agree, comment }, [read]);
    // False covers both a request that gave no result and a document that has changed meanwhile.
    // The comment is kept in either case.
    if (!(await work.run(decide, '正在提交...'))?.result) return false;
    // Without a text this stores an empty comment, which clears the one just sent.
    this.unsent.keep(approval);
    this.toasts.show('审批完成', 1000);
    return true;
  }
}
