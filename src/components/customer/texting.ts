import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Customers } from '@app/core/customer/customers';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { Work } from '@app/core/ui/work';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { Sms } from '@app/phone/sms';
import { FormRow } from '../form/form-row';
import { TextField } from '../form/text-field';
import { PageHeader } from '../page/page-header';

/** One short message to several customers, which counts as a follow-up of each who has a number. */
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
  /** What the phone's message application has been given. */
  private readonly sent = signal('');
  protected readonly close = guardChanges(() => this.msg() !== this.sent());
  protected readonly names = computed(() =>
    this.customerList()
      .map((customer) => customer.linkman)
      .filter((name) => name)
      .join('、'),
  );

  protected async sendMasg(): Promise<void> {
    const recipients = this.customerList()
      .map(({ object_id, customer_phone, mobile }) => ({ object_id, number: customer_phone || mobile || '' }))
      .filter(({ number }) => number);
    await this.work.run(() => this.send(recipients), '正在同步跟进信息...');
  }

  private async send(recipients: readonly { object_id: string; number: string }[]): Promise<void> {
    const numbers = recipients.map(({ number }) => number);
    const isComposed = await this.sms.compose(numbers, this.msg()).then(
      () => true,
      () => false,
    );
    if (!isComposed) return;
    this.sent.set(this.msg());
    if (!recipients.length) return;
    await this.customers.addVisitsBySms(recipients.map(({ object_id }) => object_id));
  }
}
