import { Component, computed, effect, inject, input, type OnInit } from '@angular/core';
import { funnelOutline } from 'ionicons/icons';
import { ApprovalItemComponent } from '@app/components/approval/approval-item';
import { ApprovalListFilterComponent } from '@app/components/approval/approval-list-filter';
import { ApprovalOpener } from '@app/components/approval/approval-opener';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { openFilter } from '@app/components/page/open-filter';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { Approvals } from '@app/core/approval/approvals';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import {
  afterDecision,
  type ApprovalIndex,
  type ApprovalListFilter,
  type ApprovalState,
  type ApprovalType,
} from '@app/domain/approval/approval-index';

interface Question {
  type: ApprovalType;
  status: ApprovalState;
  filter: ApprovalListFilter;
}

/** A menu's `name` is the part of the question that the menu changes. */
type FilterButton = ListFilterButton & { name?: 'type' | 'status' };

/** The user's own documents can't be filtered by who submitted them. */
function conditions({ type, filter: { submitUser, ...others } }: Question): ApprovalListFilter {
  return type === 'MyApprov' ? others : { ...others, submitUser };
}

/** The documents that wait for the user's decision, those already decided, and those that the user has submitted. */
@Component({
  selector: 'page-approval-list',
  imports: [ApprovalItemComponent, ListContent, ListFilterBarComponent, LongList, PageHeader, SearchField],
  template: `
    <page-header title="审批">
      <list-filter-bar
        [buttons]="filterButtons()"
        (buttonClick)="onButton($event.target)"
        (menuChange)="choose($event)"
      />
      <search-field placeholder="审批单号" (searched)="documents.change({ keyword: $event })" />
    </page-header>
    <list-content [loader]="documents" [isPaged]="documents.question().status === 'ed'">
      <approval-item
        *longList="let approval of documents.list()"
        [approval]="approval"
        (click)="open(approval)"
      />
    </list-content>
  `,
})
export class ApprovalListPage implements OnInit {
  private readonly approvals = inject(Approvals);
  private readonly opener = inject(ApprovalOpener);
  private readonly pages = inject(PageOpener);

  readonly type = input<ApprovalType>('Approv');
  readonly status = input<ApprovalState>('ing');

  protected readonly documents = new AskedList({
    question: { type: 'Approv', status: 'ing', filter: {} } as Question,
    load: ({ keyword: documentNo, ...question }, pageNo) =>
      this.approvals.list({ ...question, filter: conditions(question), documentNo, pageNo }),
    idOf: (approval) => approval.documentId,
  });
  private readonly moduleList = new Latest(() => this.approvals.modules());

  protected readonly filterButtons = computed((): FilterButton[] => [
    {
      type: 'menu',
      title: '审批',
      name: 'type',
      value: this.type(),
      options: [
        { label: '我的审批', value: 'Approv' },
        { label: '我发起的', value: 'MyApprov' },
      ],
    },
    {
      type: 'menu',
      title: '状态',
      name: 'status',
      value: this.status(),
      options: [
        { label: '待审批', value: 'ing' },
        { label: '已审批', value: 'ed' },
      ],
    },
    { type: 'button', title: '最近查看' },
    {
      type: 'button',
      title: '筛选',
      icon: funnelOutline,
      isChosen: Object.values(conditions(this.documents.question())).some((condition) => condition),
    },
  ]);

  constructor() {
    // A decision that was taken on another page shows here without asking the server again.
    effect(() => {
      const decided = this.approvals.lastDecided();
      this.documents.update((approval) => afterDecision(approval, decided));
    });
  }

  ngOnInit(): void {
    void this.documents.change({ type: this.type(), status: this.status() });
    this.moduleList.prepare();
  }

  protected choose({ target, value }: MenuChange<FilterButton>): void {
    void this.documents.change({ [target.name!]: value });
  }

  protected async onButton({ title }: FilterButton): Promise<void> {
    if (title === '最近查看') return this.pages.push('ApprovalHistoryPage');
    this.moduleList.retry();
    const { type, filter: value } = this.documents.question();
    const parameters = { moduleList: this.moduleList, type };
    const filter = await openFilter(this.pages, ApprovalListFilterComponent, value, parameters);
    if (filter) await this.documents.change({ filter });
  }

  protected open(approval: ApprovalIndex): Promise<void> {
    this.approvals.viewed.add(approval);
    return this.opener.open(approval, { refreshCallback: () => this.documents.renew() });
  }
}
