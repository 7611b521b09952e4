import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Customers } from '@app/core/customer/customers';
import { ListLoader } from '@app/core/lists/list-loader';
import type { ListPage } from '@app/core/lists/list-page';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { ClueCustomerRow } from '@app/domain/customer/customer-list-row';
import { levelText } from '@app/domain/customer/intent-level';
import type { Condition } from '@app/domain/server/conditions';
import { LongList } from '../page/long-list';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';
import { DateFormatPipe } from '../text/pipes';

/** Chooses a customer with a contract, one of the user's own customers, or a lead with its customer. Gives the row. */
@Component({
  selector: 'customer-selector',
  imports: [DateFormatPipe, IonButton, LongList, PickerFrame, PickRow],
  templateUrl: './customer-selector.html',
  styleUrl: './customer-selector.scss',
})
export class CustomerSelectorComponent {
  private readonly service = inject(Customers);
  readonly leave = injectLeave<Partial<ClueCustomerRow>>();

  readonly filter = input<Condition>({});
  /** Lists leads with their customers. "清除" then gives an empty record. */
  readonly visitorCustomers = input(false);
  /** Lists the user's own customers. */
  readonly isCustomer = input(false);
  /** Called after "添加新客户" has closed the picker without a value. */
  readonly callback = input<() => void>();

  protected readonly levelText = levelText;

  /** The first request for leads asks for those that the server proposes. */
  private queryDefault = true;

  protected readonly customers = new ListLoader<Partial<ClueCustomerRow>>(
    async (pageNo, keyword): Promise<ListPage<Partial<ClueCustomerRow>>> => {
      const query = { keyword, filter: this.filter(), pageNo };
      if (!this.visitorCustomers())
        return this.isCustomer() ? this.service.mine(query) : this.service.signed(query);
      const { queryDefault } = this;
      this.queryDefault = false;
      return this.service.withLeads(query, queryDefault);
    },
  );

  protected async addCustomer(): Promise<void> {
    await this.leave();
    this.callback()?.();
  }
}
