import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  signal,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { pickCheckers } from '@app/components/follow-up/pick';
import { AttachmentComponent } from '@app/components/files/attachment';
import { AttachmentConfig } from '@app/components/files/attachment-config';
import { UploadStatus } from '@app/components/files/attachment-item';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { doWithoutPhotos } from '@app/components/files/missing-photos';
import { FormPanel } from '@app/components/form/form-panel';
import { pickLocation } from '@app/components/map/pick';
import { PageHeader } from '@app/components/page/page-header';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { Customers } from '@app/core/customer/customers';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { fileUrlsToList } from '@app/core/server/server-files';
import { SysInfo } from '@app/core/server/sys-info';
import { soon } from '@app/core/server/transport';
import { Session } from '@app/core/session/session';
import { Dialogs } from '@app/core/ui/dialogs';
import { EditedRecord } from '@app/core/ui/edited-record';
import { beginsAnew, keepInHand } from '@app/core/ui/keep-in-hand';
import { Toasts } from '@app/core/ui/toasts';
import { notSent, Work } from '@app/core/ui/work';
import {
  goneText,
  type CustomerAggregate,
  type FollowUpRecord,
} from '@app/domain/customer/customer-aggregate';
import {
  changeOfFollowUp,
  followUpToChange,
  openPlanOf,
  placeColumns,
  toForm,
  withoutPlace,
  withPlace,
} from '@app/domain/follow-up/follow-up-form';
import { checkerFields, purposeFor } from '@app/domain/follow-up/planned-follow-ups';
import { splitNames } from '@app/domain/files/stored-names';
import { typedText } from '@app/domain/form/changes';
import { findRow, saysSame } from '@app/domain/server/records';
import { randomId } from '@app/domain/text/random-id';
import { today } from '@app/domain/time/days';
import { furtherFields, placeFields, visitFields, type ShownFollowUp } from './follow-up-fields';

/** The customer as the lists know him. With a `back_id`, this planned follow-up is the one to complete. */
interface FollowedCustomer {
  object_id?: string | null;
  objectId?: string | null;
  object_name?: string | null;
  longitude?: string | number | null;
  latitude?: string | number | null;
  back_id?: string | null;
}

/** What is looked at in a follow-up that was kept. */
interface KeptParts {
  ids: { followUp: string };
  /** The planned follow-up that it completes. */
  plan?: Partial<FollowUpRecord>;
  value: FollowUpRecord;
  sent?: FollowUpRecord;
  isChoosing: boolean;
  /** Its photos. */
  added: readonly { storedName?: string }[];
}

/** Records a follow-up, which completes the planned one if there is one, or shows and changes a follow-up. */
@Component({
  selector: 'page-customer-dynamic-follow-edit',
  imports: [AttachmentComponent, FormPanel, IonButton, IonContent, ListAttachmentComponent, PageHeader],
  templateUrl: './follow-up-form.html',
  providers: [Work],
})
export class CustomerDynamicFollowEditPage implements OnInit {
  private readonly customers = inject(Customers);
  private readonly dialogs = inject(Dialogs);
  private readonly page = inject(DestroyRef);
  private readonly pages = inject(PageOpener);
  private readonly followUps = inject(FollowUps);
  private readonly records = inject(CustomerRecords);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  private readonly leave = injectLeave();

  readonly customer = input<FollowedCustomer>();
  readonly type = input<'add' | 'alter' | 'check'>('add');
  /** The follow-up to show. */
  readonly back = input<Partial<FollowUpRecord>>();
  readonly customerData = input<CustomerAggregate>();
  /** Called after a save. */
  readonly callback = input<() => unknown>();

  protected readonly mode = linkedSignal(() => this.type());
  protected readonly isReadonly = computed(() => this.mode() === 'check');
  private readonly customerId = computed(() => this.customer()?.object_id ?? this.customer()?.objectId);

  /**
   * The ids of a new follow-up and the next one. They stay the same when a save is repeated, so that nothing is created
   * twice.
   */
  private readonly newIds = signal({ followUp: randomId(), next: randomId() });
  /** The stored follow-up that is shown, changed or completed, as the server knew it last; undefined for a new one. */
  private readonly stored = linkedSignal(() => this.back());
  private readonly edited = new EditedRecord(
    () => toForm({ back_id: this.newIds().followUp, ...this.back() }),
    placeColumns,
  );
  private readonly followUp = this.edited.value;

  /** A new follow-up begins with the customer that the opener has just loaded. A save loads him again anyway. */
  private readonly aggregate = new Latest(async () => {
    const shown = this.mode() === 'add' ? this.customerData() : undefined;
    const aggregate = shown ?? (await this.records.get(this.customerId()!));
    if (!aggregate) throw goneText;
    return aggregate;
  });
  private readonly checkers = new Latest(() => this.followUps.checkers());
  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  private readonly isJustDelivered = new Latest(() => this.customers.isJustDelivered(this.customerId()!));
  private delivery?: Promise<unknown>;
  /** Whether the form has begun with what the server holds. */
  private isLoaded = false;

  private readonly purpose = computed(() => {
    const leads = this.aggregate.value()?.presell_visitors;
    return leads && purposeFor(this.followUp(), leads, this.isJustDelivered.value());
  });
  protected readonly shown = computed((): ShownFollowUp => {
    const followUp = this.followUp();
    const { object_name } = this.customer() ?? {};
    // Visit reports hold only the whole address in one text, with the province in it.
    const isJoined = this.isReadonly() || !followUp.province;
    const location_address = followUp.location_address || (isJoined ? followUp.address : null);
    const back_purpose = (!this.isReadonly() && this.purpose()) || followUp.back_purpose;
    return { ...followUp, object_name, location_address, back_purpose };
  });

  protected readonly visitFields = computed(() => visitFields(this.baseData.value()));
  protected readonly placeFields = computed(() => placeFields(this.isReadonly()));
  protected readonly furtherFields = computed(() => furtherFields(this.followUp()));
  protected readonly images = computed(() => fileUrlsToList(this.followUp().img_urls, this.followUp()));
  protected readonly imgConfig = new AttachmentConfig({ includeImage: true, includeAtt: false, edit: true });

  constructor() {
    const isChanged = () => this.edited.isChanged() || this.imgConfig.isChanged();
    guardChanges(isChanged, { isStored: () => this.mode() === 'alter' });
    const newFor = () => {
      const customer = this.customerId();
      // An untouched form takes any copy for its customer, unless a certain plan was tapped: there may be another by now.
      const plan = (isChanged() && this.stored()?.back_id) || this.customer()?.back_id;
      return this.type() === 'add' && customer ? { customer, plan } : undefined;
    };
    // The ids come first, because restoring them resets the other parts.
    const { isChoosing, added } = this.imgConfig;
    const parts = { ids: this.newIds, plan: this.stored, ...this.edited.parts, isChoosing, added };
    keepInHand('followUp:open', newFor, isChanged, parts, (parts: KeptParts) => this.isDone(parts));
  }

  /**
   * Whether the follow-up that was in hand isn't needed any more, because an unanswered save has stored it. If it came
   * back, the next visit would be written over it.
   */
  private async isDone(kept: KeptParts): Promise<boolean> {
    const { ids, plan, value, sent, isChoosing, added } = kept;
    if (!sent) return false;
    await this.work.ended();
    const followUps = this.aggregate.value()?.presell_visitors_back;
    const stored = followUps && followUpToChange(followUps, ids.followUp, plan, sent);
    if (followUps && !stored?.real_back_time) return false;
    // The photos may have changed since that save, too.
    const photos = splitNames(stored?.img_urls);
    const isSent = ({ storedName = '' }) => photos.includes(storedName);
    const hasSame = !isChoosing && added.length === photos.length && added.every(isSent);
    const isStored = stored && saysSame(stored, { back_content: value.back_content });
    if (!isStored || !hasSame || typedText(sent) !== typedText(value))
      return beginsAnew(this.dialogs, this.page, '跟进');
    this.toasts.show('上次的跟进已保存');
    return true;
  }

  ngOnInit(): void {
    if (!this.customer()) return;
    void this.baseData.refresh();
    if (!this.isReadonly()) void this.load();
  }

  /** Loads the customer, with the planned follow-up that a new one completes. False if he hasn't come. */
  private async load(): Promise<boolean> {
    this.delivery = this.isJustDelivered.refresh();
    if (!this.checkers.value()) void this.checkers.refresh().then(() => this.fillGaps());
    if (!(await this.work.ask(this.aggregate.load))?.result) return false;
    this.isLoaded = true;
    const stored = this.findStored(this.aggregate.value()!.presell_visitors_back);
    if (stored) {
      this.stored.set(stored);
      this.edited.renew(toForm(stored));
    }
    this.fillGaps();
    const { back_id, img_urls } = this.followUp();
    this.imgConfig.prefix.set(back_id);
    this.imgConfig.imageUrls.set(img_urls);
    return true;
  }

  /** The follow-up that is shown or changed, or the plan that a new one completes. */
  private findStored(followUps: readonly FollowUpRecord[]): FollowUpRecord | undefined {
    const known = this.stored()?.back_id;
    const stored = known
      ? findRow(followUps, 'back_id', known)
      : openPlanOf(followUps, this.customer()?.back_id);
    // While a new follow-up was in hand, another one may have completed its plan, which has to stay, or an unanswered save
    // may have stored it, and planned the next one.
    const isOutdated = stored?.real_back_time || findRow(followUps, 'back_id', this.newIds().followUp);
    return this.mode() === 'add' && isOutdated ? undefined : stored;
  }

  /** Fills in the user and the default checkers, but only once the plan is known, because it may name others. */
  private fillGaps(): void {
    if (!this.isLoaded) return;
    const defaults = checkerFields(this.checkers.value()?.defaultChecker ?? []);
    this.edited.add({
      backer: this.session.user()?.extend.userName,
      ...(!this.followUp().checker && defaults),
    });
  }

  private async hasCheckers(): Promise<boolean> {
    const areKnown = await this.work.has(this.checkers);
    this.fillGaps();
    return areKnown;
  }

  protected change(changes: Partial<FollowUpRecord>): void {
    this.edited.change('location_address' in changes ? withPlace(this.followUp(), changes) : changes);
  }

  /** As a rule, users write down what they have just done, so today is filled in as the day. */
  protected finishTyping(): void {
    this.followUp.update((followUp) =>
      followUp.back_content && !followUp.real_back_time ? { ...followUp, real_back_time: today() } : followUp,
    );
  }

  protected async select(): Promise<void> {
    if (!(await this.hasCheckers())) return;
    const data = this.checkers.value()?.checker;
    if (!data?.length) return;
    const chosen = await pickCheckers(this.pages, { data, checker: this.followUp().checker_id });
    if (chosen) this.followUp.update((followUp) => ({ ...followUp, ...checkerFields(chosen) }));
  }

  protected async selectLocation(): Promise<void> {
    const { longitude, latitude } = this.customer() ?? {};
    const pick = await pickLocation(this.pages, { center: [longitude, latitude] });
    if (!pick) return;
    const [province, city, area, location_address, point] = pick;
    const place = { province, city, area, location_address, longitude: point?.lng, latitude: point?.lat };
    this.followUp.update((followUp) => (pick.length ? withPlace(followUp, place) : withoutPlace(followUp)));
  }

  protected async save(): Promise<void> {
    if (!this.customer()) return;
    // A second tap only shows that the save is still under way.
    if (this.work.isBusy()) return void (await this.work.ended());
    // On some phones, a tap on the button doesn't take the focus from the field.
    this.finishTyping();
    if (!this.isLoaded && !(await this.load())) return;
    if (!this.followUp().checker && !(await this.hasCheckers())) return;
    const { back_content, checker, is_continue_back, next_back_time } = this.followUp();
    if (back_content && !checker) return this.toasts.refuse('请填写检查人');
    if (is_continue_back === true && !next_back_time) return this.toasts.refuse('请填写下次跟进时间');
    const checkLogin = this.session.watchLogin();
    if (!(await this.hasPhotos(checkLogin))) return;
    if (!(await this.work.run((sending) => this.send(checkLogin, sending), '正在保存...', notSent))) return;
    this.toasts.show('保存成功', 2000);
    this.callback()?.();
    await this.leave();
  }

  private async send(checkLogin: () => void, sending: () => void): Promise<void> {
    if (this.delivery) await soon(this.delivery);
    checkLogin();
    await this.edited.save((over, unanswered) => {
      const build = (customer: CustomerAggregate) => {
        const stored = followUpToChange(
          customer.presell_visitors_back,
          this.newIds().followUp,
          this.stored(),
          unanswered,
        );
        const followUp = over(stored && toForm(stored));
        const back_id = stored?.back_id ?? this.newIds().followUp;
        const img_urls = this.imgConfig.mergeImages(stored?.img_urls);
        return changeOfFollowUp({
          customerId: this.customerId()!,
          followUp: { ...followUp, back_id, back_purpose: this.purpose(), img_urls },
          stored,
          customer,
          nextId: this.newIds().next,
        });
      };
      return this.records.change(this.customerId()!, build);
    }, sending);
  }

  /** A follow-up that has been checked can't be changed any more. */
  protected async alter(): Promise<void> {
    const isChecked = () => this.followUp().check_status === '已检查';
    if (!isChecked() && (await this.load()) && !isChecked()) this.mode.set('alter');
  }

  private async hasPhotos(checkLogin: () => void): Promise<boolean> {
    // The user may add more photos while the first ones are still being uploaded.
    while (this.imgConfig.status() === UploadStatus.Uploading) {
      const ended = () => this.imgConfig.ended().then(checkLogin);
      if (!(await this.work.ask(ended, '正在上传图片...', notSent))) return false;
    }
    return this.imgConfig.status() === UploadStatus.Success || doWithoutPhotos(this.dialogs);
  }
}
