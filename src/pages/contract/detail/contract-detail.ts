import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  signal,
  viewChildren,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ellipsisHorizontal } from 'ionicons/icons';
import { ApprovalLogComponent } from '@app/components/approval/approval-log';
import { AttachmentComponent } from '@app/components/files/attachment';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { FormPanel } from '@app/components/form/form-panel';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { QuickDecision } from '@app/core/approval/quick-decision';
import { Contracts } from '@app/core/contract/contracts';
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { canSubmit } from '@app/domain/contract/contract-actions';
import type { ContractReply } from '@app/domain/contract/contract-form-values';
import { ContractLayouts } from '@app/domain/contract/contract-layouts';
import type { ContractMode, ContractRow } from '@app/domain/contract/contract-records';
import { panelFields } from '@app/domain/contract/panel-fields';
import type { FormField } from '@app/domain/form/form-field';
import { ContractEditor } from './contract-editor';
import { ContractOverview } from './contract-overview';
import { ContractPickers } from './contract-pickers';
import { ContractSaving } from './contract-saving';
import { ContractWorkflow } from './contract-workflow';
import { DeliveryTable } from './delivery-table';
import { VehicleChoice } from './vehicle-choice';
import { VehicleSection } from './vehicle-section';

/** What names a contract, in whatever row it stands. */
interface ContractReference {
  contractNo?: string | null;
  contract_no?: string | null;
}

interface LeadReference {
  visitor_no?: string | null;
}

/** A sales contract: made, changed, looked at and decided on. */
@Component({
  selector: 'page-contract-detail',
  imports: [
    AnswerView,
    ApprovalLogComponent,
    AttachmentComponent,
    ContractOverview,
    DeliveryTable,
    FormPanel,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonToolbar,
    ListAttachmentComponent,
    PageHeader,
    TabBarComponent,
    VehicleSection,
  ],
  templateUrl: './contract-detail.html',
  styleUrl: './contract-detail.scss',
  providers: [Work, ContractEditor, ContractSaving, ContractWorkflow, ContractPickers, VehicleChoice],
})
export class ContractDetailPage implements OnInit {
  private readonly decision = inject(QuickDecision);
  private readonly contracts = inject(Contracts);
  private readonly dialogs = inject(Dialogs);
  protected readonly editor = inject(ContractEditor);
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  protected readonly pickers = inject(ContractPickers);
  private readonly saving = inject(ContractSaving);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  protected readonly workflow = inject(ContractWorkflow);

  readonly type = input<ContractMode>('add');
  readonly contractInfo = input<ContractReference | false>();
  /** An approver looks at the contract, and may decide on it with `showButtons`. */
  readonly approval = input<ApprovalIndex>();
  readonly showButtons = input(false);
  readonly showStatus = input(false);
  readonly refreshCallback = input<() => unknown>();
  readonly afterUpdate = input<() => unknown>();
  /** Whom a new contract is for, and what that customer wants. */
  readonly customer = input<{ object_id?: string | null }>();
  readonly clue = input<LeadReference>();

  private readonly contractNo = computed(() => {
    const info = this.contractInfo() || {};
    return this.approval()?.documentNo ?? info.contractNo ?? info.contract_no ?? '';
  });
  protected readonly stored = new Latest(() => this.load());
  protected readonly isReady = computed(() => !this.contractNo() || !!this.stored.value());
  protected readonly title = computed(() => (this.approval() ? '销售合同' : '新建合同'));
  protected readonly isEdited = computed(() => this.isReady() && this.editor.type() !== 'check');

  protected readonly tabs = computed(() => {
    const titles = ['客户信息', '合同信息', '车辆信息', '交付跟踪'];
    return (this.isEdited() ? titles : ['合同概览', ...titles]).map((title) => ({ key: title, title }));
  });
  protected readonly contractPage = signal<TabKey>('客户信息');
  private readonly sections = viewChildren<ElementRef<HTMLElement>>('section');

  private readonly layouts = ContractLayouts.contractInfo;
  protected readonly customerFields = computed(() => this.fieldsOf(0));
  protected readonly contractFields = computed(() => this.fieldsOf(1));

  protected readonly canSubmit = computed(() => {
    const status = Number(this.editor.info()['status']);
    const isStored = !this.isEdited() && this.isReady();
    return isStored && canSubmit(status, this.editor.isSeller()) && !(this.approval() && status === 10);
  });
  protected readonly moreIcon = ellipsisHorizontal;

  constructor() {
    inject(BackKey).guard(this.isEdited, () => void this.askToLeave());
  }

  ngOnInit(): void {
    this.editor.isApproval.set(!!this.approval());
    void this.editor.baseData.refresh();
    if (this.contractNo()) void this.stored.refresh();
    else void this.beginNew();
  }

  /** Whoever opened the page shows the contract too. */
  ionViewWillUnload(): void {
    if (this.saving.isAlterContract) this.afterUpdate()?.();
  }

  private async beginNew(): Promise<void> {
    this.editor.begin();
    const customerId = this.customer()?.object_id;
    if (customerId) await this.pickers.loadCustomer(customerId, this.clue()?.visitor_no);
    else await this.editor.restoreDraft();
  }

  private async load(): Promise<ContractReply> {
    const reply = await this.contracts.get(this.contractNo());
    if (!reply) {
      void this.leave({ fallback: 'ContractListPage' });
      return Promise.reject('未找到该合同，请确认该合同是否存在');
    }
    this.editor.show(reply);
    this.contractPage.set('合同概览');
    if (this.type() === 'alter' && this.workflow.actions().includes('修改合同')) await this.editor.alter();
    return reply;
  }

  private fieldsOf(layout: number): FormField<ContractRow>[] {
    const { list } = this.layouts[layout];
    return panelFields(list, this.editor.info(), this.editor.baseData, this.editor.editing());
  }

  /** A field has been finished. */
  protected finish({ key }: FormField<ContractRow>): void {
    const info = this.editor.info();
    if (key === 'plan_finish_time') this.planDelivery(info['plan_finish_time']);
    const mobile = String(info['customer_mobile'] ?? '');
    if (key === 'customer_mobile' && mobile && mobile.length !== 11)
      this.toasts.show('您输入的电话号码长度有误');
    this.editor.settle();
  }

  private planDelivery(plan_deliver_time: unknown): void {
    const details = this.editor.group()?.details.map((row) => ({ ...row, plan_deliver_time }));
    if (details) this.editor.changeGroup({ details });
  }

  protected jump(key: TabKey): void {
    this.contractPage.set(key);
    const place = this.tabs().findIndex((tab) => tab.key === key);
    this.sections()[place]?.nativeElement.scrollIntoView();
  }

  /** The tab of what is being looked at. */
  protected onScroll(content: HTMLElement): void {
    const top = content.getBoundingClientRect().top + 1;
    const seen = this.sections().filter(
      ({ nativeElement }) => nativeElement.getBoundingClientRect().top <= top,
    );
    this.contractPage.set(this.tabs()[Math.max(0, seen.length - 1)]?.key);
  }

  protected async saveData(): Promise<void> {
    if (await this.saving.save()) this.contractPage.set('合同概览');
  }

  protected async submitApproval(): Promise<void> {
    if (!this.editor.info()['customer_certificate_no']) {
      this.toasts.show('请填写证件号码');
      if (this.workflow.actions().includes('修改合同')) await this.editor.alter();
      return;
    }
    if (await this.workflow.submit()) this.saving.isAlterContract = true;
  }

  protected async choose(): Promise<void> {
    const action = await this.dialogs.offer('切换合同状态', ...this.workflow.actions(), '关闭');
    if (action === '修改合同') return this.editor.alter();
    if (action === '导出PDF') return this.workflow.exportPdf();
    if (action !== '撤销' && action !== '作废') return;
    if (!(await this.workflow.withdraw(action))) return;
    this.saving.isAlterContract = true;
    await this.leave({ fallback: 'ContractListPage' });
  }

  protected async approvalSubmit(agree: boolean): Promise<void> {
    if (!(await this.decision.decide(this.work, this.approval()!, agree))) return;
    this.refreshCallback()?.();
    await this.leave({ fallback: 'ApprovalListPage' });
  }

  protected goLog(): Promise<void> {
    return this.pages.push('ApprovalLogPage', { approvalIndex: this.approval() });
  }

  private async askToLeave(): Promise<void> {
    const question = '您的合同尚未保存,是否需要保存为草稿';
    const answer = await this.dialogs.ask('确定返回？', question, '继续编辑', '不保存', '保存');
    if (answer !== '不保存' && answer !== '保存') return;
    if (answer === '保存' && !(await this.work.run(() => this.editor.keepDraft()))) return;
    await this.leave({ fallback: 'ContractListPage' });
  }
}
