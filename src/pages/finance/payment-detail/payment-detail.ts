/*
 * Shows a single account entry that was handed over by the opener, without asking the server for
 * it again. `facts` turns the entry into label and value pairs, which the template lists under a
 * heading with the name, document type and signed amount. Without an entry the card area stays
 * empty and the page leaves as soon as it has been entered.
 */
import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { SignedAmountText } from '@app/components/finance/signed-amount';
import { PageHeader } from '@app/components/page/page-header';
import { ValueRow } from '@app/components/text/value-row';
import { injectLeave } from '@app/core/navigation/page-opener';
import { formatFunds, toMinute, type FundsEntry } from '@app/domain/finance/funds';

/** One entry of an account, as it stood in the list. */
@Component({
  selector: 'page-payment-detail',
  imports: [IonContent, PageHeader, SignedAmountText, ValueRow],
  template: `
    <page-header title="资金查询" />
    <ion-content color="light">
      @if (item(); as entry) {
        <section class="card head">
          <h2>{{ entry.objectName }}</h2>
          <p>{{ entry.documentType }}<signed-amount [entry]="entry" /></p>
        </section>
        <section class="card">
          @for (fact of facts(); track fact.label) {
            <value-row [label]="fact.label">{{ fact.value }}</value-row>
          }
        </section>
      }
    </ion-content>
  `,
  styles: `
    .head {
      padding: 16px;
    }

    h2 {
      margin: 0;
      font-size: 1.125rem;
      font-weight: 600;
      overflow-wrap: anywhere;
    }

    p {
      display: flex;
      justify-content: space-between;
      gap: 12px;
      margin: 8px 0 0;
      color: var(--ion-color-medium);
    }
  `,
})
export class PaymentDetailPage {
  private readonly leave = injectLeave();

  readonly item = input<FundsEntry>();

  /**
   * The order here is the order on the screen. The template tracks the rows by `label`, so labels
   * have to stay different from one another.
   */
  protected readonly facts = computed(() => {
    // The empty object lets the list be built without an entry; the values that are copied
    // directly are then undefined.
    const entry = this.item() ?? {};
    return [
      { label: '余额：', value: formatFunds(entry.accountBalance) },
      { label: '单据编号：', value: entry.documentNo },
      { label: '单据时间：', value: toMinute(entry.documentTime) },
      { label: '站点：', value: entry.stationName },
      { label: '款项类型：', value: entry.amountTypeMeaning },
      { label: '账户名称：', value: entry.accountName },
      { label: '账户类型：', value: entry.accountTypeMeaning },
      { label: '银行账号：', value: entry.accountNo },
      { label: '摘要：', value: entry.summary },
    ];
  });

  /**
   * This waits until the page has been entered, when the input has long been set if the opener
   * gave one.
   */
  ionViewDidEnter(): void {
    if (!this.item()) void this.leave({ fallback: 'AccountListPage' });
  }
}
