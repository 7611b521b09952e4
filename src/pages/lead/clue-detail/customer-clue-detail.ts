/*
 * Loads a lead by its number, then the customer that the lead names, and keeps both beside the
 * lead's follow-ups for three tabs. The computed facts are rebuilt from whatever has arrived, so
 * the customer or the code lists may come later than the lead. The lead and its follow-ups are
 * requested on every entry, the code lists at creation and again only when a loss reason is needed
 * and none is there. The menu leads on to the forms or closes the lead, and a successful close
 * leaves the page.
 */
import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ellipsisHorizontal } from 'ionicons/icons';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { RecordTitle } from '@app/components/page/record-title';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { CustomerClueBackItemComponent } from '@app/components/follow-up/customer-clue-back-item';
import { FactGrid } from '@app/components/text/fact-grid';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { Leads } from '@app/core/lead/leads';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { leadFacts, usageFacts, vehicleFacts } from '@app/domain/lead/lead-facts';
import { mayPlan, type ClueBack } from '@app/domain/follow-up/lead-follow-up';
import { findRow } from '@app/domain/server/records';

/**
 * Shown when the lead isn't found in the customer's record, and when there are no loss reasons to
 * choose from.
 */
const noData = '暂无符合条件的数据';

/**
 * One lead with its customer and its follow-ups. From here the user plans another follow-up, or changes or gives up the
 * lead.
 */
@Component({
  selector: 'page-customer-clue-detail',
  imports: [
    AnswerView,
    CustomerClueBackItemComponent,
    FactGrid,
    IonButton,
    IonContent,
    IonIcon,
    IonToolbar,
    PageHeader,
    RecordTitle,
    TabBarComponent,
  ],
  templateUrl: './customer-clue-detail.html',
  styleUrl: './customer-clue-detail.scss',
})
export class CustomerClueDetailPage implements OnInit {
  private readonly dialogs = inject(Dialogs);
  private readonly followUps = inject(FollowUps);
  private readonly leads = inject(Leads);
  private readonly pages = inject(PageOpener);
  private readonly records = inject(CustomerRecords);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();
  private readonly leave = injectLeave();
  protected readonly moreIcon = ellipsisHorizontal;

  readonly visitorNo = input('');

  protected readonly clue = new Latest(async () => {
    const clue = await this.leads.get(this.visitorNo());
    // The customer can be requested only after the lead has named one, so this loader starts that
    // second request itself. It doesn't wait for it: the lead shows at once, and a failing
    // customer request doesn't fail the lead.
    this.customerId = clue.visitorId;
    if (this.customerId) void this.customer.refresh();
    return clue;
  });
  /**
   * The `clue` loader sets this before it refreshes `customer`, whose request relies on that order
   * when it asserts that the id is there.
   */
  private customerId?: string | null;
  protected readonly customer = new Latest(() => this.records.overview(this.customerId!));
  protected readonly clueBacks = new Latest(() => this.followUps.ofLead(this.visitorNo()));
  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());

  protected readonly tabItems = [
    { key: 'base', title: '线索信息' },
    { key: 'vehicle', title: '意向车型' },
    { key: 'backs', title: '跟进信息' },
  ];
  protected readonly currentTabKey = signal<TabKey>('base');
  protected readonly showBaseMore = signal(false);

  /**
   * A customer without a city, with the area 城关区 and the lead address 东路1号, gives "暂未填写城市 城关区
   * 东路1号". Until the customer is there, the lead's address stands alone.
   */
  protected readonly place = computed(() => {
    const address = this.clue.value()?.visitorAddress ?? '';
    const customer = this.customer.value();
    if (!customer) return address;
    const { city, area } = customer;
    return `${city || '暂未填写城市'} ${area || '暂未填写地区'} ${address}`;
  });
  protected readonly facts = computed(() => {
    const lead = this.clue.value();
    return lead && leadFacts(lead, this.baseData.value());
  });
  /**
   * The usage facts follow the vehicle facts only while `showBaseMore` is set. Before the lead is
   * there, the result is undefined rather than an empty list.
   */
  protected readonly vehicle = computed(() => {
    const lead = this.clue.value();
    return (
      lead && [...vehicleFacts(lead, this.baseData.value()), ...(this.showBaseMore() ? usageFacts(lead) : [])]
    );
  });
  /**
   * Open means a result of 0, 30 or none: null counts as 0 and '30' as 30, while '20' gives false.
   * Before the lead has loaded there is no `visitorNo`, so the answer is false then too.
   */
  protected readonly isOpen = computed(() => {
    const { visitorNo, visitResult } = this.clue.value() ?? {};
    return !!visitorNo && [0, 30].includes(Number(visitResult ?? 0));
  });

  ngOnInit(): void {
    // Without a number there is no lead to ask for, so the user is sent to the lead list instead.
    if (this.visitorNo()) void this.baseData.refresh();
    else void this.leave({ fallback: 'CustomerClueListPage' });
  }

  /** Loads the lead again whenever the user comes back, because another page may have changed it. */
  ionViewWillEnter(): void {
    if (!this.visitorNo()) return;
    // The first follow-up may just have been planned, so nobody reads meanwhile that there is none.
    if (this.clueBacks.empty()) this.clueBacks.forget();
    // The customer needs no call of its own here, because the `clue` loader refreshes it.
    void this.clueBacks.refresh();
    void this.clue.refresh();
  }

  protected async showActionMenu(): Promise<void> {
    // The follow-ups tell whether another one may be planned. When they fail to load, the rest of the menu still works.
    if (!(await this.work.settled(this.clueBacks))) return;
    const followUps = this.clueBacks.value();
    const additions = followUps && mayPlan(followUps) ? ['新增跟进'] : [];
    // The offered texts are also the case labels, so a wording changed here must change in its
    // case too. 取消 has no case and just closes the menu.
    switch (await this.dialogs.offer(undefined, ...additions, '编辑详情', '不再跟进', '取消')) {
      case '新增跟进':
        return this.pages.push('CustomerClueBackAddPage', {
          visitorNo: this.visitorNo(),
          visitor: this.clue.value(),
        });
      case '编辑详情':
        return this.edit();
      case '不再跟进':
        return this.giveUp();
    }
  }

  /** The form needs the lead as it stands in the customer's record, which has other columns than `clue`. */
  private async edit(): Promise<void> {
    const answer = await this.work.ask(() => this.records.get(this.clue.value()?.visitorId ?? ''));
    if (!answer) return;
    const customerData = answer.result;
    // The lead may be absent from the customer's record. Then a notice is shown and no form opens.
    const clue = findRow(customerData?.presell_visitors ?? [], 'visitor_no', this.visitorNo());
    if (!clue) return this.toasts.show(noData);
    await this.pages.push('CustomerIntentionClueDetailPage', {
      type: 'alter',
      clue,
      customer: customerData!.interested_customers[0],
      customerData,
    });
  }

  /**
   * 终止 ends the lead without a reason, 失败 asks for one first, and both go through `close`. Any
   * other answer changes nothing, and neither does a loss for which no reason was chosen.
   */
  private async giveUp(): Promise<void> {
    const question = '确定不再跟进该线索了吗？';
    const answer = await this.dialogs.ask('不再跟进', question, '取消', '失败', '终止');
    if (answer === '终止') await this.close(() => this.leads.end(this.visitorNo()));
    if (answer !== '失败') return;
    const reason = await this.askForReason();
    if (reason) await this.close(() => this.leads.lose(this.visitorNo(), reason));
  }

  /**
   * Takes the reasons from the code lists and requests those again only when they hold none. The
   * result is undefined if that request brings nothing, if the list is still empty, or if the user
   * doesn't confirm.
   */
  private async askForReason(): Promise<string | undefined> {
    const isKnown = !!this.baseData.value()?.reason?.length;
    if (!isKnown && !(await this.work.ask(this.baseData.load))?.result) return undefined;
    const reasons = this.baseData.value()?.reason ?? [];
    if (!reasons.length) {
      this.toasts.show(noData);
      return undefined;
    }
    const { button, choice } = await this.dialogs.askForOne({ header: '失败原因' }, reasons, '取消', '确定');
    // `choice` is an index into the reasons. Confirming without a choice takes the first one.
    return button === '确定' ? reasons[choice ?? 0] : undefined;
  }

  /** After a failure the lead is loaded again, because the server may have closed it all the same. */
  private async close(end: () => Promise<void>): Promise<void> {
    const done = await this.work.run(end);
    if (!done) return void this.clue.refresh();
    await this.leave({ fallback: 'CustomerClueListPage' });
  }

  protected goClueBackDetail(clueBack: ClueBack): Promise<void> {
    return this.pages.push('CustomerClueBackDetailPage', { clueBack });
  }

  /**
   * While the customer is still missing, the next page gets a record with nothing but the id.
   * Without an id nothing opens.
   */
  protected goCustomerDetail(): void {
    if (!this.customerId) return;
    const customer = this.customer.value() ?? { object_id: this.customerId };
    void this.pages.push('CustomerDetailPage', { customer });
  }
}
