/*
 * Shows a contract to be decided on in tabs, and sends the decision. Opening loads the contract by
 * the approval's document number; most of what the tabs show is computed from that one value
 * together with the chosen tab and vehicle group. The vehicle models follow in a second request,
 * because it needs the loaded groups. If there is no approval or the contract doesn't come, the
 * page is left, and so it is after a successful decision.
 */
import { Component, computed, effect, inject, input, signal, untracked, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { ApprovalLogComponent } from '@app/components/approval/approval-log';
import { DecisionFooter } from '@app/components/approval/decision-footer';
import { ChargeListComponent } from './charge-list';
import { ConsumerCreditComponent } from './consumer-credit';
import { ContractHeaderComponent } from './contract-header';
import { ContractOverviewComponent } from './contract-overview';
import { ContractSegmentComponent } from './contract-segment';
import { LongSegmentComponent } from './long-segment';
import { SubsidiaryItemComponent } from './subsidiary-list';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { AnswerView } from '@app/components/page/answer-view';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent } from '@app/components/page/tab-bar';
import { QuickDecision } from '@app/core/approval/quick-decision';
import { ContractLists } from '@app/core/contract/contract-lists';
import { VehicleModelCtrl } from '@app/core/contract/contract-resources';
import { Contracts } from '@app/core/contract/contracts';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Latest } from '@app/core/server/latest';
import { fileUrlsToList } from '@app/core/server/server-files';
import { Work } from '@app/core/ui/work';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { buildForApproval, contractFigures, groupFigures } from '@app/domain/contract/contract-approval';
import type { ContractFormValues } from '@app/domain/contract/contract-by-group';
import { ContractChargeKinds, ContractLayouts } from '@app/domain/contract/contract-layouts';
import { earningsOfGroups } from '@app/domain/contract/group-earnings';
import { shortVehicleNo } from '@app/domain/vehicle/vehicle-no';

const tabs = [
  { value: 'earnings', title: '合同概览' },
  { value: 'contractInfo', title: '合同信息' },
  { value: 'vehicleGroupList', title: '车型信息' },
  { value: 'chargeListGroup', title: '费用明细' },
  { value: 'vehicleDetailList', title: '配车明细' },
  { value: 'budgetList', title: '消贷预算' },
  { value: 'vehicleModelList', title: '车型配置' },
];

const { budgetInfo, contractInfo, costDetail, vehicleInfo } = ContractLayouts;

/** A sales contract for its approvers, one vehicle group at a time. No page opens it: they see `ContractDetailPage`. */
@Component({
  selector: 'page-approval-contract',
  imports: [
    AnswerView,
    ApprovalLogComponent,
    DecisionFooter,
    ChargeListComponent,
    ConsumerCreditComponent,
    ContractHeaderComponent,
    ContractOverviewComponent,
    ContractSegmentComponent,
    EmptyListView,
    IonButton,
    IonContent,
    ListAttachmentComponent,
    LongSegmentComponent,
    PageHeader,
    SubsidiaryItemComponent,
    TabBarComponent,
  ],
  templateUrl: './approval-contract.html',
  styleUrl: './approval-contract.scss',
  providers: [Work],
})
export class ApprovalContractPage implements OnInit {
  private readonly contracts = inject(Contracts);
  private readonly decision = inject(QuickDecision);
  private readonly leave = injectLeave();
  private readonly lists = inject(ContractLists);
  private readonly pages = inject(PageOpener);
  private readonly work = inject(Work);

  readonly approval = input<ApprovalIndex>();
  readonly showButtons = input(false);
  readonly showStatus = input(false);
  readonly refreshCallback = input<() => unknown>();

  protected readonly tabsArray = tabs;
  protected readonly tabModel = signal(tabs[0].value);
  /**
   * A place in `vehicleGroupList`, counted from 0. The figures of a group and its equipment both
   * go by it.
   */
  protected readonly vehicleGroupIndex = signal(0);

  /**
   * `models`, `figures`, `title`, `groups`, `earnings` and `files` read this value with `!`, so
   * they may be used only once it has loaded.
   */
  protected readonly contract = new Latest(() => this.load());
  protected readonly baseData = new Latest(() => this.lists.get());
  private readonly vehicleModels = new VehicleModelCtrl(inject(Api));
  protected readonly models = new Latest(() =>
    this.vehicleModels.listFor(this.contract.value()!.vehicleGroupList),
  );

  /**
   * Wraps each list in an array of its own: lists A and B become [[A], [B]], which is two panels
   * of one list each.
   */
  protected readonly infoPanels = [contractInfo[0].list, contractInfo[1].list].map((list) => [list]);
  protected readonly vehicleFields = vehicleInfo[0].item;
  protected readonly chargeKinds = costDetail[0].item;
  protected readonly loanLayout = { list: [budgetInfo.list], item: [ContractChargeKinds.budgetChargeList] };

  /** "合同信息" is about the whole contract, all other tabs about one of its groups. */
  protected readonly isWhole = computed(() => this.tabModel() === 'contractInfo');
  protected readonly figures = computed(() => {
    const contract = this.contract.value()!;
    return this.isWhole() ? contractFigures(contract) : groupFigures(contract, this.vehicleGroupIndex());
  });
  /**
   * The customer's name appears on the overview and the contract tab. The other tabs get an empty
   * title, as does a contract without a name.
   */
  protected readonly title = computed(() => {
    const isNamed = this.isWhole() || this.tabModel() === 'earnings';
    return isNamed ? String(this.contract.value()!.contractInfo.customer_name ?? '') : '';
  });
  /**
   * A group of 3 vehicles gets a title ending in `:3台`. A missing quantity leaves a bare `:台`
   * instead of printing `undefined`.
   */
  protected readonly groups = computed(() =>
    this.contract.value()!.vehicleGroupList.map(({ vehicle_vno, vehicle_quantity }, key) => ({
      key,
      title: `${shortVehicleNo(vehicle_vno)}:${String(vehicle_quantity ?? '')}台`,
    })),
  );
  protected readonly earnings = computed(() => earningsOfGroups(this.contract.value()!));
  /**
   * Two columns make one list: the entries of `file_urls` come first, then those of `pics`. Both
   * are converted with the contract number at hand.
   */
  protected readonly files = computed(() => {
    const { contractInfo } = this.contract.value()!;
    return (['file_urls', 'pics'] as const).flatMap((column) =>
      fileUrlsToList(contractInfo[column], { contract_no: contractInfo.contract_no }),
    );
  });
  /**
   * The models must stand in the order of the groups, since the group's index picks the entry. The
   * result is undefined until they have come, or if there is none at that index.
   */
  protected readonly equipment = computed(
    () => this.models.value()?.at(this.vehicleGroupIndex())?.detailConfig,
  );

  constructor() {
    // Runs again when another contract value is loaded. A contract without groups asks for
    // nothing, and `untracked` keeps what `refresh` reads from triggering this effect.
    effect(() => {
      if (this.contract.value()?.vehicleGroupList.length) untracked(() => void this.models.refresh());
    });
  }

  ngOnInit(): void {
    void this.open();
  }

  private async open(): Promise<void> {
    if (this.approval()) {
      // Not awaited, so that slow base data doesn't hold up the contract or decide whether the
      // page stays open.
      void this.baseData.refresh();
      if (await this.contract.refresh()) return;
    }
    await this.leave({ fallback: 'ApprovalListPage' });
  }

  private async load(): Promise<ContractFormValues> {
    const reply = await this.contracts.get(this.approval()!.documentNo);
    // A missing contract is turned into a rejection, so that `contract` ends in a failure with
    // this text instead of holding an empty value.
    return reply ? buildForApproval(reply) : Promise.reject('未找到该合同，请确认该合同是否存在');
  }

  protected goLog(): Promise<void> {
    return this.pages.push('ApprovalLogPage', { approvalIndex: this.approval() });
  }

  protected async approvalSubmit(agree: boolean): Promise<void> {
    // The decision gets the `Latest` itself, not its current value. Unless it succeeds, the user
    // stays here and `refreshCallback` isn't called.
    if (!(await this.decision.decide(this.work, this.approval()!, agree, this.contract))) return;
    this.refreshCallback()?.();
    await this.leave({ fallback: 'ApprovalListPage' });
  }
}
