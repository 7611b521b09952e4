import { inject, Injectable } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { getApprovalDetailPage, loanBudgetModule } from '@app/domain/approval/document-kinds';
import { openLoanBudget } from '../contract/pick';

interface Callbacks {
  /** Called when the document has been decided. */
  refreshCallback?: () => unknown;
}

/**
 * Opens a document on the page for its kind. The list that it comes from determines whether the user can decide on it
 * there.
 */
@Injectable({ providedIn: 'root' })
export class ApprovalOpener {
  private readonly pages = inject(PageOpener);

  async open(approval: ApprovalIndex, callbacks?: Callbacks): Promise<void> {
    if (Number(approval.moduleId) !== loanBudgetModule) return this.openPage(approval, callbacks);
    const { documentNo } = approval;
    const { showButtons, showStatus } = flagsOf(approval);
    if (await openLoanBudget(this.pages, { approval, documentNo, showButtons, showStatus }))
      callbacks?.refreshCallback?.();
  }

  /** Opens even a loan budget on a page, where `open` shows its editor. */
  openPage(approval: ApprovalIndex, callbacks?: Callbacks): Promise<void> {
    return this.pages.push(getApprovalDetailPage(approval.moduleId), {
      approval,
      ...flagsOf(approval),
      ...callbacks,
    });
  }
}

function flagsOf({ _status, _type }: ApprovalIndex) {
  return { showStatus: _status === 'ed', showButtons: _status === 'ing' && _type === 'Approv' };
}
