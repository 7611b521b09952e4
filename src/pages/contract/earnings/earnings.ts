import { Component, computed, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { chevronBackOutline, chevronForwardOutline } from 'ionicons/icons';
import { LightIcon } from '@app/components/page/light-icon';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { ContractFormValues } from '@app/domain/contract/contract-form-values';
import { earningsOf } from '@app/domain/contract/earnings';
import { groupDigits, toNumber } from '@app/domain/number/amounts';

/** What one vehicle of each group of a contract earns. */
@Component({
  selector: 'page-earnings',
  imports: [IonButton, IonContent, LightIcon, PageHeader, TabBarComponent],
  templateUrl: './earnings.html',
  styleUrl: './earnings.scss',
})
export class EarningsPage implements OnInit {
  private readonly leave = injectLeave();

  readonly data = input<ContractFormValues>();

  protected readonly backIcon = chevronBackOutline;
  protected readonly forwardIcon = chevronForwardOutline;
  protected readonly tabs = [
    { key: 'overview', title: '收益概览' },
    { key: 'details', title: '收益明细' },
  ];
  protected readonly tab = signal<TabKey>('overview');
  protected readonly isDetailed = computed(() => this.tab() === 'details');
  protected readonly index = signal(0);

  protected readonly group = computed(() => this.data()?.vehicleGroupList.at(this.index()) ?? {});
  protected readonly facts = computed(() => {
    const group = this.group();
    const whole = (column: string) => Math.round(toNumber(group[column]));
    const price = (column: string) => `${groupDigits(whole(column), 0)}元`;
    const vehicles = this.data()?.vehicleDetailList.at(this.index()) ?? [];
    return [
      `售价：${price('vehicle_price')}`,
      `最低限价：${price('price_sale_base')}`,
      `订购：${whole('vehicle_quantity')}台`,
      `定金：${price('deposit')}`,
      `配车：${vehicles.filter((vehicle) => vehicle['vehicle_vin']).length}台`,
      `可用资源：${String(group['can_use_qty'] ?? '')}台`,
    ];
  });
  protected readonly rows = computed(() => {
    const data = this.data();
    if (!data) return [];
    const { overview, details } = earningsOf(data, this.index());
    return this.isDetailed() ? details : overview;
  });

  ngOnInit(): void {
    if (!this.data()) void this.leave({ fallback: 'ContractListPage' });
  }

  /** After the last group comes the first. */
  protected step(by: 1 | -1): void {
    const count = this.data()?.vehicleGroupList.length || 1;
    this.index.update((index) => (index + by + count) % count);
  }
}
