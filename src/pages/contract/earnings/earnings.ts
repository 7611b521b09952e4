/*
 * Shows price, stock and earnings of one vehicle group at a time, taken from the contract values
 * that the page is opened with. Two signals hold its state: the position of the group and the
 * chosen tab. The figures, rows and columns are computed from them, so stepping or changing the
 * tab needs no further call. Without a contract the page leaves again.
 */
import { Component, computed, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { chevronBackOutline, chevronForwardOutline } from 'ionicons/icons';
import { LightIcon } from '@app/components/page/light-icon';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { DataTable } from '@app/components/table/data-table';
import { FigureLines } from '@app/components/text/figure-lines';
import { injectLeave } from '@app/core/navigation/page-opener';
import { emptyContract, type ContractFormValues } from '@app/domain/contract/contract-by-group';
import type { VehicleGroup } from '@app/domain/contract/contract-row';
import { earningsOf, type EarningsRow } from '@app/domain/contract/earnings';
import { groupDigits, toNumber } from '@app/domain/number/amounts';
import type { TableColumn } from '@app/domain/table/table-column';

/** What one vehicle of each group of a contract earns. No page opens it. */
@Component({
  selector: 'page-earnings',
  imports: [DataTable, FigureLines, IonButton, IonContent, LightIcon, PageHeader, TabBarComponent],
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
  private readonly returnsDetailed = computed(() => this.tab() === 'details');
  private readonly index = signal(0);

  /**
   * A missing contract or position gives an empty group, so the figures below can still be
   * computed while the page is leaving.
   */
  protected readonly group = computed(() => this.data()?.vehicleGroupList.at(this.index()) ?? {});
  protected readonly figures = computed(() => {
    const group = this.group();
    // Amounts are rounded to whole numbers before they are formatted, so 1999.6 becomes 2000.
    const whole = (column: keyof VehicleGroup) => Math.round(toNumber(group[column]));
    const price = (column: keyof VehicleGroup) => `${groupDigits(whole(column), 0)}元`;
    // The rows lie in a list of lists with the same order as the groups, hence the same index.
    // Those with a VIN are counted as assigned.
    const vehicles = this.data()?.vehicleDetailList.at(this.index()) ?? [];
    return [
      [`售价：${price('vehicle_price')}`, `最低限价：${price('price_sale_base')}`],
      [`订购：${whole('vehicle_quantity')}台`, `定金：${price('deposit')}`],
      [
        `配车：${vehicles.filter((vehicle) => vehicle.vehicle_vin).length}`,
        `可用资源：${String(group.can_use_qty ?? '')}台`,
      ],
    ];
  });
  /**
   * Holds both sets of rows and the total, so changing the tab picks another set without computing
   * the earnings again.
   */
  private readonly earnings = computed(() => earningsOf(this.data() ?? emptyContract, this.index()));
  protected readonly rows = computed(() => this.earnings()[this.returnsDetailed() ? 'details' : 'overview']);
  protected readonly columns = computed((): TableColumn<EarningsRow>[] => {
    const { total } = this.earnings();
    const columns: TableColumn<EarningsRow>[] = [
      { title: '项目', cell: ({ label }) => label, total: total.label, isText: true, width: 25 },
      {
        title: '收入',
        cell: ({ income }) => income,
        total: total.income,
        // The row itself names the columns to mark: one whose "lowering" contains "income" is
        // marked here, and one with "profit" in the profit column.
        isMarked: ({ lowering }) => lowering.includes('income'),
        width: 25,
      },
      { title: '成本', cell: ({ cost }) => cost, total: total.cost, width: 25 },
      {
        title: this.returnsDetailed() ? '利润 ›' : '利润',
        cell: ({ profit }) => profit,
        total: total.profit,
        isMarked: ({ lowering }) => lowering.includes('profit'),
        width: 25,
      },
    ];
    // The four columns have a width of 25 each, 100 together. The remark adds 75, so the detailed
    // table comes to 175.
    if (this.returnsDetailed())
      columns.push({ title: '备注', cell: ({ remark }) => remark, isText: true, width: 75 });
    return columns;
  });

  ngOnInit(): void {
    // Checked here and not in the constructor, where Angular hasn't set the input yet.
    if (!this.data()) void this.leave({ fallback: 'ContractListPage' });
  }

  /** Shows the next or the former group; the last one is followed by the first. */
  protected step(by: 1 | -1): void {
    const count = this.data()?.vehicleGroupList.length || 1;
    // Adding count keeps the sum from going below 0, as % would return a negative number. With 3
    // groups, a step back from 0 gives (0 - 1 + 3) % 3 = 2, and a step on from 2 gives 6 % 3 = 0.
    // The 1 used for an empty list avoids a remainder by 0, which is NaN.
    this.index.update((index) => (index + by + count) % count);
  }
}
