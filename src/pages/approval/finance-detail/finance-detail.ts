import { Component, computed, effect, untracked } from '@angular/core';
import { ApprovalDocumentPage } from '@app/components/approval/approval-document-page';
import { ApprovalFrame } from '@app/components/approval/approval-frame';
import { ApprovalHeader } from '@app/components/approval/approval-header';
import { ListDataSegmentComponent } from '@app/components/approval/list-data-segment';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { AnswerView } from '@app/components/page/answer-view';
import { Latest } from '@app/core/server/latest';
import { fileUrlsToList } from '@app/core/server/server-files';
import { boardTransform } from '@app/domain/approval/board';
import { buildDetail, buildStruct, layoutOf } from '@app/domain/approval/build-struct';
import {
  generalModule,
  getApprovalPageTitle,
  paymentRequestModule,
  purchaseOrderModule,
} from '@app/domain/approval/document-kinds';
import type {
  ApprovalDetailLine,
  ApprovalFieldConfig,
  DocumentRecord,
  FieldStock,
} from '@app/domain/approval/field-config';
import { filesOfBoard } from '@app/domain/approval/finance-document';
import { ApprovalDataSegmentComponent } from './approval-data-segment';
import { PurchaseOrder } from './purchase-order';

interface ShownDocument {
  record: DocumentRecord;
  fields: readonly ApprovalFieldConfig[];
  lines: readonly ApprovalDetailLine[];
  isOrder?: boolean;
  /** Only for a board that is shown as the server lays it out. */
  fieldStock?: FieldStock;
}

/** A document about money or vehicles. */
@Component({
  selector: 'page-finance-payment-requests-detail',
  imports: [
    AnswerView,
    ApprovalDataSegmentComponent,
    ApprovalFrame,
    ApprovalHeader,
    ListAttachmentComponent,
    ListDataSegmentComponent,
    PurchaseOrder,
  ],
  templateUrl: './finance-detail.html',
  styleUrl: './finance-detail.scss',
})
export class FinancePaymentRequestsDetailPage extends ApprovalDocumentPage {
  private readonly kind = computed(() => Number(this.approval()?.moduleId));
  /** The approval holds little of a vehicle order, so the order itself is loaded too. */
  protected readonly order = new Latest(() => this.approvals.purchaseOrder(this.approval()!));

  protected override readonly read = computed(() =>
    this.shown()?.isOrder ? [this.detail, this.order] : [this.detail],
  );

  protected readonly shown = computed((): ShownDocument | undefined => {
    const document = this.detail.value();
    const kind = this.kind();
    if (!document?.board) {
      const isOrder = kind === purchaseOrderModule;
      const record = (isOrder && this.order.value()?.vehicle_purchase_order?.[0]) || document;
      return record && { record, isOrder, fields: buildStruct(kind), lines: buildDetail(kind) };
    }
    const { record, displayFields, fieldStock } = boardTransform(document.board);
    const fields = buildStruct(displayFields, fieldStock);
    if (kind !== generalModule) return { record, fields, fieldStock, lines: [] };
    const titles = layoutOf(kind)!.summary;
    const wanted = titles.flatMap((title) => fields.filter((field) => field.title === title));
    return { record, fields: wanted, lines: [] };
  });

  /** Read from the document, or from the list's row until the document has come. */
  protected readonly header = computed(() => {
    const { userName, documentNo, status } = this.approval()!;
    const record = this.shown()?.record ?? {};
    return {
      name: String(record['userName'] || record['user_name'] || userName || ''),
      documentNo: record['documentNo'] || record['document_no'] || documentNo,
      status: Number(record['status'] ?? status),
    };
  });

  protected readonly title = computed(() => {
    if (this.kind() !== paymentRequestModule) return getApprovalPageTitle(this.kind());
    const userName = this.shown()?.record['userName'];
    return userName ? `${String(userName)}的业务请款` : '业务请款';
  });

  protected readonly files = computed(() => {
    const approval = this.approval()!;
    const { board, fileUrls } = this.detail.value() ?? {};
    return board ? filesOfBoard(board, approval.documentNo) : fileUrlsToList(fileUrls as string, approval);
  });

  constructor() {
    super();
    effect(() => {
      if (this.shown()?.isOrder) untracked(() => this.order.retry());
    });
  }
}
