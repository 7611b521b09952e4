import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import dayjs from 'dayjs/esm';
import { add, trashOutline } from 'ionicons/icons';
import { ApprovalOpener } from '@app/components/approval/approval-opener';
import { pickPaymentEntry } from '@app/components/approval/pick';
import { pickRelatedObject } from '@app/components/customer/pick';
import { AttachmentComponent } from '@app/components/files/attachment';
import { AttachmentConfig } from '@app/components/files/attachment-config';
import { UploadStatus } from '@app/components/files/attachment-item';
import { FormPanel } from '@app/components/form/form-panel';
import { FormRow } from '@app/components/form/form-row';
import { TextField } from '@app/components/form/text-field';
import { PageHeader } from '@app/components/page/page-header';
import { PaymentRequests } from '@app/core/approval/payment-requests';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Dialogs } from '@app/core/ui/dialogs';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import {
  buildPaymentRequest,
  entryFilter,
  missingInput,
  requestTypeColumns,
  requestTypeName,
  withEntries,
  type PaymentDocumentEntry,
  type PaymentRequestForm,
} from '@app/domain/approval/payment-request';
import { joinNames } from '@app/domain/files/stored-names';
import type { FormField } from '@app/domain/form/form-field';
import { isSameValue } from '@app/domain/select/options';
import { findRow } from '@app/domain/server/records';
import { derive } from '@app/domain/server/answer';

/** Asks the dealership to pay somebody: a typed amount, or the open amounts of business documents. */
@Component({
  selector: 'page-payment-request',
  imports: [
    AttachmentComponent,
    FormPanel,
    FormRow,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonToolbar,
    PageHeader,
    TextField,
  ],
  templateUrl: './payment-request.html',
  styleUrl: './payment-request.scss',
  providers: [Work],
})
export class PaymentRequestPage {
  private readonly approvals = inject(ApprovalOpener);
  private readonly dialogs = inject(Dialogs);
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  private readonly payments = inject(PaymentRequests);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  protected readonly addIcon = add;
  protected readonly removeIcon = trashOutline;

  private readonly newRequest = this.payments.newRequest();
  private readonly initData = new Latest(() => this.payments.initData());
  protected readonly edited = new EditedRecord<PaymentRequestForm>(() => ({ requestAmount: 0 }));
  protected readonly form = this.edited.value;
  /** The form with the payer and the request type that the server has for it. */
  protected readonly paymentRequest = computed((): PaymentRequestForm => {
    const initData = this.initData.value() ?? {};
    const form = this.form();
    return { ...form, payer: initData.payer, requestTypeName: requestTypeName(form, initData) };
  });
  protected readonly entries = computed(() => this.form().chargeDetail ?? []);
  protected readonly attConfig = new AttachmentConfig({
    edit: true,
    includeImage: true,
    includeAtt: true,
    imageTitle: '图片',
  });
  private readonly requestTypes = derive(this.initData, requestTypeColumns);
  protected readonly submitSuccess = signal(false);

  protected readonly fields = computed((): FormField<PaymentRequestForm>[] => [
    { kind: 'text', key: 'payer', label: '付款方', isReadonly: true },
    { kind: 'picker', key: 'objectName', label: '收款方', isRequired: true },
    this.paymentRequest().requestTypeName
      ? { kind: 'text', key: 'requestTypeName', label: '请款类型', isReadonly: true }
      : { kind: 'columns', key: 'requestTypeValue', label: '请款类型', columns: this.requestTypes },
    { kind: 'number', key: 'requestAmount', label: '请款金额' },
    {
      kind: 'date',
      key: 'arapTime',
      label: '应付日期',
      isRequired: true,
      min: dayjs().subtract(1, 'year').format('YYYY-MM-DD'),
      max: dayjs().add(3, 'year').format('YYYY-MM-DD'),
    },
    { kind: 'text', key: 'accountBank', label: '收款银行' },
    { kind: 'text', key: 'accountNo', label: '开户账号' },
    { kind: 'area', key: 'remark', label: '请款事由', isRequired: true, placeholder: '请输入' },
  ]);

  constructor() {
    guardChanges(() => !this.submitSuccess() && (this.edited.isChanged() || this.attConfig.isChanged()));
    void this.initData.refresh();
  }

  protected async selectRelatedObject(): Promise<void> {
    if (this.entries().length) return this.say('有请款明细，不允许更改收款方');
    const payee = await pickRelatedObject(this.pages);
    if (!payee) return;
    this.form.update((form) => ({
      ...form,
      objectId: payee.object_id,
      objectNo: payee.object_no,
      objectName: payee.object_name,
      accountBank: payee.account_bank,
      accountNo: payee.account_no,
    }));
  }

  protected async selectDocumentEntry(): Promise<void> {
    const form = this.form();
    if (!form.objectId) return this.say('请先选择收款方');
    const entry = await pickPaymentEntry(this.pages, { filter: entryFilter(form) });
    if (!entry) return;
    if (findRow(this.entries(), 'entry_id', entry.entry_id))
      return this.say('此业务单据已在请款明细中，请重新选择');
    this.setEntries([...this.entries(), entry]);
  }

  protected changeAmount(entry: PaymentDocumentEntry, left_real: string | null | undefined): void {
    // Compared by id: after two quick keystrokes the row still holds the entry from before the first one.
    const isMeant = ({ entry_id }: PaymentDocumentEntry) => isSameValue(entry_id, entry.entry_id);
    this.setEntries(this.entries().map((other) => (isMeant(other) ? { ...other, left_real } : other)));
  }

  protected async removeEntry(entry: PaymentDocumentEntry): Promise<void> {
    if ((await this.dialogs.ask('删除明细', '确定要删除此明细数据?', '取消', '确定')) !== '确定') return;
    this.setEntries(this.entries().filter(({ entry_id }) => !isSameValue(entry_id, entry.entry_id)));
  }

  private setEntries(entries: readonly PaymentDocumentEntry[]): void {
    this.form.update((form) => withEntries(form, entries));
  }

  protected async submitRequest(): Promise<void> {
    const missing = missingInput(this.fields(), this.paymentRequest());
    if (missing) return this.toasts.refuse(missing, 1000);
    if (this.attConfig.status() !== UploadStatus.Success && !(await this.sendsWithoutFiles())) return;
    const fileUrls = joinNames([...this.attConfig.getImages(), ...this.attConfig.getAtts()]);
    const request = buildPaymentRequest(this.paymentRequest(), fileUrls);
    const done = await this.work.run(
      (sending) => this.newRequest.save(request, sending),
      '正在提交...',
      this.newRequest.whenGivenUp,
    );
    if (!done) return;
    this.submitSuccess.set(true);
    this.say('提交成功');
    // The document takes the place of this page, and leads back to the approvals when nothing else lies beneath.
    if (done.result && (await this.pages.isAlone())) await this.pages.setFirst('ApprovalMainPage');
    if (done.result) await this.approvals.open(done.result);
    await this.leave({ fallback: 'ApprovalMainPage' });
  }

  private async sendsWithoutFiles(): Promise<boolean> {
    const question = '部分图片或附件未上传成功，确定提交审批？';
    return (await this.dialogs.ask('图片或附近未上传', question, '取消', '确定')) === '确定';
  }

  private say(message: string): void {
    this.toasts.show(message, 1000);
  }
}
