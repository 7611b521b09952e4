/*
 * Shows leads in pages according to a question made up of status, order, filter and keyword, which
 * `clues` holds. The first load, the two menus and the filter page all go through `clues.change`,
 * each passing only the part it sets. The session has to answer first, because the opening filter
 * is the user's own name. Opening a lead from here also remembers it for the page of recently
 * viewed ones.
 */
import { Component, computed, inject, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, funnelOutline } from 'ionicons/icons';
import { forCustomer } from '@app/components/customer/for-customer';
import { ClueListFilterComponent } from '@app/components/lead/clue-list-filter';
import { CustomerClueItemComponent, type LeadExtendField } from '@app/components/lead/customer-clue-item';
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
import { Leads } from '@app/core/lead/leads';
import { AskedList } from '@app/core/lists/asked-list';
import { whenChanged } from '@app/core/lists/changes';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Session } from '@app/core/session/session';
import type { IntentionClue } from '@app/domain/customer/customer-aggregate';
import { leadCondition, type LeadFilter } from '@app/domain/lead/lead-query';
import { VisitorResultMeaningMap } from '@app/domain/lead/lead-result';
import { withoutEmpty } from '@app/domain/server/conditions';
import { randomId } from '@app/domain/text/random-id';

/**
 * `name` is the part of the question that a menu sets, so it has to match a key of `question` in
 * `clues`. Plain buttons have none.
 */
type Button = ListFilterButton & { name?: 'visit_result' | 'order' };

/**
 * The value 'null' is a text, not a missing value. The defaults marked here and in `sortMenu`
 * repeat what `question` starts with; if only one side changed, the menus would at first show
 * something other than what is asked.
 */
const statusMenu: Button = {
  type: 'menu',
  name: 'visit_result',
  title: '线索状态',
  options: [
    { label: '全部状态', value: 'all' },
    { label: '跟进中', value: 'null', default: true },
    ...Object.entries(VisitorResultMeaningMap).map(([value, label]) => ({ label, value })),
  ],
};
/**
 * Each value is a column, a space and a direction. It is passed on unchanged as `sort`, and
 * `onMenuChange` takes the column from before the space.
 */
const sortMenu: Button = {
  type: 'menu',
  name: 'order',
  title: '排序',
  options: [
    { label: '意向级别升序', value: 'intent_level asc', default: true },
    { label: '意向级别降序', value: 'intent_level desc' },
    { label: '意向台数升序', value: 'purpose_quantity asc' },
    { label: '意向台数降序', value: 'purpose_quantity desc' },
    { label: '创建时间升序', value: 'create_time asc' },
    { label: '创建时间降序', value: 'create_time desc' },
    { label: '最近实际跟进', value: 'real_back_date desc' },
    { label: '最早实际跟进', value: 'real_back_date asc' },
    { label: '最近计划跟进', value: 'plan_back_time desc' },
    { label: '最早计划跟进', value: 'plan_back_time asc' },
  ],
};

/**
 * Keeps the day of a time: '2024-03-05 08:30:00' becomes '2024-03-05', and null becomes an empty
 * text.
 */
const render = (value: unknown) => String(value ?? '').slice(0, 10);
/** While the list is sorted by one of these dates, each lead shows it. */
const sortedDays: LeadExtendField[] = [
  { key: 'create_time', title: '创建日期', render },
  { key: 'real_back_date', title: '实际跟进日期', render },
  { key: 'plan_back_time', title: '计划跟进日期', render },
];

/** Leads, filtered by status; at first the user's own open ones. */
@Component({
  selector: 'page-customer-clue-list',
  imports: [
    CustomerClueItemComponent,
    IonButton,
    IonIcon,
    ListContent,
    ListFilterBarComponent,
    LongList,
    PageHeader,
    SearchField,
  ],
  templateUrl: './customer-clue-list.html',
})
export class CustomerClueListPage implements OnInit {
  private readonly api = inject(Api);
  private readonly leads = inject(Leads);
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  protected readonly addIcon = add;

  protected readonly clues = new AskedList({
    question: { visit_result: 'null', order: 'intent_level asc', filter: {} as LeadFilter },
    // An empty keyword is left out of the request altogether, since spreading an empty text adds
    // no property.
    load: ({ visit_result, order: sort, filter, keyword }, page) =>
      this.leads.list({
        filter: leadCondition(filter, visit_result),
        page,
        sort,
        ...(keyword && { keyword }),
      }),
    idOf: ({ visitor_no }) => visitor_no,
  });
  /** The date by which the list was just sorted. Any other choice in the menus hides it again. */
  protected readonly extendField = signal<LeadExtendField | undefined>(undefined);

  /**
   * The filter button counts as chosen while a condition is left after the empty ones are dropped.
   * The user's own name is such a condition, so the button is marked once `ngOnInit` has set it.
   */
  protected readonly filterButtons = computed((): Button[] => [
    statusMenu,
    sortMenu,
    { type: 'button', title: '最近查看' },
    {
      type: 'button',
      title: '筛选',
      icon: funnelOutline,
      isChosen: Object.keys(withoutEmpty(this.clues.question().filter)).length > 0,
    },
  ]);

  /**
   * Registered in the constructor, so it is in place before `ngOnInit` asks for the first leads.
   */
  constructor() {
    whenChanged('customers', () => this.clues.renew({ isQuiet: true }));
  }

  /**
   * One catch covers both steps, so a session that can't be started is reported the same way as a
   * failed first question.
   */
  async ngOnInit(): Promise<void> {
    try {
      const { userName } = (await this.session.init()).extend;
      await this.clues.change({ filter: { user_name: userName } });
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  /**
   * Serves both menus. 'create_time desc' gives the column 'create_time', which is in
   * `sortedDays`, so each lead shows that date. 'intent_level asc' or the status 'all' finds
   * nothing there, which clears the date.
   */
  protected onMenuChange({ target, value }: MenuChange<Button>): void {
    const [column] = String(value).split(' ');
    this.extendField.set(sortedDays.find(({ key }) => key === column));
    // Both menus carry a `name`, so the assertion holds, and the value lands under 'visit_result'
    // or 'order'.
    void this.clues.change({ [target.name!]: String(value) });
  }

  /**
   * The title tells the two plain buttons apart. The filter page starts from the conditions in
   * force, and when it gives nothing back the list stays as it is.
   */
  protected async onButtonClick({ title }: Button): Promise<void> {
    if (title === '最近查看')
      return this.pages.push('CustomerClueHistoryPage', { list: this.leads.viewed.rows() });
    const filter = await openFilter(this.pages, ClueListFilterComponent, this.clues.question().filter);
    if (filter) await this.clues.change({ filter });
  }

  protected goDetail(clue: IntentionClue): Promise<void> {
    if (clue.visitor_no) this.leads.viewed.add(clue);
    return this.openLead(clue.visitor_no);
  }

  private openLead(visitorNo: string): Promise<void> {
    return this.pages.push('CustomerClueDetailPage', { visitorNo });
  }

  /**
   * The number is drawn here rather than left to the form, so that the callback knows which lead
   * to open.
   */
  protected goAddClue(): Promise<void> {
    const visitor_no = randomId();
    return forCustomer(this.pages, (customer) =>
      this.pages.push('CustomerIntentionClueDetailPage', {
        type: 'add',
        customer,
        clue: { visitor_no },
        // The form calls this once it has been left, so the new lead doesn't open on top of it.
        // `openLead` is used directly, which doesn't count the lead as viewed.
        callback: () => this.openLead(visitor_no),
      }),
    );
  }
}
