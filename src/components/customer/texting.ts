/*
 * Hands one text to the phone's message application and then records a visit for the customers it
 * was addressed to. These are two steps that can fail separately, so `composed` and `recorded`
 * remember how far a text has got. `sendMasg` gathers the recipients, and `send` takes the steps
 * in order.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Customers } from '@app/core/customer/customers';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { LastSave } from '@app/core/server/last-save';
import { Work } from '@app/core/ui/work';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { Sms } from '@app/phone/sms';
import { FormRow } from '../form/form-row';
import { TextField } from '../form/text-field';
import { PageHeader } from '../page/page-header';

/** Sends one short message to several customers. It counts as a follow-up of each customer who has a number. */
@Component({
  selector: 'texting',
  imports: [FormRow, IonButton, IonContent, PageHeader, TextField],
  template: `
    <page-header title="发短信">
      <ion-button slot="start" (click)="close()">关闭</ion-button>
      <ion-button slot="end" strong (click)="sendMasg()">发送</ion-button>
    </page-header>
    <ion-content>
      <form-row label="收件人" [isAbove]="true">{{ names() }}</form-row>
      <form-row label="内容" [isAbove]="true">
        <text-field kind="area" placeholder="" [(value)]="msg" />
      </form-row>
    </ion-content>
  `,
  providers: [Work],
})
export class TextingComponent {
  private readonly customers = inject(Customers);
  private readonly sms = inject(Sms);
  private readonly work = inject(Work);

  readonly customerList = input<readonly CustomerListRow[]>([]);
  protected readonly msg = signal('');
  /** The last message that counts as a follow-up. */
  private readonly recorded = signal('');
  /**
   * The text counts as changed while it differs from the last recorded one. Both start as '', so
   * an untouched page has no changes, nor has one whose message was just recorded.
   */
  protected readonly close = guardChanges(() => this.msg() !== this.recorded());
  /** The text that the phone's message application has been given, until it is recorded as a follow-up. */
  private composed?: string;
  private readonly lastSave = new LastSave(({ ids }: { ids: string[]; text: string }) =>
    this.customers.addVisitsBySms(ids),
  );
  protected readonly names = computed(() =>
    this.customerList()
      .map((customer) => customer.linkman)
      .filter((name) => name)
      .join('、'),
  );

  protected async sendMasg(): Promise<void> {
    // `customer_phone` goes before `mobile`, and an empty string falls through to the next as null
    // does. A customer with neither is left out, so no follow-up is recorded for him.
    const recipients = this.customerList()
      .map(({ object_id, customer_phone, mobile }) => ({ object_id, number: customer_phone || mobile || '' }))
      .filter(({ number }) => number);
    await this.work.run(() => this.send(recipients), '正在同步跟进信息...');
  }

  private async send(recipients: readonly { object_id: string; number: string }[]): Promise<void> {
    // Read once, so that typing during the waits below can't change which text is marked as
    // recorded.
    const text = this.msg();
    // If only the recording failed, the user doesn't have to send the same message again.
    if (this.composed !== text && !(await this.compose(recipients, text))) return;
    // Set before the save on purpose. If the save throws, the lines after it don't run and the
    // text stays here, so the next tap goes straight to recording. An edited text differs from it
    // and is composed anew.
    this.composed = text;
    const ids = recipients.map(({ object_id }) => object_id);
    if (ids.length) await this.lastSave.save(() => ({ ids, text }));
    // Once recorded, the same text may be sent again as a new message, so the next tap opens the
    // message application.
    this.composed = undefined;
    this.recorded.set(text);
  }

  private compose(recipients: readonly { number: string }[], text: string): Promise<boolean> {
    const numbers = recipients.map(({ number }) => number);
    // A rejection becomes false, on which `send` stops: nothing is recorded, and the text still
    // counts as changed.
    return this.sms.compose(numbers, text).then(
      () => true,
      () => false,
    );
  }
}
