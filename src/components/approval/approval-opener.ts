import { inject, Injectable } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Toasts } from '@app/core/ui/toasts';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { getApprovalDetailPage, loanBudgetModule } from '@app/domain/approval/document-kinds';

interface Callbacks {
  /** The document has been decided. */
  refreshCallback?: () => unknown;
}

/** Opens a document above everything, on the page of its kind. The list that it was found in settles what is offered there. */
@Injectable({ providedIn: 'root' })
export class ApprovalOpener {
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);

  async open(approval: ApprovalIndex, callbacks?: Callbacks): Promise<void> {
    // The loan budget comes as a modal, which is not there yet.
    if (Number(approval.moduleId) === loanBudgetModule) return this.toasts.show('暂未开放', 2000);
    await this.openPage(approval, callbacks);
  }

  /** A loan budget, too, on a page. */
  openPage(approval: ApprovalIndex, callbacks?: Callbacks): Promise<void> {
    return this.pages.push(getApprovalDetailPage(approval.moduleId), {
      approval,
      showStatus: approval._status === 'ed',
      showButtons: approval._status === 'ing' && approval._type === 'Approv',
      ...callbacks,
    });
  }
}
