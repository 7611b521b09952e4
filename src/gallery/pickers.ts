/*
 * Offers a button for each way of picking something, and prints what the picker gave back. The
 * table of pickers pairs a label with a function that opens a dialog; pick runs that function,
 * waits for it and turns the outcome into text. Pickers that need loaded data or shared parameters
 * go through private methods, which return a promise just as the others do.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import {
  confirmCustomer,
  pickCustomer,
  pickCustomerGroup,
  pickCustomerTag,
  pickIntroducer,
  pickQueryCustomer,
  pickRelatedObject,
  showCustomerGroup,
} from '@app/components/customer/pick';
import { pickCharges, pickInsurer, pickRoute, pickWaypoints } from '@app/components/contract/pick';
import { pickLocation } from '@app/components/map/pick';
import { pickFromAddressBook, pickMaintainer } from '@app/components/staff/pick';
import { openFilter } from '@app/components/page/open-filter';
import { pickPresent } from '@app/components/stock/pick';
import {
  pickColour,
  pickStockVehicles,
  pickVehicleModel,
  pickVehicleModels,
  pickVehicleName,
} from '@app/components/vehicle/pick';
import { QuotationListFilterComponent } from '@app/components/vehicle/quotation-list-filter';
import { Contracts } from '@app/core/contract/contracts';
import type { ParametersOf } from '@app/core/navigation/page-inputs';
import { PageOpener } from '@app/core/navigation/page-opener';
import { SysInfo } from '@app/core/server/sys-info';
import { SampleContacts } from './sample-contacts';

interface Picker {
  /**
   * Serves as the button's text and as the tracking key of the loop, so two pickers must not share
   * a name.
   */
  name: string;
  /**
   * Called on each click, not when the table is built, so every opening gets fresh parameter
   * objects. The result may have any shape, since it is only turned into text.
   */
  open: () => Promise<unknown>;
}

@Component({
  selector: 'gallery-pickers',
  imports: [IonButton],
  template: `
    <section>
      <h2>选择框</h2>
      @for (picker of pickers; track picker.name) {
        <ion-button size="small" fill="outline" (click)="pick(picker)">{{ picker.name }}</ion-button>
      }
      <output aria-label="选择结果">{{ result() }}</output>
    </section>
  `,
  styleUrl: './section.scss',
})
export class GalleryPickers {
  private readonly contracts = inject(Contracts);
  private readonly pages = inject(PageOpener);
  private readonly sysInfo = inject(SysInfo);
  protected readonly result = signal('尚未选择');

  protected readonly pickers: Picker[] = [
    {
      name: '签约客户',
      // The callback appends to the text shown at that moment, turning '尚未选择' into '尚未选择 新客户'.
      // When the picker's promise resolves, pick replaces the whole text, so the addition lasts
      // only if the callback runs after that.
      open: () =>
        pickCustomer(this.pages, { callback: () => this.result.update((result) => `${result} 新客户`) }),
    },
    { name: '我的客户', open: () => pickCustomer(this.pages, { isCustomer: true }) },
    { name: '线索客户', open: () => pickCustomer(this.pages, { visitorCustomers: true }) },
    { name: '介绍人', open: () => pickIntroducer(this.pages) },
    { name: '查询客户', open: () => pickQueryCustomer(this.pages, { filter: { city: '徐州市' } }) },
    { name: '往来对象', open: () => pickRelatedObject(this.pages) },
    {
      name: '客户标签',
      open: () =>
        pickCustomerTag(this.pages, { customer: { profession: '煤炭运输', object_property: '大客户' } }),
    },
    { name: '客户档案', open: () => confirmCustomer(this.pages, { isContract: true }) },
    {
      name: '挂靠公司档案',
      open: () => confirmCustomer(this.pages, { isContract: true, isBelongToSupplier: true }),
    },
    {
      name: '合同客户档案',
      open: () =>
        confirmCustomer(this.pages, {
          customer: { customer_id: 'c1021', customer_name: '永福物流', customer_mobile: '13900000000' },
        }),
    },
    { name: '新增保有车辆', open: () => this.openVehicle() },
    {
      name: '保有车辆',
      // These parameters are merged with the customer that openVehicle supplies, so only the
      // vehicle and the type are given here.
      open: () =>
        this.openVehicle({
          type: 'check',
          vehicle: {
            self_id: 'v101',
            vehicle_name: '山岳 430',
            vehicle_count: 2,
            vehicle_age: 4,
            real_age: 6,
          },
        }),
    },
    { name: '客户群', open: () => pickCustomerGroup(this.pages, { customerGroupId: 'q1' }) },
    {
      name: '客户群资料',
      open: () => showCustomerGroup(this.pages, { customer: { customer_group_id: 'q1' } }),
    },
    { name: '车辆品系', open: () => pickVehicleName(this.pages) },
    { name: '合同车型', open: () => pickVehicleModel(this.pages, { isContract: true }) },
    { name: '多个车型', open: () => pickVehicleModels(this.pages, ['YH-4250560']) },
    {
      name: '库存车辆',
      open: () => pickStockVehicles(this.pages, { filter: { vehicleVno: 'YH-4250560' }, vehicleQuantity: 2 }),
    },
    { name: '筛选报价单', open: () => openFilter(this.pages, QuotationListFilterComponent, {}) },
    { name: '精品', open: () => pickPresent(this.pages, { chargeData: [{ part_name: '雨刮片' }] }) },
    { name: '收费项目', open: () => this.pickCharges() },
    { name: '保险公司', open: () => pickInsurer(this.pages, { stationId: '1' }) },
    { name: '维系人', open: () => pickMaintainer(this.pages) },
    {
      name: '销售员',
      open: () => pickMaintainer(this.pages, { title: '选择销售员', showDepartment: false }),
    },
    { name: '通讯录', open: () => this.pages.modal(SampleContacts).closed },
    { name: '空通讯录', open: () => pickFromAddressBook(this.pages) },
    { name: '地点', open: () => pickLocation(this.pages, { center: [117.19, 34.235] }) },
    { name: '当前位置', open: () => pickLocation(this.pages) },
    {
      name: '查看地址',
      // The center is written longitude first: 117.19 and 34.23 repeat the customer's longitude
      // and latitude, so change both places together.
      open: () =>
        pickLocation(this.pages, {
          center: [117.19, 34.23],
          readonly: true,
          customer: { mobile: '13900000000', address: '工业园1号', latitude: 34.23, longitude: 117.19 },
        }),
    },
    { name: '途中地点', open: () => pickWaypoints(this.pages, { waysPoint: '铜山区,鼓楼区' }) },
    { name: '路线', open: () => pickRoute(this.pages, { transportRoutes: '铜山区-新沂市' }) },
    { name: '颜色', open: () => this.pickColour() },
  ];

  protected async pick({ open }: Picker): Promise<void> {
    // If opening rejects, the next line is not reached and the earlier text stays.
    const result = await open();
    // Undefined is tested first because JSON.stringify would return undefined for it, not text.
    // Other results keep their JSON form: a string appears in quotes, and null appears as null,
    // which sets it apart from no change.
    this.result.set(result === undefined ? '没有改变' : JSON.stringify(result));
  }

  private openVehicle(parameters?: ParametersOf<'CustomerKeepVehicleDetailPage'>): Promise<unknown> {
    const customer = { object_id: 'c1003' };
    // The parameters are spread last, so a customer among them would replace the sample one.
    // Spreading undefined adds nothing, which is why the call without parameters works.
    return this.pages.modal('CustomerKeepVehicleDetailPage', { customer, ...parameters }).closed;
  }

  private async pickCharges(): Promise<unknown> {
    // The catalogue is awaited before the dialog opens, so a failure here means that no dialog
    // appears and the error passes to pick.
    const data = await this.contracts.catalogue('budgetChargeList');
    return pickCharges(this.pages, { title: '消贷费用', data, chargeData: [{ charge_id: 400 }] });
  }

  private async pickColour(): Promise<unknown> {
    const { vehicleColor } = await this.sysInfo.getCustomerBaseData();
    // Each colour is copied so that properties set on the entries by the picker do not reach the
    // objects from getCustomerBaseData. The copy is shallow: nested objects are still shared. A
    // missing colour list becomes an empty one.
    const data = (vehicleColor ?? []).map((colour) => ({ ...colour }));
    return pickColour(this.pages, { level: ['dataId', 'parentId'], data, value: ['白色'] });
  }
}
