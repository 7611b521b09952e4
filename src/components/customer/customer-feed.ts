import { Component, computed, inject, input, model } from '@angular/core';
import { locationOutline, trashOutline } from 'ionicons/icons';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { Latest } from '@app/core/server/latest';
import { fileUrlsToList } from '@app/core/server/server-files';
import { Dialogs } from '@app/core/ui/dialogs';
import { notSent, Work } from '@app/core/ui/work';
import { changeOf, type CustomerAggregate } from '@app/domain/customer/customer-aggregate';
import { buildFeed, dynamicTypeList, type CustomerDynamicItem } from '@app/domain/customer/customer-feed';
import { findRow } from '@app/domain/server/records';
import { dayOf } from '@app/domain/time/days';
import { shortVehicleNo } from '@app/domain/vehicle/vehicle-no';
import { ListAttachmentComponent } from '../files/list-attachment';
import { FormRow } from '../form/form-row';
import { SelectField } from '../form/select-field';
import { AnswerView } from '../page/answer-view';
import { EmptyListView } from '../page/empty-list-view';
import { LightIcon } from '../page/light-icon';
import { LongList } from '../page/long-list';

/** Everything that happened with a customer or is planned, newest first. */
@Component({
  selector: 'customer-feed',
  imports: [AnswerView, EmptyListView, FormRow, LightIcon, ListAttachmentComponent, LongList, SelectField],
  templateUrl: './customer-feed.html',
  styleUrl: './customer-feed.scss',
})
export class CustomerFeed {
  private readonly dialogs = inject(Dialogs);
  private readonly pages = inject(PageOpener);
  private readonly records = inject(CustomerRecords);
  private readonly work = new Work();

  readonly customerData = input.required<CustomerAggregate>();
  readonly items = input.required<Latest<CustomerDynamicItem[]>>();
  readonly chooseDynamic = model('0');

  protected readonly types = dynamicTypeList;
  protected readonly dynamicStateList = computed(() =>
    buildFeed(this.items().value() ?? [], this.customerData().presell_visitors_back),
  );
  protected readonly shown = computed(() => {
    const type = this.chooseDynamic();
    return type === '0'
      ? this.dynamicStateList()
      : this.dynamicStateList().filter((item) => item.type === type);
  });

  protected readonly pinIcon = locationOutline;
  protected readonly deleteIcon = trashOutline;
  protected readonly dayOf = dayOf;
  protected readonly shortVehicleNo = shortVehicleNo;
  protected readonly imagesOf = (item: CustomerDynamicItem) => fileUrlsToList(item.img_urls, item);

  protected titleOf({ type }: CustomerDynamicItem): string | undefined {
    return this.types.find(({ value }) => value === type)?.label;
  }

  protected open(item: CustomerDynamicItem): void {
    if (item.type === '1') this.goContract(item);
    else this.goFollowThrough(item);
  }

  private goContract(contractInfo: CustomerDynamicItem): void {
    void this.pages.push('ContractDetailPage', { contractInfo, type: 'check' });
  }

  private goFollowThrough(back: CustomerDynamicItem): void {
    const customerData = this.customerData();
    this.pages.modal('CustomerDynamicFollowEditPage', {
      customer: customerData.interested_customers[0],
      customerData,
      back,
      type: 'check',
    });
  }

  protected async closeBack(item: CustomerDynamicItem): Promise<void> {
    const question = '您确定要删除所点击的跟进信息吗？';
    if ((await this.dialogs.ask('确认提示', question, '取消', '删除')) !== '删除') return;
    const [{ object_id }] = this.customerData().interested_customers;
    const remove = (sending: () => void) =>
      this.records.change(object_id, ({ presell_visitors_back }) => {
        sending();
        const stored = findRow(presell_visitors_back, 'back_id', item.back_id);
        // The user has only seen the plan, and would delete a colleague's report with it.
        if (stored?.real_back_time && !item.real_back_time) throw '该计划已完成跟进，请返回后重新查看';
        return changeOf(object_id, { presell_visitors_back: [{ ...item, opCode: 'DELETE' }] });
      });
    await this.work.run(remove, '删除中...', notSent);
  }
}
