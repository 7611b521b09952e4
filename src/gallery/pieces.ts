/*
 * Renders small display components with fixed data, chosen to include awkward values: an empty
 * name, an empty set of tabs, zero, a negative amount and an amount written as text with a comma.
 * The data lives in the class or directly in the template, and nothing is loaded. Only the
 * selected tab and the vehicle list are signals, because the user can change them.
 */
import { Component, signal } from '@angular/core';
import { CustomerKeepVehicleItemComponent } from '@app/components/customer/customer-keep-vehicle-item';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { AutoAvatarComponent } from '@app/components/staff/auto-avatar';
import { DateFormatPipe, FixedDecimalPipe, MoneyUnitPipe, NewlineToBrPipe } from '@app/components/text/pipes';
import { ValueRow } from '@app/components/text/value-row';
import { ContractOverviewComponent } from '@app/pages/approval/contract/contract-overview';

@Component({
  selector: 'gallery-pieces',
  imports: [
    AutoAvatarComponent,
    ContractOverviewComponent,
    CustomerKeepVehicleItemComponent,
    DateFormatPipe,
    EmptyListView,
    FixedDecimalPipe,
    MoneyUnitPipe,
    NewlineToBrPipe,
    TabBarComponent,
    ValueRow,
  ],
  template: `
    <section>
      <h2>头像</h2>
      @for (name of ['张三', '李四', '王五', '', '欧阳建国']; track name) {
        <auto-avatar [name]="name" />
      }
      <auto-avatar name="有照片" src="assets/imgs/logo.png" />
    </section>
    <section>
      <h2>标签</h2>
      <tab-bar [tabs]="tabs" [(currentKey)]="tab" />
      <tab-bar [tabs]="[]" />
    </section>
    <section>
      <h2>金额、日期、多行文字</h2>
      <table>
        @for (amount of [0, 9999.6, 123456, -20000, 250000000, '1,234']; track amount) {
          <tr>
            <td>{{ amount }}</td>
            <td>{{ amount | moneyUnit }}</td>
          </tr>
        }
      </table>
      <p>{{ '2026-12-22 08:30:00' | dateFormat: 'YYYY-MM-DD' }} {{ 3.14159 | fixedDecimal }}</p>
      <p class="lines">{{ remark | newlineToBr }}</p>
    </section>
    <section>
      <h2>资料</h2>
      <value-row label="客户名称">徐州市铜山区鑫达汽车改装有限公司</value-row>
      <value-row label="备注">{{ remark }}</value-row>
    </section>
    <section>
      <h2>保有车辆</h2>
      @for (vehicle of vehicles(); track vehicle) {
        <customer-keep-vehicle-item [vehicle]="vehicle" (ionDelete)="vehicles.set([])" />
      }
    </section>
    <section>
      <h2>合同概览</h2>
      <contract-overview [formValues]="earnings" />
    </section>
    <section>
      <h2>空列表</h2>
      <empty-list-view />
    </section>
  `,
  styleUrl: './section.scss',
})
export class GalleryPieces {
  protected readonly tabs = [
    { key: 'info', title: '基本信息' },
    { key: 'back', title: '跟进' },
    { key: 'clue', title: '线索' },
    { key: 'vehicle', title: '保有车辆' },
  ];
  /**
   * The template's delete handler sets this to an empty list without looking at which vehicle was
   * deleted. That fits the single sample; with more vehicles, one deletion would remove them all.
   */
  protected readonly vehicles = signal([
    { vehicleBrand: '远航', vehicleCount: 3, vehiclePurchaseYear: 2021 },
  ]);
  /**
   * The figures agree with each other and need to be changed together. The first two detail rows
   * add up to the contract: income 386000 + 4480 = 390480, cost 351200.5 + 4480 = 355680.5, profit
   * 34799.5. The loan row is left out of those totals: its 8000 - 1500 = 6500 appears separately
   * as 消贷收益.
   */
  protected readonly earnings = {
    earningsInfo: {
      裸车限价: 372000,
      裸车参考成本: 351200.5,
      合同收入: 390480,
      合同成本: 355680.5,
      合同利润: 34799.5,
      消贷收益: 6500,
      vehicle_vno: 'YH-4250560 远航牵引车（国六，液力缓速器）',
      vehicle_quantity: 3,
      can_use_qty: 7,
      vinLength: 1,
      remark: '国六，液力缓速器，前双后八',
    },
    details: [
      { item_type: '车辆', item_name: 'YH-4250560', income: 386000, cost: 351200.5, profit: 34799.5 },
      { item_type: '代收代付', item_name: '交强险', income: 4480, cost: 4480, profit: 0 },
      { item_type: '消贷', item_name: '贷款手续费', income: 8000, cost: 1500, profit: 6500 },
    ],
  };
  /**
   * Holds a Windows line break and literal tags. Interpolation escapes the tags, so they appear as
   * characters and not as bold text, both through the newlineToBr pipe and in the plain value row.
   */
  protected readonly remark = '第一行\r\n<b>第二行</b>';
  /**
   * Starts with no key selected; the two-way binding lets the tab bar write its choice back here.
   */
  protected readonly tab = signal<TabKey>(undefined);
}
