/*
 * Shows the loan that belongs to the editor's current vehicle group, and adds, removes or opens
 * it. Its record lives in the editor, and the buttons and the form follow from signals computed on
 * it. Removing a stored loan merely marks it, which is why adding first looks for a marked one to
 * bring back. The loan's own page gets freshly loaded values, and the contract is loaded again if
 * something was changed there.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { openLoanBudget } from '@app/components/contract/pick';
import { FormPanel } from '@app/components/form/form-panel';
import { stillness } from '@app/core/navigation/overlays';
import { PageOpener } from '@app/core/navigation/page-opener';
import { noteNewSight } from '@app/core/navigation/second-taps';
import { Popedoms } from '@app/core/session/popedoms';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { noBudget } from '@app/domain/contract/contract-by-group';
import { ContractLayouts } from '@app/domain/contract/contract-layouts';
import { isBudgetOpen } from '@app/domain/contract/contract-parties';
import { isLive, type LoanRow } from '@app/domain/contract/contract-row';
import { isOpen } from '@app/domain/contract/editability';
import { panelFields } from '@app/domain/contract/form-rows';
import { randomUuid } from '@app/domain/text/random-id';
import { ChargeSection } from './charge-section';
import { ContractEditor } from './contract-editor';
import { ContractPickers } from './contract-pickers';
import { ContractSaving } from './contract-saving';

/** The loan for the current vehicle group. */
@Component({
  selector: 'loan-section',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ChargeSection, FormPanel],
  template: `
    <div class="head">
      <h3>贷款信息</h3>
      @if (editor.type() === 'check' && !editor.isApproval()) {
        <button type="button" (click)="onBudget()">消贷预算单</button>
      }
      @if (isOpen()) {
        @if (!hasBudget()) {
          <button type="button" (click)="addBudgetCharge()">增加</button>
        } @else if (isChangeable()) {
          <button type="button" class="takes-away" (click)="removeBudgetCharge()">删除</button>
        }
      }
    </div>
    @if (hasBudget()) {
      <form-panel
        [fields]="fields()"
        [record]="budget().budget"
        [isReadonly]="!isChangeable() || editor.type() === 'check'"
        (changed)="editor.changeBudget($event)"
        (left)="editor.settle()"
        (picked)="pickers.open($event.key)"
      />
      <charge-section kind="budgetChargeList" [isClosed]="!isChangeable()" />
    }
  `,
  styles: `
    :host {
      display: block;
      border-top: 1px solid var(--ion-border-color);
    }

    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: 44px;
      padding-inline: 16px;
    }

    h3 {
      margin: 0;
      font-size: 1rem;
      font-weight: 400;
    }

    button {
      min-width: 44px;
      min-height: 44px;
      background: none;
      color: var(--ion-color-primary);
      font-size: 0.875rem;
    }
  `,
})
export class LoanSection {
  protected readonly editor = inject(ContractEditor);
  protected readonly pickers = inject(ContractPickers);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly saving = inject(ContractSaving);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);

  /**
   * Requires a current group. VehicleSection ensures this by drawing the loan inside its loop over
   * the group.
   */
  protected readonly budget = computed(() => this.editor.group()!.budget);
  /**
   * The group_id tells a filled record from the empty one, and isLive leaves out a loan marked for
   * deletion. Either case hides the form and offers the button to add.
   */
  protected readonly hasBudget = computed(
    () => !!this.budget().budget.group_id && isLive(this.budget().budget),
  );
  /**
   * Depends on the loan itself, whereas isOpen below depends on the group. A loan can thus be
   * closed for changes while its group is still open, and then neither button is drawn.
   */
  protected readonly isChangeable = computed(() => isBudgetOpen(this.budget().budget));
  protected readonly isOpen = computed(() => isOpen(this.editor.groupEditing()));
  protected readonly fields = computed(() =>
    panelFields<LoanRow>(
      ContractLayouts.budgetInfo.list,
      {},
      this.editor.baseData,
      this.editor.groupEditing(),
    ),
  );

  /** A loan that was removed and not saved since comes back as it was filled in. */
  protected addBudgetCharge(): void {
    const before = this.budget().budget;
    // The button to add is drawn only without a live loan, so a group_id found here belongs to one
    // marked DELETE. Clearing opCode lifts the mark and leaves the other columns as they were.
    if (before.group_id) {
      this.editor.changeBudget({ opCode: undefined });
      return this.editor.settle();
    }
    const [info, { group }] = [this.editor.info(), this.editor.group()!];
    // The customer is entered both as the borrower and as the affiliated company, as a starting
    // value. These are copies: a customer changed later isn't carried over by this method. Setting
    // group_id is what makes hasBudget true and the form appear, and CREATE lets a later removal
    // drop the record outright.
    this.editor.changeBudget({
      document_no: 'NewID',
      sale_loan_budget_id: randomUuid(),
      customer_id: info.customer_id,
      loan_object_name: info.customer_name,
      loan_object_id: info.customer_id,
      loan_object_no: info.customer_no,
      affiliated_company_name: info.customer_name,
      affiliated_company_id: info.customer_id,
      affiliated_company_no: info.customer_no,
      sale_contract_no: info.contract_no,
      group_id: group.group_id,
      status: 10,
      self_id: group.vno_id,
      vno_id: group.vno_id,
      vehicle_price_total: group.vehicle_price_total,
      rate_type: 10,
      rate_type_meaning: '等额本息',
      opCode: 'CREATE',
    });
    this.editor.settle();
  }

  protected removeBudgetCharge(): void {
    const { budget } = this.budget();
    // A loan that was never stored is dropped by putting the empty record in its place. A stored
    // one has to stay in the values with its DELETE mark, which also lets addBudgetCharge restore
    // it.
    if (budget.opCode === 'CREATE') this.editor.changeGroup({ budget: noBudget });
    else this.editor.changeBudget({ opCode: 'DELETE' });
  }

  /** Opens the loan on its own page, where it can be submitted. */
  protected async onBudget(): Promise<void> {
    const { AdditionalFees, Budget } = PopedomCodes.Budget;
    // Sellers and other users need different permissions for the same button. The check comes
    // before any request is sent.
    if (!this.popedoms.isHasPopedom(this.editor.isSeller() ? Budget : AdditionalFees))
      return this.toasts.show('您没有权限');
    // A loan that has been stored since would be taken for missing, and a new one would replace it.
    const answers = await this.work.ask(() =>
      Promise.all([this.editor.catalogue('budgetChargeList'), this.saving.reload()]),
    );
    // Without answers the page isn't opened, since it would work on values that may be out of
    // date.
    if (!answers) return;
    // The form values are read here, after the reload has ended, and not before it. Promise.all
    // keeps the order of its requests, so result[0] is the catalogue of charges, whichever request
    // finished first.
    const hasChanged = await openLoanBudget(this.pages, {
      formValues: this.editor.values(),
      vehicleGroupIndex: this.editor.vehicleGroupIndex(),
      budgetChargeList: answers.result[0],
    });
    // The contract's "提交" lies where that of the loan was.
    void stillness().then(noteNewSight);
    // Doesn't wait for the stillness above. If nothing was changed on the loan's page, the values
    // loaded before it opened are kept.
    if (hasChanged) await this.work.ask(() => this.saving.reload());
  }
}
