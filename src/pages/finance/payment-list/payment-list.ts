/*
 * Lists the entries of one account with their debit and credit totals, for a period that the user
 * can change. `entries` holds the question (date type, begin and end), and both of its loaders add
 * the account to it. The filter handlers pass their changes to `entries.change`, and a tap on an
 * entry opens its detail page with the entry itself. Without an account nothing is loaded at the
 * start and the page leaves after entry.
 */
import { Component, computed, inject, input, viewChild, type OnInit } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { SignedAmountText } from '@app/components/finance/signed-amount';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { Funds } from '@app/core/finance/funds';
import { AskedList } from '@app/core/lists/asked-list';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import {
  boxLines,
  currentPeriod,
  formatFunds,
  toMinute,
  type FundsAccount,
  type FundsEntry,
  type FundsEntryTotals,
  type Period,
} from '@app/domain/finance/funds';
import { today } from '@app/domain/time/days';

/**
 * Taken from the parameter of `currentPeriod`, so the units here follow that function.
 */
type PeriodUnit = Parameters<typeof currentPeriod>[0];
/**
 * The key is also the name of the question's field that the button changes.
 */
type FilterButton = ListFilterButton & { key: keyof Period | 'dateType' };

/** What came in and went out on one account. */
@Component({
  selector: 'page-payment-list',
  imports: [
    IonFooter,
    ListContent,
    ListFilterBarComponent,
    LongList,
    PageHeader,
    SearchField,
    SignedAmountText,
  ],
  templateUrl: './payment-list.html',
  styleUrl: './payment-list.scss',
})
export class PaymentListPage implements OnInit {
  private readonly funds = inject(Funds);
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  private readonly bar = viewChild.required(ListFilterBarComponent);

  readonly accountId = input<FundsAccount['accountId']>();

  /**
   * Worked out once when the page is created, and used by both the first question and the default
   * dates of the buttons, so it must stand above them.
   */
  private readonly month = currentPeriod('month');
  protected readonly entries = new AskedList<FundsEntry, Period & { dateType: string }, FundsEntryTotals>({
    question: { dateType: 'check', beginTime: this.month.beginTime, endTime: today() },
    // The account is read at the time of the call, because inputs have no value yet while the
    // fields are being set up. It is spread in last and isn't part of the question.
    load: (question, pageNo) => this.funds.entries({ ...question, accountId: this.accountId() }, pageNo),
    totals: (question) => this.funds.entryTotals({ ...question, accountId: this.accountId() }),
  });

  /**
   * `onMenuChange` addresses the two dates by position, 0 for the begin and 1 for the end, so they
   * must stay first and in this order.
   */
  protected readonly filterButtons: FilterButton[] = [
    { type: 'date', title: '开始时间', key: 'beginTime', default: this.month.beginTime },
    { type: 'date', title: '结束时间', key: 'endTime', default: this.month.endTime },
    {
      type: 'menu',
      title: '统计单位',
      key: 'dateType',
      options: [
        { label: '当日', value: 'date' },
        { label: '当月', value: 'month', default: true },
        { label: '当年', value: 'year' },
      ],
    },
  ];
  /**
   * Before the totals have arrived, both amounts are formatted from undefined.
   */
  protected readonly totals = computed(() => {
    const totals = this.entries.totals();
    return {
      debit: formatFunds(totals?.totalDebitAmount),
      credit: formatFunds(totals?.totalCreditAmount),
    };
  });
  protected readonly boxLines = boxLines;
  protected readonly toMinute = toMinute;

  ngOnInit(): void {
    if (this.accountId()) void this.entries.renew();
  }

  ionViewDidEnter(): void {
    if (!this.accountId()) void this.leave({ fallback: 'AccountListPage' });
  }

  /**
   * The parts of the date are joined with hyphens: `['2024', '05', '01']` under the key
   * `beginTime` becomes `{ beginTime: '2024-05-01' }`.
   */
  protected onSelectChange({ target, value }: { target: FilterButton; value: string[] }): void {
    void this.entries.change({ [target.key]: value.join('-') });
  }

  /** A new unit sets both dates to the current day, month or year, whatever was chosen before. */
  protected onMenuChange({ value }: MenuChange<FilterButton>): void {
    const dateType = value as PeriodUnit;
    const period = currentPeriod(dateType);
    // The bar keeps its own values, so the new dates are written into it as well as into the
    // question.
    this.bar().setValue(0, period.beginTime);
    this.bar().setValue(1, period.endTime);
    // Unit and dates go into one change, so that no question combines the new unit with the old
    // dates.
    void this.entries.change({ dateType, ...period });
  }

  protected goNews(item: FundsEntry): Promise<void> {
    return this.pages.push('PaymentDetailPage', { item });
  }
}
