import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { CustomerRecords } from '@app/core/customer/customer-records';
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
import {
  goneText,
  type CustomerAggregate,
  type CustomerChange,
  type CustomerDocument,
  type InterestedCustomer,
} from '@app/domain/customer/customer-aggregate';
import { customerIdOf, gapsOf, type NamedCustomer } from '@app/domain/customer/customer-completion';
import { customerDocument, missingOfCustomer, rename } from '@app/domain/customer/customer-document';
import type { RelatedObject } from '@app/domain/customer/customer-list-row';
import { randomId } from '@app/domain/text/random-id';
import { isMobile, phoneDigits } from '@app/domain/text/typed-text';
import { AddressBook } from '@app/phone/address-book';
import { FormPanel } from '../form/form-panel';
import { PageHeader } from '../page/page-header';
import { chooseForCustomer } from './customer-choices';
import { recordFields, requiredLabels } from './customer-record-fields';

/**
 * Completes the stored record of a customer, or creates one, so that contracts can be made with him. Saves it, makes
 * the customer a counterparty and gives this counterparty.
 */
@Component({
  selector: 'confirm-customer-information',
  imports: [FormPanel, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="isContract() ? '新建客户档案' : '完善客户信息'">
      <ion-button slot="start" (click)="close()">关闭</ion-button>
      <ion-button slot="end" strong (click)="save()">确定</ion-button>
    </page-header>
    <ion-content color="light">
      @if (isOpen()) {
        <form-panel
          class="card"
          [fields]="fields()"
          [record]="record()"
          (changed)="edited.change($event)"
          (left)="setLinkman()"
          (picked)="choose($event.key)"
          (acted)="choose($event.key)"
        />
      }
    </ion-content>
  `,
  styles: 'form-panel { --label-width: 5em; }',
  providers: [Work],
})
export class ConfirmCustomerInformationComponent implements OnInit {
  private readonly pages = inject(PageOpener);
  private readonly records = inject(CustomerRecords);
  private readonly regions = inject(Regions);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  readonly leave = injectLeave<RelatedObject>();

  /** The customer, or a contract or lead that names one. This object isn't changed. */
  readonly customer = input<NamedCustomer>({});
  /** Whether a customer is created for a contract, instead of a stored one being completed. */
  readonly isContract = input(false);
  /** The customer is a company under whose name others run their vehicles. Such a company has no maintainer. */
  readonly isBelongToSupplier = input(false);

  protected readonly edited = new EditedRecord<Partial<InterestedCustomer>>(
    () => ({}),
    ['province', 'city', 'area'],
  );
  protected readonly record = this.edited.value;
  protected readonly close = guardChanges(this.edited.isChanged, { isStored: () => this.isSave });
  /** False until a stored customer has been loaded. */
  protected readonly isOpen = signal(false);
  /** Whether the server has stored the customer. */
  private isSave = false;
  /** The id for a new customer. All attempts to save use the same one, so that he is stored only once. */
  private readonly newId = randomId();
  /** The customer's name from which contact, short name and type of certificate were last derived. */
  private followedName = '';

  private readonly crmConst = new Latest(() => this.sysInfo.getCrmConst());
  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  private readonly choices = {
    hasAddressBook: inject(AddressBook).isAvailable,
    skipLevel: inject(Popedoms).isHasPopedom(PopedomCodes.Crm.SkipLevel),
  };

  protected readonly fields = computed(() =>
    recordFields(this.crmConst, this.baseData, this.choices).filter(
      ({ key }) => key !== 'maintenance_name' || !this.isBelongToSupplier(),
    ),
  );

  async ngOnInit(): Promise<void> {
    void this.crmConst.refresh();
    void this.baseData.refresh();
    const id = customerIdOf(this.customer());
    const loaded = id ? await this.work.ask(() => this.load(id)) : { result: this.customer() };
    if (!loaded) return this.leave();
    this.isSave = !!id;
    this.edited.renew(loaded.result);
    const gaps = gapsOf(loaded.result, this.customer());
    this.edited.add({ ...gaps, maintenance_name: this.session.user()?.extend.userName });
    this.followedName = this.record().object_name ?? '';
    this.isOpen.set(true);
  }

  private async load(id: string): Promise<InterestedCustomer> {
    const aggregate = await this.records.get(id);
    return aggregate?.interested_customers[0] ?? Promise.reject(goneText);
  }

  protected setLinkman(): void {
    const [name, before] = [this.record().object_name ?? '', this.followedName];
    if (name === before) return;
    this.record.update((customer) => rename(customer, name, before));
    this.followedName = name;
  }

  protected async choose(key: string): Promise<void> {
    this.setLinkman();
    await chooseForCustomer(this.pages, this.record, key);
    this.followedName = this.record().object_name ?? '';
  }

  protected async save(): Promise<void> {
    if (!this.isOpen()) return;
    // On some phones a tap on the button doesn't take the focus from the name field, so `left` isn't emitted.
    this.setLinkman();
    const mobile = phoneDigits(this.record().mobile ?? '');
    this.edited.change({ mobile });
    const hasCounties = await this.regions.hasCounties(this.record().city).catch(() => false);
    const missing = missingOfCustomer(this.fields(), this.record(), requiredLabels, hasCounties);
    if (missing.length) return this.toasts.refuse(missing.map((label) => `${label},`).join(''));
    if (!isMobile(mobile)) return this.toasts.show('请输入正确的手机号码', 1000);
    const done = await this.work.run((sending) => this._save(sending), undefined, notSent);
    if (done) await this.leave({ value: done.result });
  }

  /**
   * The server may store the customer and then refuse the counterparty. The next attempt changes the stored customer.
   */
  private async _save(sending: () => void): Promise<RelatedObject> {
    const { object_id: id = this.newId } = this.record();
    const saved = await this.edited.save((over, unanswered) => {
      const build = (stored?: CustomerAggregate) => {
        const customer = { object_id: id, ...over(stored?.interested_customers[0]) };
        return this.build(customer, stored ? 'UPDATE' : 'CREATE');
      };
      return this.isSave ? this.records.change(id, build) : this.records.create(id, !!unanswered, build);
    }, sending);
    this.isSave = true;
    const object_id = saved?.object_id || id;
    this.edited.renew({ ...saved, object_id });
    return this.records.makeCounterparty(object_id);
  }

  private build(customer: Partial<InterestedCustomer>, opCode: 'CREATE' | 'UPDATE'): CustomerChange {
    const document: CustomerDocument = {
      ...customerDocument(customer, opCode),
      object_nature: customer.object_nature,
      ...(this.isBelongToSupplier() && { maintenance_name: '', optionValue: 'without_maintainer' }),
    };
    return { interested_customers: [document] };
  }
}
