/*
 * Lists counterparties page by page, with a search by name or phone number, and closes with the
 * tapped row. A row that has a bank shows it on a second line with the account number, so that
 * entries with the same name can be told apart.
 */
import { Component, inject, input } from '@angular/core';
import { Customers } from '@app/core/customer/customers';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { RelatedObject } from '@app/domain/customer/customer-list-row';
import type { Condition } from '@app/domain/server/conditions';
import { LongList } from '../page/long-list';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/** Chooses a counterparty, such as a payee with its bank account. Gives the row. */
@Component({
  selector: 'related-object-selector',
  imports: [LongList, PickerFrame, PickRow],
  template: `
    <picker-frame title="往来对象" placeholder="名称/电话" [loader]="objects" [searchesQuietly]="true">
      <button *longList="let row of objects.list()" pick-row (click)="leave({ value: row })">
        <span>{{ row.object_name }}</span>
        <span>{{ row.mobile }}</span>
        @if (row.account_bank) {
          <span class="bank">{{ row.account_bank }}&nbsp;&nbsp;{{ row.account_no }}</span>
        }
      </button>
    </picker-frame>
  `,
  styles: `
    .bank {
      flex-basis: 100%;
      color: var(--ion-color-medium);
      font-size: 0.875rem;
    }
  `,
})
export class RelatedObjectSelectorComponent {
  private readonly service = inject(Customers);
  /**
   * Gives the whole row rather than an id, so the caller has the bank and account number without
   * another request.
   */
  readonly leave = injectLeave<RelatedObject>();

  readonly filter = input<Condition>({});

  /**
   * Each request takes the filter as it is at that moment and sends it as one condition, beside
   * the keyword and the page number.
   */
  protected readonly objects = new ListLoader((pageNo, keyword) =>
    this.service.relatedObjects({ filter: this.filter(), keyword, pageNo }),
  );
}
