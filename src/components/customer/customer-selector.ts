import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import type { ClueCustomerRow } from '@app/domain/customer/customer-list-row';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { Condition } from '@app/domain/server/conditions';
import type { Parameters } from '@app/domain/server/wire';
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
  private readonly api = inject(Api);
  protected readonly leave = injectLeave();

  readonly filter = input<Condition>({});
  /** Leads. "清除" gives an empty record. */
  readonly visitorCustomers = input(false);
  /** The user's own customers. */
  readonly isCustomer = input(false);
  /** Called after "添加新客户" has closed the picker without a value. */
  readonly callback = input<() => void>();

  /** Leads begin with those that the server proposes. */
  private queryDefault = true;

  protected readonly customers = new ListLoader(async (pageNo, keyword) => {
    const parameters: Parameters = { keyword, filter: JSON.stringify(this.filter()), pageNo };
    if (this.visitorCustomers()) parameters['queryDefault'] = this.queryDefault;
    this.queryDefault = false;
    const { data } = await this.api.get<ClueCustomerRow[]>(this.endpoint(), parameters);
    return { rows: data ?? [] };
  });

  private endpoint(): string {
    if (this.visitorCustomers()) return ApiEndpoints.Contract.GetClueCustomers;
    return this.isCustomer() ? ApiEndpoints.Crm.MyCustomers : ApiEndpoints.Contract.GetSignedCustomers;
  }

  protected async addCustomer(): Promise<void> {
    await this.leave();
    this.callback()?.();
  }
}
