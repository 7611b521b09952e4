import { inject, Injectable } from '@angular/core';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { Session } from '../session/session';

/**
 * Comments that approvers have typed and not sent yet. Many close the comment once more to look something up in the
 * document.
 */
@Injectable({ providedIn: 'root' })
export class UnsentComments {
  private readonly session = inject(Session);
  private readonly texts = new Map<string, string>();

  of(approval: ApprovalIndex): string {
    return this.texts.get(this.keyOf(approval)) ?? '';
  }

  keep(approval: ApprovalIndex, text = ''): void {
    this.texts.set(this.keyOf(approval), text);
  }

  private keyOf({ moduleId, documentId }: ApprovalIndex): string {
    return [this.session.owner(), moduleId, documentId].join(' ');
  }
}
