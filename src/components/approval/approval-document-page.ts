import { computed, Directive, inject, input, signal, type OnInit, type Signal } from '@angular/core';
import { Approvals } from '@app/core/approval/approvals';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { ApprovalStatusCode } from '@app/domain/approval/approval-status';

/**
 * The base of all pages that show one document: their inputs, and the document itself. Their templates use an
 * `approval-frame`.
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
  /** Everything that the user has to read before he decides. */
  protected readonly read: Signal<readonly Latest<unknown>[]> = signal([this.detail]);

  /** Whether the document waits for the user's own decision. */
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
