/*
 * Lets the user search a paged list of business documents and closes with the row he taps. The
 * picker frame works on `entries`, the loader that fetches pages from `PaymentRequests` for the
 * given filter and keyword. The tapped row is handed to `leave` whole, so the opener gets the
 * entry itself and not just its number.
 */
import { Component, computed, inject, input } from '@angular/core';
import { PaymentRequests } from '@app/core/approval/payment-requests';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { PaymentDocumentEntry, PaymentEntryFilter } from '@app/domain/approval/payment-request';
import { LongList } from '../page/long-list';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';
import { AmountPipe } from '../text/pipes';

/** Chooses a business document of which something is still to be paid. Gives the row. */
@Component({
  selector: 'payment-request-detail',
  imports: [AmountPipe, LongList, PickerFrame, PickRow],
  template: `
    <picker-frame [title]="title()" placeholder="单据类型/单据号" [loader]="entries" [searchesQuietly]="true">
      <button *longList="let row of entries.list()" pick-row (click)="leave({ value: row })">
        <span>{{ row.document_type }}</span>
        <span class="amount">{{ row.left_real | amount }}元</span>
        <span class="more">单据号：{{ row.document_no }}</span>
        @if (row.summary) {
          <span class="more lines">关联信息：{{ row.summary }}</span>
        }
      </button>
    </picker-frame>
  `,
  styles: `
    .amount {
      font-size: 0.875rem;
    }

    .more {
      flex-basis: 100%;
      color: var(--ion-color-medium);
      font-size: 0.875rem;
    }
  `,
})
export class PaymentRequestDetailComponent {
  private readonly payments = inject(PaymentRequests);
  readonly leave = injectLeave<PaymentDocumentEntry>();

  readonly filter = input<PaymentEntryFilter>({});

  /**
   * With an `objectName` of 甲 the title reads 甲的业务单据; without one it is just 业务单据.
   */
  protected readonly title = computed(() => {
    const { objectName } = this.filter();
    return objectName ? `${objectName}的业务单据` : '业务单据';
  });
  /**
   * The filter is read anew for each request, so a page loaded later uses the value of that
   * moment. Rows are identified by `entry_id`, not by the document number shown.
   */
  protected readonly entries = new ListLoader(
    (pageNo, keyword) => this.payments.openEntries(this.filter(), keyword, pageNo),
    ({ entry_id }) => entry_id,
  );
}
