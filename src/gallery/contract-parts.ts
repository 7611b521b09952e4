/*
 * Shows the vehicle, charges, subsidiaries and loan of one contract group, with tabs that switch
 * all four between reading and changing. The group is loaded once at the start and kept in the
 * signal parts. Each component gets its piece of the group and hands back a changed one, which
 * change merges, so that the edits survive a switch of tabs. Other events are only written out by
 * tell.
 */
import { Component, inject, signal, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { ContractLists } from '@app/core/contract/contract-lists';
import { Contracts } from '@app/core/contract/contracts';
import { Latest } from '@app/core/server/latest';
import { buildForApproval } from '@app/domain/contract/contract-approval';
import { groupAt, type ContractGroup } from '@app/domain/contract/contract-by-group';
import { ContractChargeKinds, ContractLayouts } from '@app/domain/contract/contract-layouts';
import type { ContractMode } from '@app/domain/contract/contract-row';
import { ChargeListComponent } from '@app/pages/approval/contract/charge-list';
import { ConsumerCreditComponent } from '@app/pages/approval/contract/consumer-credit';
import { ContractSegmentComponent } from '@app/pages/approval/contract/contract-segment';
import { SubsidiaryItemComponent } from '@app/pages/approval/contract/subsidiary-list';

/** The parts of a contract as their readers see them, and open for changes. */
@Component({
  selector: 'app-contract-parts',
  imports: [
    ChargeListComponent,
    ConsumerCreditComponent,
    ContractSegmentComponent,
    IonContent,
    PageHeader,
    SubsidiaryItemComponent,
    TabBarComponent,
  ],
  template: `
    <page-header title="合同部件" />
    <ion-content color="light">
      <tab-bar [tabs]="modes" [(currentKey)]="mode" />
      <output aria-label="最近事件">{{ told() }}</output>
      @if (parts(); as group) {
        <contract-segment
          class="card"
          [fieldConfig]="vehicleFields"
          [type]="type()"
          [baseData]="baseData"
          [formValues]="group.group"
          (formValuesChange)="change({ group: $event })"
          (onVoted)="tell('onVoted', $event.item.label)"
        />
        <charge-list
          class="card"
          [fieldConfig]="chargeKinds"
          [type]="type()"
          [isUnderline]="true"
          [formValues]="group.charges"
          (formValuesChange)="change({ charges: $event })"
          (onCharge)="tell('onCharge', $event.key)"
          (onConsumptionCosts)="tell('onConsumptionCosts', $event)"
          (onRemoveCost)="tell('onRemoveCost', $event.key)"
        />
        <subsidiary-list
          class="card"
          [type]="type()"
          [isUnderline]="true"
          [formValues]="group.details"
          (formValuesChange)="change({ details: $event })"
          (onSelectCart)="tell('onSelectCart', $event.contract_detail_id)"
          (onDetail)="tell('onDetail', $event.index)"
        />
        <consumer-credit
          class="card"
          [fieldConfig]="loanLayout"
          [type]="type()"
          [baseData]="baseData"
          [formValues]="group.budget"
          (formValuesChange)="change({ budget: $event })"
          (onBudget)="tell('onBudget')"
          (onRemoveCost)="tell('onRemoveCost', $event.index)"
        />
      }
    </ion-content>
  `,
})
export class ContractParts implements OnInit {
  private readonly contracts = inject(Contracts);
  private readonly lists = inject(ContractLists);
  /**
   * Shared by the vehicle and the loan. It is given a function, and ngOnInit asks for the first
   * refresh.
   */
  protected readonly baseData = new Latest(() => this.lists.get());

  /**
   * The keys double as the contract's modes. The cast in type hides a wrong one from the compiler,
   * so a new tab needs a key that is a ContractMode.
   */
  protected readonly modes = [
    { key: 'check', title: '查看' },
    { key: 'alter', title: '修改' },
  ];
  protected readonly mode = signal<TabKey>('check');
  /**
   * A plain function that reads the signal, so the template follows the tab.
   */
  protected readonly type = () => this.mode() as ContractMode;
  protected readonly told = signal('');
  /**
   * While this is undefined, the template draws none of the four components.
   */
  protected readonly parts = signal<ContractGroup | undefined>(undefined);

  protected readonly vehicleFields = ContractLayouts.vehicleInfo[0].item;
  protected readonly chargeKinds = ContractLayouts.costDetail[0].item;
  /**
   * The loan takes its lists and its items as arrays of blocks; here each has a single block.
   */
  protected readonly loanLayout = {
    list: [ContractLayouts.budgetInfo.list],
    item: [ContractChargeKinds.budgetChargeList],
  };

  async ngOnInit(): Promise<void> {
    // Not awaited, so the contract doesn't have to wait for the lists.
    void this.baseData.refresh();
    const contract = await this.contracts.get('HT19002');
    // Only the first group is shown. Without a contract the signal stays undefined, and just the
    // header, the tabs and the empty output appear.
    if (contract) this.parts.set(groupAt(buildForApproval(contract), 0));
  }

  /**
   * The new object makes the signal notify its readers. With { charges }, the vehicle, details and
   * budget stay as they were. Before the group is loaded, nothing happens.
   */
  protected change(changed: Partial<ContractGroup>): void {
    this.parts.update((parts) => parts && { ...parts, ...changed });
  }

  /**
   * String would turn a plain object into "[object Object]", so an event such as onCharge passes
   * its key. onRemoveCost comes from two components: with a key from the charges, with an index
   * from the loan. onBudget has nothing to add and uses the empty default.
   */
  protected tell(event: string, of: unknown = ''): void {
    this.told.set(`${event} ${String(of)}`);
  }
}
