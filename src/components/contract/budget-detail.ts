/*
 * Opens one loan budget in either of two ways: by its document number for an approver, or from the
 * contract's form values for the person who edits it. The values, the sums and the saving lie in
 * the `BudgetEditor`, which this page provides for itself, while the page handles opening, the
 * save lock, the dialogs and leaving. The editor's type decides what can be done: 'check' only
 * shows, 'add' and 'alter' edit. `open` has to finish before the other steps, since they read the
 * loan without checking that it is there.
 */
import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ellipsisHorizontal } from 'ionicons/icons';
import { Approvals } from '@app/core/approval/approvals';
import { QuickDecision } from '@app/core/approval/quick-decision';
import { LoanBudgets } from '@app/core/contract/loan-budgets';
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { loanBudgetModule } from '@app/domain/approval/document-kinds';
import type { ContractFormValues } from '@app/domain/contract/contract-by-group';
import { ContractLayouts } from '@app/domain/contract/contract-layouts';
import type { CatalogueEntry, LoanRow } from '@app/domain/contract/contract-row';
import { ContractFieldDefs } from '@app/domain/contract/field-definitions';
import { panelFields } from '@app/domain/contract/form-rows';
import {
  budgetActions,
  budgetEditing,
  isStored,
  newLoanBudget,
  readLoanBudget,
  withoutZero,
} from '@app/domain/contract/loan-budget';
import type { FormField } from '@app/domain/form/form-field';
import { ApprovalLogComponent } from '../approval/approval-log';
import { DecisionFooter } from '../approval/decision-footer';
import { pickIntroducer } from '../customer/pick';
import { FormPanel } from '../form/form-panel';
import { AnswerView } from '../page/answer-view';
import { PageHeader } from '../page/page-header';
import { BudgetCharges } from './budget-charges';
import { BudgetEditor } from './budget-editor';

/**
 * The loan for one vehicle group of a contract, with its charges: made and changed beside the contract, decided on by
 * its approvers. Gives true when something has changed on the server.
 */
@Component({
  selector: 'budget-detail',
  imports: [
    AnswerView,
    ApprovalLogComponent,
    DecisionFooter,
    BudgetCharges,
    FormPanel,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonToolbar,
    PageHeader,
  ],
  templateUrl: './budget-detail.html',
  styleUrl: './budget-detail.scss',
  providers: [BudgetEditor, Work],
})
export class BudgetDetailComponent implements OnInit {
  private readonly approvals = inject(Approvals);
  private readonly decision = inject(QuickDecision);
  private readonly budgets = inject(LoanBudgets);
  private readonly dialogs = inject(Dialogs);
  /**
   * Provided by this component, so every opened page has its own editor, and its state ends with
   * the page.
   */
  protected readonly editor = inject(BudgetEditor);
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  readonly leave = injectLeave<boolean>();

  /** Set when an approver opens the budget. */
  readonly documentNo = input<string>();
  readonly approval = input<ApprovalIndex>();
  readonly showButtons = input(true);
  readonly showStatus = input(false);
  /** Set when the budget is opened from its contract. */
  readonly formValues = input<ContractFormValues>();
  /**
   * Points into `budgetList` and `vehicleGroupList` alike, so both lists must have the same order.
   */
  readonly vehicleGroupIndex = input(0);
  readonly budgetChargeList = input<readonly CatalogueEntry[]>([]);

  /**
   * The editor's own signal, not a copy: setting it here changes what the editor calculates and
   * saves.
   */
  protected readonly loan = this.editor.loan;
  /**
   * Empty for an approver, who comes without form values.
   */
  protected readonly contract = computed(() => this.formValues()?.contractInfo ?? {});
  protected readonly initData = new Latest(() => this.budgets.initData());
  protected readonly opening = new Latest(() => this.open());

  /** The sums are calculated from the form; approvers see the server's. */
  protected readonly view = computed(() => (this.documentNo() ? this.loan()!.budget : this.editor.view()));
  /**
   * Worked out again whenever the sums, the type or the status change, so switching to 'alter' is
   * enough to unlock the form. The affiliated company stays read-only in every mode.
   */
  protected readonly fields = computed(() =>
    panelFields(
      [ContractFieldDefs.loanType, ...ContractLayouts.budgetInfo.list],
      this.view(),
      undefined,
      budgetEditing(this.editor.type(), this.editor.status()),
    ).map((field) => (field.key === 'affiliated_company_name' ? { ...field, isReadonly: true } : field)),
  );
  protected readonly isEdited = computed(() => this.editor.type() !== 'check');
  /**
   * A new budget has no document number yet, which `withdraw` and the submission need, so the menu
   * waits until it is saved.
   */
  protected readonly hasMenu = computed(
    () => !this.documentNo() && !!this.loan() && this.editor.type() !== 'add',
  );
  protected readonly isDecided = signal(false);
  protected readonly moreIcon = ellipsisHorizontal;

  /** Locked while something is typed, and for half a second after. */
  protected readonly isSaveDisabled = signal(false);
  private saveButtonTime?: ReturnType<typeof setTimeout>;

  constructor() {
    // The back key does nothing here, so that nothing typed is lost: 关闭 asks first.
    inject(BackKey).guard(
      () => true,
      () => undefined,
    );
  }

  ngOnInit(): void {
    // Not in the constructor, because the inputs that `open` reads aren't set until now.
    void this.opening.refresh();
  }

  private async open(): Promise<unknown> {
    const documentNo = this.documentNo();
    if (documentNo) {
      const [document] = await Promise.all([this.budgets.get(documentNo), this.initData.refresh()]);
      // Set directly instead of through `begin`: there is no contract to complete the loan with,
      // and the server's sums are to be shown as they are. The type is still 'check', so `close`
      // leaves before it asks for changes, which would need the loan that `begin` remembers.
      this.loan.set(readLoanBudget(document));
      return document;
    }
    const { budgetList, contractInfo, vehicleGroupList } = this.formValues()!;
    const drafted = budgetList[this.vehicleGroupIndex()];
    const group = vehicleGroupList[this.vehicleGroupIndex()];
    if (isStored(drafted.budget)) {
      // Not waited for, unlike below: a stored budget has its charges already and can be shown
      // before these lists arrive.
      void this.initData.refresh();
      const document = await this.budgets.get(String(drafted.budget.document_no));
      this.editor.begin(contractInfo, group.group_id, readLoanBudget(document, group.group_id));
      return true;
    }
    // Without its usual charges, the budget would be wrong. The user has been told of the failure already.
    if (!(await this.initData.refresh())) return Promise.reject(null);
    const charges = this.initData.value()?.default_charge_catalog;
    // With 'add', a refused save isn't compared with a colleague's version, as there is no stored
    // one to read.
    this.editor.type.set('add');
    this.editor.begin(contractInfo, group.group_id, newLoanBudget(contractInfo, group, drafted, charges));
    return true;
  }

  protected enter(field?: FormField<LoanRow>): void {
    // `field` is optional; without it only the save lock is set. With it, a zero in that field is
    // cleared for typing.
    if (field) this.editor.change({ budget: withoutZero(this.loan()!.budget, field.key) });
    // Without this, moving between fields would unlock too early: left at 0 ms and entered at 200
    // ms, the old timer would still fire at 500 ms, in the middle of typing.
    clearTimeout(this.saveButtonTime);
    this.isSaveDisabled.set(true);
  }

  protected finish(): void {
    this.editor.settle();
    clearTimeout(this.saveButtonTime);
    this.saveButtonTime = setTimeout(() => this.isSaveDisabled.set(false), 500);
  }

  protected async selectCustomers(): Promise<void> {
    const customer = await pickIntroducer(this.pages, { isContract: true });
    // Cancelled, so the borrower stays. Otherwise all three columns are replaced together, so that
    // id, number and name belong to the same customer.
    if (!customer) return;
    const borrower = {
      loan_object_id: customer.object_id,
      loan_object_no: customer.object_no,
      loan_object_name: customer.object_name,
    };
    this.editor.changeBudget(borrower);
  }

  protected async saveData(): Promise<void> {
    if (await this.work.run(() => this.editor.save())) this.toasts.show('保存成功');
  }

  protected async submitApproval(): Promise<void> {
    // `submit` saves unsaved changes itself. If any of it fails, the page stays open with what was
    // typed.
    if (!(await this.work.run(() => this.editor.submit()))) return;
    this.toasts.show('提交成功');
    await this.leave({ value: true });
  }

  protected async choose(): Promise<void> {
    const actions = budgetActions(this.editor.type(), this.editor.permissions());
    // 关闭, or closing the dialog, matches none of the cases below and does nothing.
    const action = await this.dialogs.offer('点击选择', ...actions, '关闭');
    if (action === '修改') this.editor.type.set('alter');
    if (action === '撤销' || action === '作废') await this.withdraw(action);
  }

  private async withdraw(action: '撤销' | '作废'): Promise<void> {
    const { header, budget } = this.loan()!;
    const documentNo = String(budget.document_no);
    const question = `您确定要${action}单据${documentNo}？`;
    const buttons = action === '撤销' ? [action, '取消'] : ['取消', action];
    if ((await this.dialogs.ask('确认提示', question, ...buttons)) !== action) return;
    const change = action === '撤销' ? 'RevokeRecord' : 'ForbidRecord';
    const record = { moduleId: String(loanBudgetModule), documentNo, modifyTime: header?.modify_time };
    // Set before sending, so that even a request without an answer makes `close` tell the opener
    // that something may have changed.
    this.editor.hasSent = true;
    if (!(await this.work.run(() => this.approvals.withdraw(change, record)))) {
      // The answer may have been lost although it was withdrawn.
      await this.work.ask((signal) => this.editor.renew(signal).catch(() => undefined));
      // The status just read decides: 70 after 撤销 or 80 after 作废 means that the withdrawal went
      // through, and the page goes on as if it had been answered. If reading failed too, the old
      // status is still there and the page stays open.
      if (this.editor.status() !== (action === '撤销' ? 70 : 80)) return;
    }
    this.toasts.show(`单据${action}${documentNo}成功`);
    await this.leave({ value: true });
  }

  protected async approvalSubmit(agree: boolean): Promise<void> {
    // `approval` has to be set here, which is so when an approver opened the page. The decision
    // counts as made only if `decide` confirms it.
    if (await this.decision.decide(this.work, this.approval()!, agree, this.opening))
      this.isDecided.set(true);
  }

  protected goLog(): Promise<void> {
    return this.pages.push('ApprovalLogPage', { approvalIndex: this.approval() });
  }

  protected async close(): Promise<void> {
    // The opener has to know whether a save that is still under way has changed something.
    if (this.work.isBusy()) await this.work.ended();
    // A successful save puts the type back to 'check', so this way out also reports what was saved
    // earlier.
    if (!this.isEdited()) return this.leave({ value: true });
    // A wrongly typed number counts as unsaved input even when the loan's values are unchanged.
    // With nothing sent, the result is undefined rather than false.
    if (!this.editor.isChanged() && !this.work.hasWrongNumber())
      return this.leave({ value: this.editor.hasSent || undefined });
    const question = '您的预算单尚未保存,是否提交保存';
    const answer = await this.dialogs.ask('确定返回？', question, '继续编辑', '不保存', '保存');
    if (answer === '不保存') await this.leave({ value: this.editor.hasSent || undefined });
    // Saves without leaving: the page then shows the stored budget, or after a failure still has
    // the input. 继续编辑 simply stays.
    if (answer === '保存') await this.saveData();
  }
}
