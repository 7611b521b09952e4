/*
 * Lists sales contracts with their vehicle totals and lets the user sort, filter, search, open and
 * add them. One question object, held by the asked list, describes what is shown: menus and search
 * change it, and rows and totals are loaded for it. The first load waits for the session, because
 * the user's permissions decide whose contracts are asked for. A change to contracts reported
 * elsewhere renews the list quietly.
 */
import { Component, computed, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, searchOutline } from 'ionicons/icons';
import { ContractListItemComponent } from '@app/components/contract/contract-list-item';
import { searchContracts } from '@app/components/contract/pick';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { Contracts } from '@app/core/contract/contracts';
import { whenChanged } from '@app/core/lists/changes';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Popedoms } from '@app/core/session/popedoms';
import { Session } from '@app/core/session/session';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { isSearch, type ContractListRow, type ContractQuestion } from '@app/domain/contract/contract-list';

/**
 * The name tells choose() which part of the question a menu changes. The search button has none,
 * as it is no menu.
 */
type FilterButton = ListFilterButton & { name?: 'status' | 'orderBy' };

const menus: FilterButton[] = [
  {
    type: 'menu',
    name: 'status',
    title: '状态',
    options: [
      { label: '全部', value: '' },
      { label: '不同意', value: '5' },
      { label: '制单中', value: '10' },
      { label: '已提交', value: '20' },
      { label: '审批中', value: '30' },
      { label: '已同意', value: '50' },
      { label: '已撤销', value: '70' },
      { label: '已作废', value: '80' },
    ],
  },
  {
    type: 'menu',
    name: 'orderBy',
    title: '排序条件',
    options: [
      { label: '制单日期(正序)', value: 'createTime ASC' },
      { label: '制单日期(倒序)', value: 'createTime DESC' },
      { label: '审批日期(正序)', value: 'approveTime ASC' },
      { label: '审批日期(倒序)', value: 'approveTime DESC' },
      { label: '计划交车(正序)', value: 'planFinishTime ASC' },
      { label: '计划交车(倒序)', value: 'planFinishTime DESC' },
    ],
  },
];

/** The own sales contracts, or everybody's, with the vehicles that they order. */
@Component({
  selector: 'page-contract-list',
  imports: [
    ContractListItemComponent,
    IonButton,
    IonIcon,
    ListContent,
    ListFilterBarComponent,
    LongList,
    PageHeader,
  ],
  templateUrl: './contract-list.html',
  styleUrl: './contract-list.scss',
})
export class ContractListPage implements OnInit {
  private readonly api = inject(Api);
  private readonly service = inject(Contracts);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly session = inject(Session);
  protected readonly addIcon = add;

  /**
   * Rows and totals are asked for with the same question, so the figures at the top belong to the
   * filter in use. A contract is recognized by its contractNo.
   */
  protected readonly contracts = new AskedList({
    question: { filter: {}, keyword: '', orderBy: '', isFilter: false } as ContractQuestion,
    load: (question, pageNo) => this.service.list(question, pageNo),
    totals: (question) => this.service.totals(question),
    idOf: (contract) => contract.contractNo,
  });
  protected readonly figures = computed(() => {
    const totals = this.contracts.totals();
    // A 0 would look like a real figure before the totals have come.
    const count = (vehicles?: number) => (totals ? `${vehicles ?? 0}台` : '–');
    return [
      { title: '订购', count: count(totals?.contract_quantity) },
      { title: '配车', count: count(totals?.allotted_quantity) },
      { title: '出库', count: count(totals?.arrived_quantity) },
    ];
  });

  private readonly seesAll = computed(() => this.popedoms.isHasPopedom(PopedomCodes.Crm.SkipLevel));
  /**
   * Computed, since the search button is highlighted according to the current question. isSearch
   * is also told whether the user sees all contracts, because for such a user the filter holds
   * isAll from the start.
   */
  protected readonly filterButtons = computed((): FilterButton[] => [
    ...menus,
    {
      type: 'button',
      title: '查询',
      icon: searchOutline,
      isChosen: isSearch(this.contracts.question(), this.seesAll()),
    },
  ]);

  protected readonly isShowAdd = computed(() =>
    this.popedoms.isHasPopedom(PopedomCodes.Contract.NewDocuments),
  );

  constructor() {
    whenChanged('contracts', () => this.contracts.renew({ isQuiet: true }));
  }

  async ngOnInit(): Promise<void> {
    // Has to end before seesAll() is read below, as the permissions depend on the session. An
    // error is passed to the common handler.
    await this.session.init().catch(this.api.defaultCatchHandler);
    // The empty change is made on purpose: this call is what asks for the first page, also for
    // users who see just their own contracts.
    await this.contracts.change(this.seesAll() ? { filter: { isAll: true } } : {});
  }

  protected choose({ target, value }: MenuChange<FilterButton>): void {
    const text = String(value ?? '');
    const { filter } = this.contracts.question();
    // The order lies beside the filter in the question, the status inside it. The former filter is
    // spread in because the new object takes its place: choosing "已提交" sets status to "20" and
    // keeps isAll and the searched values. "全部" sends an empty status.
    const choice = target.name === 'orderBy' ? { orderBy: text } : { filter: { ...filter, status: text } };
    void this.contracts.change({ ...choice, isFilter: true });
  }

  protected async openSearch(): Promise<void> {
    this.contracts.note({ isFilter: true });
    // The dialog starts from the question in use, so the user refines the last search and doesn't
    // begin anew.
    const { filter: value, keyword } = this.contracts.question();
    const search = await searchContracts(this.pages, { value, keyword });
    // Closing the dialog without a result leaves the list alone. Otherwise its data replaces the
    // whole filter, so a status or isAll stays only if the dialog returns it.
    if (search) await this.contracts.change({ filter: search.data, keyword: search.keyword });
  }

  /**
   * Opens the same page as addContract. The type tells them apart: "check" shows the given
   * contract for reading, "add" starts without one.
   */
  protected goDetail(contractInfo: ContractListRow): Promise<void> {
    return this.pages.push('ContractDetailPage', { type: 'check', contractInfo });
  }

  protected addContract(): Promise<void> {
    return this.pages.push('ContractDetailPage', { type: 'add' });
  }
}
