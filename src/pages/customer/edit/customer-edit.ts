/*
 * Lets the user fill in a customer as a form and saves him as a new or a changed record. `edited`
 * holds the state: it starts from the stored customer or an empty new one, and typing, choices and
 * the place finder all write into it. Leaving a field normalises the phone number and carries a
 * new name over to the columns derived from it. Saving repeats that step, checks the required
 * fields, and only then sends, leaves the page and calls `callback`, in that order.
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { chooseForCustomer } from '@app/components/customer/customer-choices';
import { pickCustomerTag } from '@app/components/customer/pick';
import { FormPanel } from '@app/components/form/form-panel';
import { pickLocation } from '@app/components/map/pick';
import { PageHeader } from '@app/components/page/page-header';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { Regions } from '@app/core/map/regions';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import { Session } from '@app/core/session/session';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { notSent, Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { CustomerAggregate, InterestedCustomer } from '@app/domain/customer/customer-aggregate';
import { missingOfCustomer, rename } from '@app/domain/customer/customer-document';
import {
  changeOfCustomer,
  newCustomer,
  requiredOfCustomer,
  toEdited,
  withTag,
  type EditedCustomer,
} from '@app/domain/customer/edited-customer';
import { randomId } from '@app/domain/text/random-id';
import { phoneDigits } from '@app/domain/text/typed-text';
import { AddressBook } from '@app/phone/address-book';
import { identityFields, relationFields } from './customer-fields';
import { PlaceFinder } from '@app/components/map/place-finder';

/**
 * These columns describe one place together. They are given to `edited` as a group, and a change
 * to any of them by the user stops the finder.
 */
const placeColumns = ['province', 'city', 'area', 'location_address', 'longitude', 'latitude'] as const;

/** Creates a customer, or shows and changes the one in `customerData`. */
@Component({
  selector: 'page-customer-edit',
  imports: [FormPanel, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="type() === 'add' ? '新建客户' : '编辑客户'">
      @if (isReadonly()) {
        <ion-button slot="end" strong (click)="isReadonly.set(false)">修改</ion-button>
      } @else {
        <ion-button slot="end" strong (click)="save()">保存</ion-button>
      }
    </page-header>
    <ion-content color="light">
      @for (fields of groups(); track $index) {
        <form-panel
          class="card"
          [fields]="fields"
          [record]="customer()"
          [isReadonly]="isReadonly()"
          (changed)="change($event)"
          (left)="finishTyping()"
          (picked)="choose($event.key)"
          (acted)="choose($event.key)"
        />
      }
    </ion-content>
  `,
  // Narrow labels leave room for a whole phone number on a small phone with large letters.
  styles: 'form-panel { --label-width: 5em; }',
  providers: [Work],
})
export class CustomerEditPage implements OnInit {
  private readonly destroyRef = inject(DestroyRef);
  private readonly addressBook = inject(AddressBook);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly followUps = inject(FollowUps);
  private readonly records = inject(CustomerRecords);
  private readonly regions = inject(Regions);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  private readonly leave = injectLeave();

  readonly type = input<'add' | 'alter' | 'check'>('add');
  readonly customerData = input<CustomerAggregate>();
  readonly callback = input<(customer: InterestedCustomer) => unknown>();

  /**
   * The ids of a new customer and his plan. They stay the same when a save is repeated, so that nothing is created
   * twice.
   */
  private readonly newIds = { customer: randomId(), followUp: randomId() };
  /**
   * For 'add' any `customerData` is ignored. Whether this is undefined decides between creating
   * and changing throughout the class.
   */
  private readonly stored = computed(() =>
    this.type() === 'add' ? undefined : this.customerData()?.interested_customers[0],
  );
  /**
   * A function, since the inputs aren't set yet when the fields are initialised.
   */
  private readonly edited = new EditedRecord(() => {
    const stored = this.stored();
    return stored ? toEdited(stored) : newCustomer(this.newIds.customer);
  }, placeColumns);
  protected readonly customer = this.edited.value;
  /**
   * Follows `type`, but the button in the header can override it with false, which turns viewing
   * into editing without opening another page.
   */
  protected readonly isReadonly = linkedSignal(() => this.type() === 'check');
  /** The name from which the contact, the short name and the kind of certificate were last derived. */
  private readonly formerName = linkedSignal(() => this.stored()?.object_name ?? '');
  /**
   * A place that was found goes in through `add`, as the default maintainer does in `ngOnInit`,
   * whereas what the user enters himself goes through `change`.
   */
  private readonly finder = new PlaceFinder((place) => this.edited.add(place));

  private readonly crmConst = new Latest(() => this.sysInfo.getCrmConst());
  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  private readonly checkers = new Latest(() => this.followUps.checkers());
  /**
   * The fields receive the `Latest` objects and not their values, so the form can be built before
   * the code lists have come.
   */
  protected readonly groups = computed(() => [
    identityFields(this.crmConst, this.addressBook.isAvailable),
    relationFields(this.baseData, this.popedoms.isHasPopedom(PopedomCodes.Crm.SkipLevel)),
  ]);

  constructor() {
    // `isStored` is a function because the inputs are still unset in the constructor; it is
    // evaluated when the guard asks.
    guardChanges(this.edited.isChanged, { isStored: () => !!this.stored() });
  }

  ngOnInit(): void {
    // A customer whom nobody looks after is given to the user.
    this.edited.add({ maintenance_name: this.session.user()?.extend.userName });
    for (const answer of [this.crmConst, this.baseData, this.checkers]) void answer.refresh();
    // An existing customer has his own address looked up, while a new one starts from where the
    // phone is.
    void (this.stored() ? this.finder.findAddress(this.customer()) : this.finder.findPhone());
  }

  protected change(changes: Partial<EditedCustomer>): void {
    // The finder has to stop before the change is made, or a late answer could compete with what
    // the user has just entered. A change with `city` stops it, and one with only `mobile`
    // doesn't. The test is for the column and not its value, so clearing a column stops it too.
    if (placeColumns.some((column) => column in changes)) this.finder.stop();
    this.edited.change(changes);
  }

  protected finishTyping(): void {
    const { object_name, mobile } = this.customer();
    if (mobile) this.edited.change({ mobile: phoneDigits(mobile) });
    // Both sides treat a missing name as '', so a new customer without a name causes no renaming.
    // Once `formerName` is set, a second call finds equal names and returns, which is why `save`
    // and `choose` may call this freely.
    const [name, before] = [object_name ?? '', this.formerName()];
    if (name === before) return;
    this.customer.update((customer) => rename(customer, name, before));
    this.formerName.set(name);
  }

  /**
   * Serves the picker rows as well as the action buttons, since the template passes the key of the
   * row for both. Whatever isn't a tag or a location goes to `chooseForCustomer`.
   */
  protected async choose(row: keyof EditedCustomer): Promise<void> {
    if (row === 'customerTag') {
      const tag = await pickCustomerTag(this.pages, { customer: this.customer() });
      if (tag) this.customer.update((customer) => withTag(customer, tag));
    } else if (row === 'location_address') {
      const { longitude, latitude } = this.customer();
      const pick = await pickLocation(this.pages, { center: [longitude, latitude] });
      if (!pick) return;
      // Stopped only after a place has been picked, so that cancelling lets the finder go on. It
      // must happen before the wait for `read`, during which the finder could otherwise still
      // deliver its own place.
      this.finder.stop();
      const place = await this.finder.read(pick);
      this.edited.change(place);
    } else {
      await chooseForCustomer(this.pages, this.customer, row);
      // The choice may have brought another name or phone number, which needs the same treatment
      // as a typed one.
      this.finishTyping();
    }
  }

  protected async save(): Promise<void> {
    // On some phones, a tap on the button doesn't take the focus from the field.
    this.finishTyping();
    // Read after `finishTyping`, so that the checks see the normalised phone number and the
    // renamed columns.
    const customer = this.customer();
    // If the lookup fails, the city counts as having no counties, and the save goes on instead of
    // breaking off with an error.
    const hasCounties = await this.regions.hasCounties(customer.city).catch(() => false);
    const missing = missingOfCustomer(this.groups().flat(), customer, requiredOfCustomer, hasCounties);
    if (missing.length) return this.toasts.refuse(`${missing.join(',')} 是必填项,请填写完整后保存`);
    // The length is that of the number after `phoneDigits`, so separators which that removes don't
    // count. A missing number is refused as well, because undefined isn't 11.
    if (customer.mobile?.length !== 11) return this.toasts.refuse('请输入正确的手机号码', 1000);
    const saved = await this.work.run((sending) => this.send(sending), '保存中...', notSent);
    // For a new customer, `callback` may open another page. A user who has left this one meanwhile must not be taken
    // there.
    if (!saved || (this.type() === 'add' && this.destroyRef.destroyed)) return;
    // `callback` comes after the leaving has finished, so a page that it opens isn't the one that
    // gets closed. If the save brought no result, it receives the customer as he was read before
    // sending.
    await this.leave({ fallback: 'CustomerIndexPage' });
    this.callback()?.(saved.result ?? customer);
  }

  private send(sending: () => void): Promise<InterestedCustomer | undefined> {
    const plan = { backId: this.newIds.followUp, checkers: this.checkers.value() };
    const { object_id } = this.customer();
    // The record to send is put together in `build`, which the record service calls, with the
    // stored aggregate if it has one. `over` lays the user's edits over that version instead of
    // the one that the page was opened with. `changeOfCustomer` gets both versions, the one passed
    // to `build` and the one from the input.
    return this.edited.save((over, unanswered) => {
      const build = (stored?: CustomerAggregate) => {
        const customer = over(stored && toEdited(stored.interested_customers[0]));
        return changeOfCustomer(customer, plan, stored, this.stored());
      };
      // Both ways use the id in the form. For a new customer it comes from `newIds`, so a repeated
      // attempt names the same record.
      return this.stored()
        ? this.records.change(object_id, build)
        : this.records.create(object_id, !!unanswered, build);
    }, sending);
  }
}
