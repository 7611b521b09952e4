/*
 * Lists the dealership's accounts with their ending balances, narrowed down by a keyword and
 * loaded page by page. The first load starts once Angular has initialised the page. A tapped
 * account is handed on as a whole row, so the detail page can show it without asking the server
 * again.
 */
import { Component, inject, signal, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { FundsTabs } from '@app/components/finance/funds-tabs';
import { FundsTotalsCard } from '@app/components/finance/funds-totals';
import { ListContent } from '@app/components/page/list-content';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { Funds } from '@app/core/finance/funds';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { currentPeriod, endingBalance, formatFunds, type FundsAccount } from '@app/domain/finance/funds';

/** The balances of the dealership's accounts: of each one, or of all together. */
@Component({
  selector: 'page-account-list',
  imports: [FundsTabs, FundsTotalsCard, IonContent, ListContent, LongList, PageHeader, SearchField],
  templateUrl: './account-list.html',
  styleUrl: './account-list.scss',
})
export class AccountListPage implements OnInit {
  private readonly funds = inject(Funds);
  private readonly pages = inject(PageOpener);

  protected readonly showSummary = signal(false);
  /**
   * Read once when the page is created, so it does not move on while the page stays open.
   */
  protected readonly firstDay = currentPeriod('month').beginTime;
  protected readonly accounts = new AskedList<FundsAccount>({
    question: { keyword: '' },
    load: ({ keyword }, pageNo) => this.funds.accounts(keyword, pageNo),
    idOf: ({ accountId }) => accountId,
  });

  ngOnInit(): void {
    void this.accounts.renew();
  }

  /**
   * The detail page derives its ending balance with the same two functions, so both pages show the
   * same figure for a row.
   */
  protected balanceOf(account: FundsAccount): string {
    return formatFunds(endingBalance(account));
  }

  protected goNews(item: FundsAccount): Promise<void> {
    return this.pages.push('ListDetailPage', { item });
  }
}
