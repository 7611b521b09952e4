import { computed, inject, Injectable, signal } from '@angular/core';
import { LoanBudgets } from '@app/core/contract/loan-budgets';
import { LastSave, mayBeStored } from '@app/core/server/last-save';
import { TransportFailure } from '@app/core/server/transport';
import { Popedoms } from '@app/core/session/popedoms';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { ContractInfo, ContractMode, LoanRow } from '@app/domain/contract/contract-row';
import {
  budgetPermissions,
  buildLoanBudget,
  completeLoan,
  findBudgetFault,
  mergeLoans,
  readLoanBudget,
  type BudgetRights,
  type LoanBudget,
  type LoanBudgetDocument,
} from '@app/domain/contract/loan-budget';
import { loanFigures } from '@app/domain/contract/loan-figures';
import { typedText } from '@app/domain/form/changes';
import { MonthPay } from './month-pay';

/** What a save sends, and the form's values that it was built from. */
interface BudgetRequest {
  loan: LoanBudget;
  document: LoanBudgetDocument;
}

/** The loan budget on the page: its values, its sums, and how it is saved. */
@Injectable()
export class BudgetEditor {
  private readonly budgets = inject(LoanBudgets);
  private readonly popedoms = inject(Popedoms);

  readonly type = signal<ContractMode>('check');
  readonly loan = signal<LoanBudget | undefined>(undefined);
  /** The `self_id` of the unfolded charge. */
  readonly openedCharge = signal<unknown>(undefined);
  /** Something has been sent, whether or not it was answered. */
  hasSent = false;
  private contract: ContractInfo = {};
  private groupId: unknown;
  /** The loan as the server last sent it. */
  private stored?: LoanBudget;
  /** What a save has sent that got no answer: the server may have stored it. */
  private unanswered?: LoanBudget;
  private readonly lastSave = new LastSave(({ document, loan }: BudgetRequest) =>
    this.budgets.save(document).catch((failure) => {
      if (mayBeStored(failure)) this.unanswered ??= loan;
      throw failure;
    }),
  );

  private readonly rights = computed((): BudgetRights => {
    const { AdditionalFees, Budget, RevokeRecord } = PopedomCodes.Budget;
    const may = (code: string) => this.popedoms.isHasPopedom(code);
    return { Budget: may(Budget), AdditionalFees: may(AdditionalFees), RevokeRecord: may(RevokeRecord) };
  });
  /** The status of the document, not of the loan: it decides what can be done. */
  readonly status = computed(() => {
    const status = this.loan()?.header?.status;
    return status === undefined ? undefined : Number(status);
  });
  readonly permissions = computed(() => budgetPermissions(this.status(), this.rights()));

  private readonly monthPay = new MonthPay();
  private readonly calculated = computed(() => {
    const { budget, charges } = this.loan()!;
    return { ...budget, ...loanFigures(budget, charges) };
  });
  /** The loan with all its sums. */
  readonly view = computed((): LoanRow => ({
    ...this.calculated(),
    ...this.monthPay.of(this.calculated()),
  }));

  begin(contract: ContractInfo, groupId: unknown, loan: LoanBudget): void {
    this.contract = contract;
    this.groupId = groupId;
    this.show(loan);
  }

  /** Reads the budget from the server again. Shows nothing if the user hasn't waited: he may be changing it by then. */
  async renew(signal: AbortSignal): Promise<void> {
    const document = await this.budgets.get(String(this.loan()!.budget.document_no));
    if (!signal.aborted) this.show(readLoanBudget(document, this.groupId));
  }

  private show(stored: LoanBudget): void {
    this.stored = stored;
    this.unanswered = undefined;
    this.loan.set(completeLoan(stored, this.contract));
    this.monthPay.remember(this.calculated());
    this.settle();
  }

  change(change: Partial<LoanBudget>): void {
    this.loan.update((loan) => loan && { ...loan, ...change });
  }

  changeBudget(change: LoanRow): void {
    this.change({ budget: { ...this.loan()!.budget, ...change } });
  }

  /**
   * To be called after each finished change: asks for the monthly payment. A save asks again, and reports a failure.
   */
  settle(): void {
    this.monthPay.settle(this.calculated()).catch(() => undefined);
  }

  /** Whether something is shown that isn't stored, or may not be. */
  isChanged(): boolean {
    if (this.unanswered) return true;
    const [{ month_pay }, loan] = [this.view(), this.loan()!];
    return typedText(this.stored!) !== typedText({ ...loan, budget: { ...loan.budget, month_pay } });
  }

  async save(): Promise<void> {
    await this.check();
    this.hasSent = true;
    const build = (): BudgetRequest => {
      const loan = this.loan()!;
      return { loan, document: buildLoanBudget({ ...loan, budget: this.view() }) };
    };
    const saved = this.lastSave.save(build, (stored, request) => this.takeOver(stored, request));
    const reply = await saved.catch(async (failure) => {
      const isRefused = this.type() !== 'add' && !(failure instanceof TransportFailure);
      const hasMet = isRefused && (await this.meetColleague().catch(() => false));
      throw hasMet ? '预算单已被他人修改，已载入最新内容，请核对后再保存' : failure;
    });
    if (reply.vehicle_loan_budget?.length) this.show(readLoanBudget(reply, this.groupId));
    this.type.set('check');
  }

  /** Saves unsaved changes first, so that the approvers get the loan as it is shown here. */
  async submit(): Promise<void> {
    await this.check().catch((fault) => {
      if (this.permissions().mayAlter) this.type.set('alter');
      throw fault;
    });
    if (this.isChanged()) await this.save();
    const { header, budget } = this.loan()!;
    this.hasSent = true;
    await this.budgets.submit(String(budget.document_no), header?.modify_time);
  }

  private async check(): Promise<void> {
    await this.monthPay.settle(this.calculated());
    const fault = findBudgetFault({ ...this.loan()!, budget: this.view() });
    if (fault?.charge) this.openedCharge.set(fault.charge.self_id);
    if (fault) throw fault.message;
  }

  /** A save whose answer was lost turns out to be stored. A colleague may have changed the loan since. */
  private async takeOver(reply: LoanBudgetDocument, { loan }: BudgetRequest): Promise<void> {
    this.stored = readLoanBudget(reply, this.groupId);
    this.unanswered = undefined;
    this.loan.set(mergeLoans(this.stored, loan, this.loan()!));
    this.type.set('alter');
    await this.check();
  }

  /**
   * After a refused save: if somebody else has changed the loan, his changes are merged with what was typed here. Tells
   * whether that was so.
   */
  private async meetColleague(): Promise<boolean> {
    const [before, after] = [this.stored!, this.loan()!];
    const document = await this.budgets.get(String(after.budget.document_no));
    const stored = readLoanBudget(document, this.groupId);
    if (stored.header?.modify_time === before.header?.modify_time) return false;
    const may = budgetPermissions(Number(stored.header?.status), this.rights());
    if (!may.mayAlter || may.areChargesAgreed !== this.permissions().areChargesAgreed) return false;
    this.stored = stored;
    const merged = mergeLoans(stored, before, after);
    // A save without an answer may have been stored, so a field that was put back since then has to be sent.
    this.loan.set(this.unanswered ? mergeLoans(merged, this.unanswered, after) : merged);
    this.unanswered = undefined;
    this.settle();
    return true;
  }
}
