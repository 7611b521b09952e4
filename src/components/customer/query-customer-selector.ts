/*
 * Lets the user search a paged list of customers, or take all of them with one button. The loader
 * fetches each page through `mineBy`, and either choice closes the picker through `leave`.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Customers } from '@app/core/customer/customers';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import type { Parameters } from '@app/domain/server/wire';
import { LongList } from '../page/long-list';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/** The result of "全部客户". */
export const allCustomers = '全部客户';

/** Chooses the customer of a query: the row, or the text "全部客户". */
@Component({
  selector: 'query-customer-selector',
  imports: [IonButton, LongList, PickerFrame, PickRow],
  template: `
    <picker-frame title="选择客户" placeholder="名称或电话号码" [loader]="customers" [searchesQuietly]="true">
      @if (!isHiddenBtn()) {
        <ion-button slot="end" (click)="leave({ value: allCustomers })">{{ allCustomers }}</ion-button>
      }
      <button *longList="let row of customers.list()" pick-row (click)="leave({ value: row })">
        <span>{{ row.object_name }}</span>
        <span>{{ row.mobile }}</span>
      </button>
    </picker-frame>
  `,
})
export class QueryCustomerSelectorComponent {
  private readonly service = inject(Customers);
  /**
   * The result is a row or a plain string, so a caller must compare it with `allCustomers` before
   * reading a field of the row.
   */
  readonly leave = injectLeave<CustomerListRow | typeof allCustomers>();
  /**
   * A template reaches only the members of its class, not the constants of the module.
   */
  protected readonly allCustomers = allCustomers;

  /** Each condition is sent as a request parameter of its own. */
  readonly filter = input<Parameters>({});
  /**
   * For callers that need one particular customer: without the button, a row is the only value
   * that the picker gives.
   */
  readonly isHiddenBtn = input(false);

  /**
   * The filter is read inside the function because the input still has its default value while the
   * fields are being initialised.
   */
  protected readonly customers = new ListLoader((pageNo, keyword) =>
    this.service.mineBy(this.filter(), { keyword, pageNo }),
  );
}
