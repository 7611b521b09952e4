/*
 * Loads the user's customers page by page, with a search, and closes with the row that is tapped.
 * `isContract` sets the title and the extra button: for a contract the button opens the form for a
 * new customer, otherwise it closes the picker with 0. Both ways end in `leave`, so the caller
 * receives one result.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Customers } from '@app/core/customer/customers';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Session } from '@app/core/session/session';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { LongList } from '../page/long-list';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/**
 * Chooses one of the user's own customers. Gives the row, or 0 for no introducer. For a contract, a customer can be
 * created, too.
 */
@Component({
  selector: 'introducer-selector',
  imports: [IonButton, LongList, PickerFrame, PickRow],
  template: `
    <picker-frame [title]="isContract() ? '选择客户' : '选择介绍人'" placeholder="搜索" [loader]="customers">
      @if (isContract()) {
        <ion-button slot="end" (click)="addCustomer()">新建客户</ion-button>
      } @else {
        <ion-button slot="end" (click)="leave({ value: 0 })">取消选择</ion-button>
      }
      <button *longList="let row of customers.list()" pick-row (click)="leave({ value: row })">
        <span>{{ row.object_name }}</span>
        <span>{{ row.mobile || '未填写手机号码' }}</span>
      </button>
    </picker-frame>
  `,
})
export class IntroducerSelectorComponent {
  private readonly service = inject(Customers);
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  /**
   * 0 is a decision of its own, not a missing answer. As it is falsy, a caller must compare with 0
   * to tell it from a picker that was closed without a value.
   */
  readonly leave = injectLeave<CustomerListRow | 0>();

  readonly isContract = input(false);

  protected readonly customers = new ListLoader(async (pageNo, keyword) => {
    // The user's id is part of the filter, so no request goes out before the session is ready. If
    // `init` fails, loading the page of rows fails with it.
    const { userId } = (await this.session.init()).extend;
    return this.service.mine({ filter: { maintainer_id__like: userId }, keyword, pageNo });
  });

  /** The form opens above the picker, which then closes with the saved customer. */
  protected addCustomer(): Promise<void> {
    return this.pages.push('CustomerEditPage', {
      callback: (customer: CustomerListRow) => void this.leave({ value: customer }),
    });
  }
}
