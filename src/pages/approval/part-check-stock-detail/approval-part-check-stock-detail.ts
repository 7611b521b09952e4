import { Component, computed, inject, signal } from '@angular/core';
import { ApprovalDocumentPage } from '@app/components/approval/approval-document-page';
import { ApprovalFrame } from '@app/components/approval/approval-frame';
import { ApprovalHeader } from '@app/components/approval/approval-header';
import { AnswerView } from '@app/components/page/answer-view';
import { LongList } from '@app/components/page/long-list';
import { PartCheckStockDetailHeaderComponent } from '@app/components/stock-taking/part-check-stock-detail-header';
import { PartCheckStockDetailItemComponent } from '@app/components/stock-taking/part-check-stock-detail-item';
import { Latest } from '@app/core/server/latest';
import { StockTakings } from '@app/core/stock-taking/stock-takings';
import { calAmount, readStockTaking } from '@app/domain/stock-taking/part-check-stock';

/** A stock-taking as its approver reads it: what is over, what is missing, and why. */
@Component({
  selector: 'page-approval-part-check-stock-detail',
  imports: [
    AnswerView,
    ApprovalFrame,
    ApprovalHeader,
    LongList,
    PartCheckStockDetailHeaderComponent,
    PartCheckStockDetailItemComponent,
  ],
  templateUrl: './approval-part-check-stock-detail.html',
  styleUrl: './approval-part-check-stock-detail.scss',
})
export class ApprovalPartCheckStockDetailPage extends ApprovalDocumentPage {
  private readonly stockTakings = inject(StockTakings);

  protected readonly lines = new Latest(() => this.stockTakings.lines(this.approval()!.documentNo));
  protected override readonly read = signal([this.detail, this.lines]);
  /** Once the lines have come, the totals are computed from them. */
  protected readonly stockTaking = computed(() => {
    const [detail, partCheckStockDetails] = [this.detail.value(), this.lines.value()];
    const stockTaking = detail && readStockTaking(detail);
    return stockTaking && partCheckStockDetails
      ? calAmount({ ...stockTaking, partCheckStockDetails })
      : stockTaking;
  });

  override ngOnInit(): void {
    super.ngOnInit();
    if (this.approval()) void this.lines.refresh();
  }
}
