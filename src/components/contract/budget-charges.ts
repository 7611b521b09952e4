/*
 * Shows the charge rows of one loan and turns what the user does into new versions of the list.
 * The rows belong to the parent: edits go through the domain functions, and the result is written
 * back to the two-way `charges` model as a new array. Rows are found by `self_id`, which also
 * marks the unfolded one. `entered` and `left` tell the parent when typing starts and when an edit
 * is finished, so that it can do its calculations then.
 */
import { Component, computed, inject, input, model, output } from '@angular/core';
import dayjs from 'dayjs/esm';
import { chevronDown, chevronForward } from 'ionicons/icons';
import type { LoanBudgetInitData } from '@app/core/contract/loan-budgets';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { CatalogueEntry, ContractInfo, LoanChargeRow, LoanRow } from '@app/domain/contract/contract-row';
import {
  changeMoneyType,
  finishCharge,
  isChargeOpen,
  isDeposit,
  isReplaceable,
  newLoanCharge,
  removeLoanCharge,
  replaceCharge,
  withoutAmounts,
  withoutZero,
  type BudgetPermissions,
} from '@app/domain/contract/loan-budget';
import { isCounted } from '@app/domain/contract/loan-figures';
import type { FormField } from '@app/domain/form/form-field';
import { meaningOptions } from '@app/domain/select/options';
import { derive, type Answer } from '@app/domain/server/answer';
import { today } from '@app/domain/time/days';
import { FormPanel } from '../form/form-panel';
import { LightIcon } from '../page/light-icon';
import { pickCharges } from './pick';

/**
 * The keys are columns of a charge row, and `fieldsOf` makes one number field of each, in this
 * order. `as const` keeps them literal, so that the compiler checks them against the row's
 * columns.
 */
const amounts = [
  { key: 'income', label: '收入' },
  { key: 'expenditure', label: '支出' },
  { key: 'loan_amount', label: '费用贷款' },
] as const;

/**
 * `canGo` compares with the 30 of 终止, so the two have to be changed together.
 */
const states = [
  { label: '新增', value: 10 },
  { label: '追加', value: 20 },
  { label: '终止', value: 30 },
];

/** The charges of a loan, such as fees and deposits. One of them is unfolded at a time. */
@Component({
  selector: 'budget-charges',
  imports: [FormPanel, LightIcon],
  templateUrl: './budget-charges.html',
  styleUrl: './budget-charges.scss',
})
export class BudgetCharges {
  private readonly pages = inject(PageOpener);

  readonly charges = model.required<LoanChargeRow[]>();
  readonly budget = input.required<LoanRow>();
  readonly contract = input.required<ContractInfo>();
  readonly catalogue = input.required<readonly CatalogueEntry[]>();
  readonly initData = input.required<Answer<LoanBudgetInitData>>();
  readonly permissions = input.required<BudgetPermissions>();
  readonly isEdited = input.required<boolean>();
  /** The `self_id` of the unfolded charge. */
  readonly opened = model<unknown>();
  readonly entered = output();
  /** A field has been left, so that amounts can be calculated. */
  readonly left = output();

  protected readonly icons = { open: chevronDown, closed: chevronForward };
  protected readonly isCounted = isCounted;
  /**
   * The status is converted first, so "30" and 30 both count as 终止. Such a row can't go, nor can
   * one already marked DELETE.
   */
  protected readonly canGo = (row: LoanChargeRow) => Number(row.status) !== 30 && row.opCode !== 'DELETE';

  private readonly moneyTypes = computed(() =>
    derive(this.initData(), ({ money_type }) => meaningOptions(money_type)),
  );

  protected fieldsOf(row: LoanChargeRow): FormField<LoanChargeRow>[] {
    const isAgreed = this.permissions().areChargesAgreed;
    // Closed is decided column by column: one row can have an open amount beside a locked status.
    // Outside editing every column is closed, whatever the row says.
    const isClosed = (column: keyof LoanChargeRow) =>
      !this.isEdited() || !isChargeOpen(row, column, isAgreed);
    return [
      { kind: 'select', key: 'status', label: '状态', options: states, isReadonly: isClosed('status') },
      {
        kind: 'picker',
        key: 'charge_name',
        label: '费用名称',
        isReadonly: !this.isEdited() || !isReplaceable(row, isAgreed),
      },
      {
        kind: 'select',
        key: 'money_type',
        label: '款项类型',
        options: this.moneyTypes(),
        isReadonly: isClosed('money_type'),
      },
      ...amounts.map(({ key, label }): FormField<LoanChargeRow> => ({
        kind: 'number',
        key,
        label,
        isReadonly: isClosed(key),
      })),
      {
        kind: 'date',
        key: 'payment_date',
        label: '应付日期',
        min: today(),
        max: dayjs().add(3, 'year').format('YYYY-MM-DD'),
        isReadonly: isClosed('payment_date'),
      },
      ...(isDeposit(row)
        ? [{ kind: 'text', key: 'object_name', label: '应付对象', isReadonly: true } as const]
        : []),
    ];
  }

  /**
   * Tapping the unfolded row folds it, and tapping another moves the single id over. Either way a
   * field may have been open, so `left` is sent too.
   */
  protected toggle({ self_id }: LoanChargeRow): void {
    this.opened.update((opened) => (opened === self_id ? undefined : self_id));
    this.left.emit();
  }

  /**
   * `change` gets the row as it stands in the model now, not the one the caller holds, which may
   * be older. If no row has this `self_id` any more, the list keeps its contents.
   */
  private replace({ self_id }: LoanChargeRow, change: (row: LoanChargeRow) => LoanChargeRow): void {
    this.charges.update((rows) => rows.map((row) => (row.self_id === self_id ? change(row) : row)));
  }

  /**
   * A new money type affects more than its own column and needs the contract, so it takes its own
   * way. Only `money_type` is taken from `changes` then; other keys beside it would be dropped.
   */
  protected change(row: LoanChargeRow, changes: LoanChargeRow): void {
    this.replace(row, (own) =>
      'money_type' in changes
        ? changeMoneyType(own, changes.money_type, this.contract())
        : { ...own, ...changes },
    );
  }

  protected enter(row: LoanChargeRow, { key }: FormField<LoanChargeRow>): void {
    this.replace(row, (own) => withoutZero(own, key));
    this.entered.emit();
  }

  /**
   * The row is finished before `left` goes out, so that the parent calculates with the final
   * values.
   */
  protected finish(row: LoanChargeRow, { key }: FormField<LoanChargeRow>): void {
    this.replace(row, (own) => finishCharge(own, key, this.contract()));
    this.left.emit();
  }

  protected async addBudget(): Promise<void> {
    // The counted charges go along as `chargeData`. Cancelling, or choosing nothing, leaves the
    // list as it is.
    const entries = await this.pick(this.charges().filter(isCounted));
    if (!entries?.length) return;
    const status = this.permissions().newChargeStatus;
    const rows = entries.map((entry) =>
      newLoanCharge(withoutAmounts(entry), this.budget(), this.contract(), status),
    );
    this.charges.update((charges) => [...charges, ...rows]);
    // With three new rows, the third is unfolded. `rows` can't be empty here, because an empty
    // choice has returned above.
    this.opened.set(rows.at(-1)!.self_id);
  }

  protected async onCharge(row: LoanChargeRow): Promise<void> {
    // One row can only become one other charge, so just the first chosen entry is used. The row is
    // looked up again after the wait.
    const [entry] = (await this.pick([])) ?? [];
    if (!entry) return;
    this.replace(row, (own) => replaceCharge(own, entry, this.contract()));
    this.left.emit();
  }

  private pick(chargeData: readonly LoanChargeRow[]): Promise<CatalogueEntry[] | undefined> {
    return pickCharges(this.pages, { data: this.catalogue(), title: '消贷费用', chargeData });
  }

  protected remove(row: LoanChargeRow): void {
    this.charges.update((charges) => removeLoanCharge(charges, row, this.permissions().areChargesAgreed));
    this.left.emit();
  }
}
