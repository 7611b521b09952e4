/*
 * Holds one lead as an edited record and saves it as a change to its customer's record, where
 * leads are rows. `mode` starts from `type` and decides whether the form is read-only; it switches
 * to changing only after the stored lead has been loaded. Saving, losing and deleting all end in
 * `send`, which reports, leaves and then calls the opener back. Winning sends no change to the
 * lead but hands it on, with the customer, for a contract.
 */
import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ellipsisHorizontal, happyOutline, sadOutline } from 'ionicons/icons';
import { confirmCustomer } from '@app/components/customer/pick';
import { FormPanel } from '@app/components/form/form-panel';
import { PageHeader } from '@app/components/page/page-header';
import { pickColour, pickVehicleModel } from '@app/components/vehicle/pick';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import { Dialogs } from '@app/core/ui/dialogs';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { notSent, Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { CustomerBaseData } from '@app/domain/customer/code-lists';
import {
  changeOf,
  storedRow,
  type CustomerAggregate,
  type IntentionClue,
  type InterestedCustomer,
} from '@app/domain/customer/customer-aggregate';
import {
  changeOfLead,
  requiredOfLead,
  toEditedLead,
  withModel,
  type EditedLead,
} from '@app/domain/lead/edited-lead';
import { fitsLevel } from '@app/domain/lead/intent-window';
import { missingFields, requiredMessage } from '@app/domain/form/form-field';
import { findRow } from '@app/domain/server/records';
import { randomId } from '@app/domain/text/random-id';
import { leadFields } from './lead-fields';

/** Shows or changes one lead of a customer, or adds a new one. From here a lead is also won or lost. */
@Component({
  selector: 'page-customer-intention-clue-detail',
  imports: [FormPanel, IonButton, IonContent, IonFooter, IonIcon, IonToolbar, PageHeader],
  templateUrl: './customer-intention-clue-detail.html',
  styleUrl: './customer-intention-clue-detail.scss',
  providers: [Work],
})
export class CustomerIntentionClueDetailPage implements OnInit {
  private readonly dialogs = inject(Dialogs);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly followUps = inject(FollowUps);
  private readonly records = inject(CustomerRecords);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  /** Gives back a customer and a lead when the opener is to make a contract of them. */
  readonly leave = injectLeave<{ customer: Partial<InterestedCustomer>; clue: EditedLead }>();

  readonly clue = input<EditedLead>({});
  readonly customer = input<Partial<InterestedCustomer>>();
  readonly customerData = input<CustomerAggregate>();
  readonly baseData = input<CustomerBaseData>();
  readonly type = input<'add' | 'check' | 'alter'>('check');
  /**
   * Called after a deletion as well as after a save, each time when the page has already been
   * left.
   */
  readonly callback = input<(saved?: InterestedCustomer) => unknown>();

  /**
   * Can be switched to 'alter' by hand, while `type` keeps telling how the page was opened.
   * `saveData` still needs that to know a new lead.
   */
  private readonly mode = linkedSignal(() => this.type());
  protected readonly isReadonly = computed(() => this.mode() === 'check');
  protected readonly edited = new EditedRecord(() =>
    toEditedLead(this.clue(), this.customer(), this.type() === 'add'),
  );
  protected readonly lead = this.edited.value;
  /**
   * The prompt goes into a copy, so it doesn't get into `lead` or a save.
   */
  protected readonly shown = computed(() => {
    const lead = this.lead();
    return this.isReadonly() ? { ...lead, vehicle_vno: lead.vehicle_vno || '点击选择' } : lead;
  });
  /**
   * '20' becomes 20. A missing result gives NaN and null gives 0, and neither matches the 10 and
   * 20 that `choose` looks for.
   */
  protected readonly result = computed(() => Number(this.lead().visit_result));

  /**
   * A new lead stays in the mode 'add', so `isStored` holds only while an existing lead is being
   * changed.
   */
  protected readonly close = guardChanges(this.edited.isChanged, { isStored: () => this.mode() === 'alter' });
  /** The lead as the server holds it now. */
  private readonly stored = new Latest(async () => {
    const { object_id, visitor_no } = this.lead();
    const aggregate = await this.records.get(object_id ?? '');
    const clue = storedRow(aggregate?.presell_visitors ?? [], 'visitor_no', visitor_no);
    // Loading also renews the edited record, so changes start from the server's row and not from
    // the copy the opener passed.
    this.edited.renew(toEditedLead(clue, aggregate?.interested_customers[0]));
    return clue;
  });
  private readonly latestBaseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  /**
   * Freshly loaded lists win over those from the opener. With neither, the object is empty and
   * `leadFields` leaves out the rows that depend on them.
   */
  private readonly lists = computed(() => this.latestBaseData.value() ?? this.baseData() ?? {});
  protected readonly fields = computed(() => leadFields(this.lists(), this.isReadonly()));
  private readonly checkers = new Latest(() => this.followUps.checkers());
  /**
   * The ids of a new lead and its plan. They stay the same when a save is repeated, so that nothing is created twice.
   */
  private readonly newIds = { lead: randomId(), followUp: randomId() };
  /** The reason and summary of a loss. After a save that failed, they needn't be typed again. */
  private loss: Pick<IntentionClue, 'reason' | 'self_opinion'> = {};

  protected readonly moreIcon = ellipsisHorizontal;
  protected readonly wonIcon = happyOutline;
  protected readonly lostIcon = sadOutline;

  /** Without these lists, required rows would be missing from the form, so a failed request is repeated. */
  ionViewWillEnter(): void {
    this.latestBaseData.retry();
  }

  ngOnInit(): void {
    // Only a page opened read-only can reach `choose` with a lead that must be loaded before it is
    // changed.
    if (this.isReadonly()) this.stored.prepare();
    void this.latestBaseData.refresh();
    void this.checkers.refresh();
  }

  /**
   * With the result 10 or 20 the lead can only be deleted. Otherwise it can be changed too, but
   * the mode stays as it is unless the stored lead has arrived.
   */
  protected async choose(): Promise<void> {
    const actions = [10, 20].includes(this.result()) ? ['删除'] : ['修改', '删除'];
    const action = await this.dialogs.insist('选择', ...actions, '取消');
    if (action === '修改' && (await this.work.ask(this.stored.load))?.result) this.mode.set('alter');
    if (action === '删除') await this.remove();
  }

  /**
   * Serves both picker rows: the colour has its own branch, and any other key opens the choice of
   * a model. Closing a picker without an answer leaves the lead unchanged.
   */
  protected async pick(key: keyof EditedLead): Promise<void> {
    const lead = this.lead();
    if (key === 'vehicle_color') {
      const vehicle_color = await pickColour(this.pages, {
        level: ['dataId', 'parentId'],
        data: this.lists().vehicleColor?.map((colour) => ({ ...colour })),
        value: [lead.vehicle_color ?? ''],
      });
      // An empty text is written as well; only an answer that isn't text leaves the colour alone.
      if (typeof vehicle_color === 'string') this.lead.update((lead) => ({ ...lead, vehicle_color }));
      return;
    }
    const model = await pickVehicleModel(this.pages, {
      vehicleStrain: lead.vehicle_strain ?? '',
      keyword: lead.short_name_vno ?? '',
      vehicleVno: lead.vehicle_vno ?? '',
    });
    if (model?.vehicle_vno) this.lead.update((lead) => withModel(lead, model));
  }

  /**
   * A purchase date outside the range of the level is allowed, but only after the user confirms
   * it. With one of the two missing there is nothing to compare. `lose` calls `saveData` directly,
   * so this question isn't asked for a loss.
   */
  protected async save(): Promise<void> {
    const { plan_purchase_time: day, intent_level: level } = this.lead();
    if (day && level && !fitsLevel(level, day)) {
      const question = '您填写的预购日期不在意向级别范围内';
      if ((await this.dialogs.ask('是否保存？', question, '返回编辑', '保存')) !== '保存') return;
    }
    await this.saveData();
  }

  /**
   * Tells the user what is missing as well as giving the answer, so callers simply stop when it is
   * false.
   */
  private isComplete(): boolean {
    const missing = missingFields(this.fields(), this.lead(), requiredOfLead);
    if (missing.length) this.toasts.refuse(requiredMessage(missing), 2000);
    return !missing.length;
  }

  /**
   * An ordinary save passes no `loss`. For a lost lead it holds the result '20', the reason and
   * the summary.
   */
  private async saveData(loss: Partial<IntentionClue> = {}): Promise<void> {
    // If the lists fail to load, the missing fields are named all the same.
    if (!(await this.work.settled(this.latestBaseData))) return;
    if (!this.isComplete()) return;
    // The default applies only when the lead has no number. One drawn by the opener is kept, so
    // its callback can find the lead again.
    const { object_id, visitor_no = this.newIds.lead } = this.lead();
    // The row of a new lead is normally absent. It is there if an earlier attempt did reach the
    // server, and then the change is worked out against it.
    const find = this.type() === 'add' ? findRow : storedRow;
    const save = (sending: () => void) =>
      this.edited.save(
        (over) =>
          this.records.change(object_id ?? '', (stored) => {
            // The comparison uses the record handed to this function, not the one the page was
            // opened with.
            const before = find(stored.presell_visitors, 'visitor_no', visitor_no);
            const lead = over(before && toEditedLead(before, this.customer()));
            // The order counts: `loss` replaces the same fields of the lead, and the number comes
            // last so that neither can replace it.
            const known = { ...lead, ...loss, visitor_no };
            const plan = { backId: this.newIds.followUp, checkers: this.checkers.value() };
            return changeOfLead(known, plan, stored, before);
          }),
        sending,
      );
    await this.send('保存成功', save, '正在保存...', notSent);
  }

  /**
   * Sends just the ids and the DELETE code, so neither the edited values nor a check for
   * completeness matter here.
   */
  private remove(): Promise<void> {
    const { visitor_id, visitor_no } = this.lead();
    const customerId = this.customer()?.object_id ?? visitor_id ?? '';
    const change = changeOf(customerId, { presell_visitors: [{ visitor_id, visitor_no, opCode: 'DELETE' }] });
    return this.send('删除成功', () => this.records.save(change));
  }

  private async send(
    message: string,
    save: (sending: () => void) => Promise<InterestedCustomer | undefined>,
    text?: string,
    whenGivenUp?: string,
  ): Promise<void> {
    const saved = await this.work.run(save, text, whenGivenUp);
    // Without an answer the page stays open with everything that was entered, ready for another
    // attempt.
    if (!saved) return;
    this.toasts.show(message, text ? 2000 : 3000);
    // The callback may open the next page, as the lead list does for a new lead, so this one is
    // left before it runs.
    await this.leave();
    this.callback()?.(saved.result);
  }

  /** Contracts are made with counterparties only, so a customer who isn't one yet is made one first. */
  protected async win(): Promise<void> {
    if (!this.popedoms.permit(PopedomCodes.Contract.NewDocuments, '新建合同')) return;
    const clue = this.lead();
    const answer = await this.work.ask(() => this.records.isCounterparty(clue.object_id ?? ''));
    if (!answer) return;
    const { plan_back_time } = clue;
    // The customer's own remark wins, and the lead's is used only when that is empty. The planned
    // day comes from the lead.
    const customer = { ...this.customer(), plan_back_time, remark: this.customer()?.remark || clue.remark };
    // For a counterparty the opener gets both records and carries on. Otherwise the customer is
    // confirmed first, this page is left without a value, and the contract opens on the root page.
    if (answer.result) return this.leave({ value: { customer, clue } });
    const counterparty = await confirmCustomer(this.pages, { customer });
    if (!counterparty) return;
    await this.leave();
    await this.pages.pushOnRoot('ContractDetailPage', { customer: counterparty, clue });
  }

  /**
   * Completeness is checked before the reason is asked, or the user would type both texts only to
   * have `saveData` refuse the lead.
   */
  protected async lose(): Promise<void> {
    if (!this.isComplete()) return;
    await this.pages.push('CustomerCommentPage', {
      typed: this.loss,
      callback: (loss: typeof this.loss) => {
        this.loss = loss;
        // '20' marks the loss; for a lead with this result `choose` offers only deletion.
        void this.saveData({ visit_result: '20', ...loss });
      },
    });
  }
}
