import { computed, Directive, inject, input, signal, type OnInit, type Signal } from '@angular/core';
import { Approvals } from '@app/core/approval/approvals';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { ApprovalStatusCode } from '@app/domain/approval/approval-status';

/**
 * What the pages that show one document have in common: what they are opened with, and the document itself. They draw it
 * within an `approval-frame`.
 */
@Directive()
export abstract class ApprovalDocumentPage implements OnInit {
  protected readonly approvals = inject(Approvals);
  private readonly leave = injectLeave();

  readonly approval = input<ApprovalIndex>();
  readonly showButtons = input(false);
  readonly showStatus = input(false);
  readonly refreshCallback = input<() => unknown>();

  protected readonly detail = new Latest(() => this.approvals.detail(this.approval()!));
  /** All that a decision is about. */
  protected readonly read: Signal<readonly Latest<unknown>[]> = signal([this.detail]);

  /** For the user's own decision. */
  protected readonly isWaiting = computed(
    () =>
      this.showButtons() &&
      [ApprovalStatusCode.SUBMITTED, ApprovalStatusCode.APPROVE_WAITING].includes(
        Number(this.approval()?.status),
      ),
  );

  ngOnInit(): void {
    if (this.approval()) void this.detail.refresh();
    else void this.leave({ fallback: 'ApprovalListPage' });
  }
}
