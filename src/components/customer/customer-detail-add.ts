import { Component, inject, input } from '@angular/core';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Popedoms } from '@app/core/session/popedoms';
import { useDarkStatusBar } from '@app/core/ui/dark-status-bar';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { CustomerBaseData } from '@app/domain/customer/code-lists';
import type { CustomerAggregate } from '@app/domain/customer/customer-aggregate';
import { TileMenu, type Tile } from '../page/tile-menu';
import { confirmCustomer } from './pick';

interface Addition extends Tile {
  /** A tile without a page makes a contract. */
  page?:
    'CustomerDynamicFollowEditPage' | 'CustomerIntentionClueDetailPage' | 'CustomerKeepVehicleDetailPage';
}

/** What can be added to a customer. Gives "ContractDetailPage" when a contract is to be made. */
@Component({
  selector: 'customer-detail-add',
  imports: [TileMenu],
  template: `
    <tile-menu [tiles]="icon_list" (chosen)="goAdd($event)" (closed)="close()"><h1>新增</h1></tile-menu>
  `,
  styles: `
    :host {
      --tiles-in-a-row: 2;
    }

    h1 {
      margin: calc(var(--ion-safe-area-top) + 72px) 32px 0;
      font-size: 1.75rem;
      font-weight: 600;
    }
  `,
})
export class CustomerDetailAddComponent {
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly records = inject(CustomerRecords);
  private readonly work = new Work();
  protected readonly close = injectLeave<'ContractDetailPage'>();

  readonly customerData = input.required<CustomerAggregate>();
  readonly baseData = input<CustomerBaseData>();

  protected readonly icon_list: Addition[] = [
    { title: '跟进', icon: 'add-003', page: 'CustomerDynamicFollowEditPage' },
    { title: '成交', icon: 'add-006' },
    { title: '意向线索', icon: 'add-001', page: 'CustomerIntentionClueDetailPage' },
    { title: '保有车辆', icon: 'add-vehicle', page: 'CustomerKeepVehicleDetailPage' },
  ];

  constructor() {
    useDarkStatusBar();
  }

  protected goAdd({ page }: Addition): unknown {
    if (!page) return this.makeContract();
    const customerData = this.customerData();
    return this.pages.modal(page, {
      customer: customerData.interested_customers[0],
      ...(page !== 'CustomerKeepVehicleDetailPage' && { customerData }),
      ...(page === 'CustomerIntentionClueDetailPage' && { baseData: this.baseData() }),
      type: 'add',
      callback: () => void this.close(),
    });
  }

  /** Contracts can only be made with counterparties, so the customer has to become one first. */
  private async makeContract(): Promise<void> {
    if (!this.popedoms.permit(PopedomCodes.Contract.NewDocuments, '新建合同')) return;
    const { interested_customers } = this.customerData();
    const [customer] = interested_customers;
    const answer = await this.work.ask(() => this.records.isCounterparty(customer.object_id));
    if (!answer) return;
    if (!answer.result && !(await confirmCustomer(this.pages, { customer }))) return;
    await this.close({ value: 'ContractDetailPage' });
  }
}
