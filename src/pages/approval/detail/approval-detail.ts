/*
 * Brings two forms of a document to one shape for the template: a title, a record and the fields
 * to read from it. The document and its approval come from the base class, and `shown` follows
 * them. Copying a text is separate from this and ends in a toast.
 */
import { Component, computed, inject } from '@angular/core';
import { ApprovalDocumentPage } from '@app/components/approval/approval-document-page';
import { ApprovalFrame } from '@app/components/approval/approval-frame';
import { ApprovalHeader } from '@app/components/approval/approval-header';
import { ListDataSegmentComponent } from '@app/components/approval/list-data-segment';
import { AnswerView } from '@app/components/page/answer-view';
import { Toasts } from '@app/core/ui/toasts';
import { boardTransform } from '@app/domain/approval/board';
import { buildStruct, layoutOf } from '@app/domain/approval/build-struct';
import { Clipboard } from '@app/phone/clipboard';

/** A document whose kind has no page of its own: as the server lays it out, or by the layout of its kind. */
@Component({
  selector: 'page-approval-detail',
  imports: [AnswerView, ApprovalFrame, ApprovalHeader, ListDataSegmentComponent],
  templateUrl: './approval-detail.html',
  styleUrl: './approval-detail.scss',
})
export class ApprovalDetailPage extends ApprovalDocumentPage {
  private readonly clipboard = inject(Clipboard);
  private readonly toasts = inject(Toasts);

  /**
   * Undefined until the document has loaded. With a `board`, the server's own display fields
   * decide the layout and `fieldStock` is passed along; otherwise the fields follow from the
   * module id and the document itself is the record. In that case a title is set only if there is
   * a `documentNo`.
   */
  protected readonly shown = computed(() => {
    const detail = this.detail.value();
    if (!detail) return undefined;
    if (detail.board) {
      const { record, displayFields, fieldStock } = boardTransform(detail.board);
      const title = detail.board.docTitle?.title;
      return { title, record, fields: buildStruct(displayFields, fieldStock), fieldStock };
    }
    const { moduleId } = this.approval()!;
    const title = detail['documentNo'] ? layoutOf(moduleId)?.title : undefined;
    return { title, record: detail, fields: buildStruct(moduleId) };
  });

  /**
   * Both outcomes become a message, so a failed copy is told to the user and does not reject the
   * promise.
   */
  protected async copyText(text: string): Promise<void> {
    const message = await this.clipboard.copy(text).then(
      () => '已复制到剪贴板',
      () => '复制失败',
    );
    this.toasts.show(message);
  }
}
