import { Component, inject, signal, type Type } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { CustomerSelectorComponent } from '@app/components/customer/customer-selector';
import { IntroducerSelectorComponent } from '@app/components/customer/introducer-selector';
import { QueryCustomerSelectorComponent } from '@app/components/customer/query-customer-selector';
import { RelatedObjectSelectorComponent } from '@app/components/customer/related-object-selector';
import { SelectMaintainerNameComponent } from '@app/components/staff/select-maintainer-name';
import { LocationSelectorComponent } from '@app/components/map/location-selector';
import { ReclassifyComponent } from '@app/components/vehicle/reclassify';
import { PageOpener, type PageParameters } from '@app/core/navigation/page-opener';
import { SysInfo } from '@app/core/server/sys-info';
import { SampleContacts } from './sample-contacts';

interface Picker {
  name: string;
  component: Type<unknown>;
  parameters?: PageParameters;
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
      <ion-button size="small" fill="outline" (click)="pickColour()">颜色</ion-button>
      <output aria-label="选择结果">{{ result() }}</output>
    </section>
  `,
  styleUrl: './section.scss',
})
export class GalleryPickers {
  private readonly pages = inject(PageOpener);
  private readonly sysInfo = inject(SysInfo);
  protected readonly result = signal('尚未选择');

  protected readonly pickers: Picker[] = [
    {
      name: '签约客户',
      component: CustomerSelectorComponent,
      parameters: { callback: () => this.result.update((result) => `${result} 新客户`) },
    },
    { name: '我的客户', component: CustomerSelectorComponent, parameters: { isCustomer: true } },
    { name: '线索客户', component: CustomerSelectorComponent, parameters: { visitorCustomers: true } },
    { name: '介绍人', component: IntroducerSelectorComponent },
    {
      name: '查询客户',
      component: QueryCustomerSelectorComponent,
      parameters: { filter: { city: '徐州市' } },
    },
    { name: '往来对象', component: RelatedObjectSelectorComponent },
    { name: '维系人', component: SelectMaintainerNameComponent },
    {
      name: '销售员',
      component: SelectMaintainerNameComponent,
      parameters: { title: '选择销售员', showDepartment: false },
    },
    { name: '通讯录', component: SampleContacts },
    { name: '地点', component: LocationSelectorComponent, parameters: { center: [117.19, 34.235] } },
    { name: '当前位置', component: LocationSelectorComponent },
    {
      name: '查看地址',
      component: LocationSelectorComponent,
      parameters: {
        center: [117.19, 34.23],
        readonly: true,
        customer: { mobile: '13900000000', address: '工业园1号', latitude: 34.23, longitude: 117.19 },
      },
    },
  ];

  protected async pick({ component, parameters }: Picker): Promise<void> {
    const result = await this.pages.modal(component, parameters).closed;
    this.result.set(result === undefined ? '没有改变' : JSON.stringify(result));
  }

  protected async pickColour(): Promise<void> {
    const { vehicleColor: data } = await this.sysInfo.getCustomerBaseData();
    const parameters = { level: ['dataId', 'parentId'], data, value: ['白色'] };
    await this.pick({ name: '颜色', component: ReclassifyComponent, parameters });
  }
}
