import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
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
import { DecisionFooter } from '@app/components/approval/decision-footer';
import { AttachmentComponent } from '@app/components/files/attachment';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { FormPanel } from '@app/components/form/form-panel';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { QuickDecision } from '@app/core/approval/quick-decision';
import { Contracts, noContract } from '@app/core/contract/contracts';
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { OwnUnit } from '@app/core/session/own-unit';
import { Dialogs } from '@app/core/ui/dialogs';
import { leaveField } from '@app/core/ui/leave-field';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { canSubmit } from '@app/domain/contract/contract-actions';
import type { ContractReply } from '@app/domain/contract/contract-by-group';
import { ContractLayouts } from '@app/domain/contract/contract-layouts';
import type { ContractMode, ContractInfo } from '@app/domain/contract/contract-row';
import type { FieldDef } from '@app/domain/contract/field-definitions';
import { panelFields } from '@app/domain/contract/form-rows';
import type { Quotation } from '@app/domain/contract/quotation';
import type { FormField } from '@app/domain/form/form-field';
import { ContractEditor } from './contract-editor';
import { ContractKeeping } from './contract-keeping';
import { ContractPickers } from './contract-pickers';
import { ContractSaving } from './contract-saving';
import { ContractSources } from './contract-sources';
import { ContractSummary } from './contract-summary';
import { ContractWorkflow } from './contract-workflow';
import { DeliveryTable } from './delivery-table';
import { GroupStrip } from './group-strip';
import { VehicleChoice } from './vehicle-choice';
import { VehicleSection } from './vehicle-section';

/** Lists write the contract's number in either of these ways. */
interface ContractReference {
  contractNo?: string | null;
  contract_no?: string | null;
}

/** Callers pass records of customers and leads with their columns written in either way. */
interface CustomerReference {
  object_id?: string | null;
  objectId?: string | null;
}

interface LeadReference {
  visitor_no?: string | null;
  visitorNo?: string | null;
}

/** A sales contract: made, changed, looked at and decided on. */
@Component({
  selector: 'page-contract-detail',
  imports: [
    AnswerView,
    ApprovalLogComponent,
    DecisionFooter,
    AttachmentComponent,
    ContractSummary,
    DeliveryTable,
    FormPanel,
    GroupStrip,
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
  providers: [
    Work,
    ContractEditor,
    ContractKeeping,
    ContractPickers,
    ContractSaving,
    ContractSources,
    ContractWorkflow,
    VehicleChoice,
  ],
})
export class ContractDetailPage implements OnInit {
  private readonly decision = inject(QuickDecision);
  private readonly contracts = inject(Contracts);
  private readonly dialogs = inject(Dialogs);
  protected readonly editor = inject(ContractEditor);
  private readonly keeping = inject(ContractKeeping);
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  protected readonly pickers = inject(ContractPickers);
  private readonly saving = inject(ContractSaving);
  private readonly sources = inject(ContractSources);
  private readonly toasts = inject(Toasts);
  private readonly unit = inject(OwnUnit);
  protected readonly work = inject(Work);
  protected readonly workflow = inject(ContractWorkflow);

  readonly type = input<ContractMode>('add');
  readonly contractInfo = input<ContractReference | false>();
  /** An approver looks at the contract, and may decide on it with `showButtons`. */
  readonly approval = input<ApprovalIndex>();
  readonly showButtons = input(false);
  readonly showStatus = input(false);
  readonly refreshCallback = input<() => unknown>();
  /** The customer whom a new contract is for, and the lead that says what he wants to buy. */
  readonly customer = input<CustomerReference>();
  readonly clue = input<LeadReference>();
  /** The quotation that a new contract is made of. */
  readonly formValues = input<Quotation>();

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
  /** A contract opens at its overview. Whoever begins to edit it stays at the tab where he was. */
  protected readonly contractPage = linkedSignal<boolean, TabKey>({
    source: this.isEdited,
    computation: (isEdited, before) => {
      if (!isEdited) return '合同概览';
      return before && before.value !== '合同概览' ? before.value : '客户信息';
    },
  });
  private readonly content = viewChild.required<unknown, ElementRef<HTMLIonContentElement>>('content', {
    read: ElementRef,
  });
  private readonly sections = viewChildren<ElementRef<HTMLElement>>('section');
  private readonly fallback = computed(() => (this.approval() ? 'ApprovalListPage' : 'ContractListPage'));

  /** The only value that decides which fields are shown. */
  private readonly saleMode = computed(() => this.editor.info().sale_mode);
  /** A new contract has "NewId" for a number, which means nothing to the user. */
  protected readonly shownInfo = computed((): ContractInfo => {
    const info = this.editor.info();
    return info.contract_no === 'NewId' ? { ...info, contract_no: '自动生成' } : info;
  });
  protected readonly customerFields = computed(() => this.fieldsOf(ContractLayouts.contractInfo[0].list));
  protected readonly contractFields = computed(() => this.fieldsOf(ContractLayouts.contractInfo[1].list));

  protected readonly canSubmit = computed(() => {
    const status = Number(this.editor.info().status);
    const isStored = !this.isEdited() && this.isReady();
    return isStored && canSubmit(status, this.editor.isSeller()) && !(this.approval() && status === 10);
  });
  protected readonly moreIcon = ellipsisHorizontal;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** There is no page beneath this one to go back to. */
  protected readonly isAlone = signal(false);

  constructor() {
    const needsCare = computed(() => this.isEdited() || this.isAlone());
    inject(BackKey).guard(needsCare, () => void this.goBack());
    afterRenderEffect(() => {
      this.isEdited();
      void untracked(() => this.jump(this.contractPage()));
    });
    // A listener in the template would make Angular check the whole form on every scroll event.
    afterNextRender(() =>
      this.content().nativeElement.addEventListener('ionScroll', () => this.followScroll()),
    );
  }

  ngOnInit(): void {
    this.editor.isApproval.set(!!this.approval());
    void this.editor.baseData.refresh();
    if (this.contractNo()) void this.open();
    else void this.beginNew();
  }

  ionViewWillEnter(): void {
    this.isAlone.set(!this.element.closest('.ion-page')?.matches('.can-go-back, ion-modal *'));
  }

  private async beginNew(): Promise<void> {
    const station = this.unit.defaultStation();
    const [customer, clue, quotation] = [this.customer(), this.clue(), this.formValues()];
    const customerId = customer?.object_id || customer?.objectId;
    const visitorNo = clue?.visitor_no || clue?.visitorNo;
    const sources = [customerId, visitorNo, quotation?.quotationInfo.quotationId];
    this.keeping.begunFor = sources.filter(Boolean).join(' ');
    this.editor.begin();
    if (!(await this.keeping.restore())) {
      if (customerId) await this.sources.takeCustomer(customerId, visitorNo);
      else if (quotation) await this.sources.takeQuotation(quotation);
      this.keeping.begin();
    }
    this.editor.changeInfo({ station_id: await station });
  }

  private async open(): Promise<void> {
    if (!(await this.stored.refresh())) await this.leave({ fallback: this.fallback() });
  }

  private async load(): Promise<ContractReply> {
    const reply = await this.contracts.get(this.contractNo());
    if (!reply) throw noContract;
    this.editor.show(reply);
    if (this.type() === 'alter' && this.workflow.actions().includes('修改合同')) await this.alter();
    return reply;
  }

  private fieldsOf(defs: readonly FieldDef<keyof ContractInfo>[]): FormField<ContractInfo>[] {
    return panelFields<ContractInfo>(
      defs,
      { sale_mode: this.saleMode() },
      this.editor.baseData,
      this.editor.editing(),
    );
  }

  protected finish({ key }: FormField<ContractInfo>): void {
    const info = this.editor.info();
    if (key === 'plan_finish_time' && info[key]) this.planDelivery(info[key]);
    const mobile = String(info.customer_mobile ?? '');
    if (key === 'customer_mobile' && mobile && mobile.length !== 11)
      this.toasts.show('您输入的电话号码长度有误');
    this.editor.settle();
  }

  private planDelivery(plan_deliver_time: string): void {
    const details = this.editor.group()?.details.map((row) => ({ ...row, plan_deliver_time }));
    if (details) this.editor.changeGroup({ details });
  }

  protected async jump(key: TabKey): Promise<void> {
    this.contractPage.set(key);
    const section = this.sections()[this.tabs().findIndex((tab) => tab.key === key)]?.nativeElement;
    const scroller = await this.content().nativeElement.getScrollElement();
    if (!section) return;
    const covered = parseFloat(getComputedStyle(section).scrollMarginTop);
    scroller.scrollTop +=
      section.getBoundingClientRect().top - scroller.getBoundingClientRect().top - covered;
  }

  /** Selects the tab of the section that is at the top, below the strip of groups. */
  private followScroll(): void {
    const top = this.content().nativeElement.getBoundingClientRect().top + 60;
    const seen = this.sections().filter(
      ({ nativeElement }) => nativeElement.getBoundingClientRect().top <= top,
    );
    this.contractPage.set(this.tabs()[Math.max(0, seen.length - 1)]?.key);
  }

  protected async saveData(): Promise<void> {
    leaveField();
    await this.saving.save();
  }

  protected async submitApproval(): Promise<void> {
    if (!this.editor.info().customer_certificate_no) {
      if (this.workflow.actions().includes('修改合同')) await this.alter();
      this.toasts.refuse('请填写证件号码');
      return;
    }
    if (!(await this.workflow.submit())) return;
    await this.jump('合同概览');
  }

  private async alter(): Promise<void> {
    this.editor.alter();
    await this.keeping.restore();
  }

  protected async choose(): Promise<void> {
    const action = await this.dialogs.offer('切换合同状态', ...this.workflow.actions(), '关闭');
    if (action === '修改合同') return this.alter();
    if (action === '导出PDF') return this.workflow.exportPdf();
    if (action !== '撤销' && action !== '作废') return;
    const isWithdrawn = await this.workflow.withdraw(action);
    if (!isWithdrawn) return;
    await this.leave({ fallback: this.fallback() });
  }

  protected async approvalSubmit(agree: boolean): Promise<void> {
    if (!(await this.decision.decide(this.work, this.approval()!, agree, this.stored))) return;
    this.refreshCallback()?.();
    await this.leave({ fallback: this.fallback() });
  }

  protected goLog(): Promise<void> {
    return this.pages.push('ApprovalLogPage', { approvalIndex: this.approval() });
  }

  private async goBack(): Promise<void> {
    // A save that is under way can't be cancelled, so its answer is waited for.
    if (this.keeping.isSending) await this.work.ended();
    const isChanged = this.keeping.isChanged() || this.work.hasWrongNumber();
    if (!this.isEdited() || !isChanged) return this.leave({ fallback: this.fallback() });
    const question = '您的合同尚未保存,是否需要保存为草稿';
    const answer = await this.dialogs.ask('确定返回？', question, '继续编辑', '不保存', '保存');
    if (answer !== '不保存' && answer !== '保存') return;
    if (answer === '保存' && !(await this.saving.keepDraft())) return;
    this.keeping.giveUp();
    await this.leave({ fallback: this.fallback() });
  }
}
