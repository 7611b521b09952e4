import { Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { Api } from '@app/core/server/api';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Sms } from '@app/phone/sms';
import { PickerFrame } from '../picker/picker-frame';

/** One short message to several customers, which counts as a follow-up of each who has a number. */
@Component({
  selector: 'texting',
  imports: [FormsModule, IonButton, IonItem, IonTextarea, PickerFrame],
  template: `
    <picker-frame title="发短信">
      <ion-button slot="end" strong (click)="sendMasg()">发送</ion-button>
      <ion-item
        ><p>收件人: {{ names() }}</p></ion-item
      >
      <ion-item><ion-textarea aria-label="内容" [rows]="8" [(ngModel)]="msg" /></ion-item>
    </picker-frame>
  `,
  styles: `
    p {
      line-height: 1.5;
    }
  `,
})
export class TextingComponent {
  private readonly api = inject(Api);
  private readonly loading = inject(LoadingIndicator);
  private readonly sms = inject(Sms);

  readonly customerList = input<readonly CustomerListRow[]>([]);
  protected readonly msg = signal('');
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
    try {
      await this.sms.compose(
        recipients.map(({ number }) => number),
        this.msg(),
      );
    } catch {
      return;
    }
    if (!recipients.length) return;
    const done = this.loading.show('正在同步跟进信息...');
    const jsonData = JSON.stringify({ customers: recipients.map(({ object_id }) => object_id), content: '' });
    await this.api
      .post(ApiEndpoints.Crm.BatchAddVistBySms, { jsonData })
      .catch(this.api.defaultCatchHandler)
      .finally(done);
  }
}
