/*
 * Shows one account from the row that the list hands over and loads nothing itself, so the figures
 * are those of the list. Amounts and facts are computed from that row. A page entered without an
 * account id leaves again; otherwise the id leads on to the payments.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { chevronForward } from 'ionicons/icons';
import { AmountLines } from '@app/components/finance/amount-lines';
import { LightIcon } from '@app/components/page/light-icon';
import { PageHeader } from '@app/components/page/page-header';
import { ValueRow } from '@app/components/text/value-row';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { endingBalance, formatFunds, type FundsAccount } from '@app/domain/finance/funds';

/** One of the dealership's accounts, as it stood in the list. */
@Component({
  selector: 'page-list-detail',
  imports: [AmountLines, IonContent, LightIcon, PageHeader, ValueRow],
  templateUrl: './list-detail.html',
  styleUrl: './list-detail.scss',
})
export class ListDetailPage {
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  protected readonly arrow = chevronForward;

  readonly item = input<FundsAccount>();

  protected readonly amounts = computed(() => {
    // The empty object lets the four labels appear without an account; the formatter then gets
    // undefined amounts.
    const account = this.item() ?? {};
    return [
      { label: '期初余额：', value: formatFunds(account.beginningBalance) },
      { label: '本期支出：', value: formatFunds(account.debitAmount) },
      { label: '本期存入：', value: formatFunds(account.creditAmount) },
      { label: '期末余额：', value: formatFunds(endingBalance(account)) },
    ];
  });
  protected readonly facts = computed(() => {
    const account = this.item();
    return [
      { label: '支出笔数：', value: account?.debitCount },
      { label: '存入笔数：', value: account?.creditCount },
      { label: '开户银行：', value: account?.bankName },
    ];
  });

  /**
   * The check covers both a missing row and a row without an id.
   */
  ionViewDidEnter(): void {
    if (!this.item()?.accountId) void this.leave({ fallback: 'AccountListPage' });
  }

  protected goNews(): Promise<void> {
    // The assertion relies on `ionViewDidEnter`, which sends a page without an account away.
    return this.pages.push('PaymentListPage', { accountId: this.item()!.accountId });
  }
}
