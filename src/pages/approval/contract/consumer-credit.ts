/*
 * Holds a loan and its charges in the one model `formValues` and writes each edit back as a new
 * object, with either `budget` or `budgetChargeList` replaced. What is displayed is derived from
 * that model: `all` is the stored list, `rows` the counted part of it, and `sum` adds up `rows`.
 * Each row carries its place in the stored list, which is what `change` needs to find it again.
 * Choosing values and removing charges is left to the owner, through the outputs.
 */
import { Component, computed, input, model, output, signal } from '@angular/core';
import { FormPanel } from '@app/components/form/form-panel';
import type { GroupBudget } from '@app/domain/contract/contract-by-group';
import type { ChargeKind } from '@app/domain/contract/contract-layouts';
import type { ContractMode, LoanChargeRow, LoanRow } from '@app/domain/contract/contract-row';
import type { FieldDef } from '@app/domain/contract/field-definitions';
import type { ContractBaseData } from '@app/domain/contract/form-rows';
import { isCounted } from '@app/domain/contract/loan-figures';
import type { CodeMeaning } from '@app/domain/customer/code-lists';
import type { FormField } from '@app/domain/form/form-field';
import { toNumber } from '@app/domain/number/amounts';
import { toOptions } from '@app/domain/select/options';
import type { Answer } from '@app/domain/server/answer';
import { dayOf } from '@app/domain/time/days';
import { ChargeHead } from './charge-head';
import { ContractSegmentComponent, type TappedField } from './contract-segment';

/**
 * `index` is the place in the stored `budgetChargeList`, not among the displayed rows. If the
 * first of three charges is not counted, the first row displayed has index 1.
 */
interface PlacedCharge {
  item: LoanChargeRow;
  index: number;
}

/** The loan of a vehicle group, and the charges that come with it. */
@Component({
  selector: 'consumer-credit',
  imports: [ChargeHead, ContractSegmentComponent, FormPanel],
  templateUrl: './consumer-credit.html',
  styleUrl: './charge-rows.scss',
})
export class ConsumerCreditComponent {
  readonly fieldConfig = input.required<{
    list: readonly (readonly FieldDef<keyof LoanRow>[])[];
    item: readonly ChargeKind[];
  }>();
  readonly formValues = model<GroupBudget>();
  readonly type = input<ContractMode>('check');
  readonly baseData = input.required<Answer<ContractBaseData>>();
  /** The options for a charge's "款项类型". */
  readonly moneyTypes = input<readonly CodeMeaning[]>([]);

  /** A field was tapped for which the owner opens a choice; "object_name" means a charge's payee. */
  readonly onVoted = output<TappedField | 'object_name'>();
  readonly onBlur = output<FieldDef>();
  readonly onBudget = output();
  readonly onRemoveCost = output<PlacedCharge & { key: string }>();

  protected readonly isEdited = computed(() => this.type() !== 'check');
  /**
   * Holds the keys of all open parts, so several can be open at once.
   */
  protected readonly opened = signal<readonly string[]>([]);
  /**
   * Every stored charge, counted or not; an empty list as long as there is no model value or no
   * charge list.
   */
  private readonly all = computed(() => this.formValues()?.budgetChargeList ?? []);
  /**
   * The index is taken before the filter, otherwise an edit would land on the wrong charge. The
   * shortened date goes into a copy, so the stored record keeps its own form of it.
   */
  protected readonly rows = computed(() =>
    this.all()
      .map((row, index): PlacedCharge => ({
        item: { ...row, payment_date: dayOf(row.payment_date) },
        index,
      }))
      .filter(({ item }) => isCounted(item)),
  );
  /**
   * Charges that `isCounted` rejects are already gone from `rows` and add nothing; without rows
   * the sum is 0.
   */
  protected readonly sum = computed(() =>
    this.rows().reduce((sum, { item }) => sum + toNumber(item.loan_amount), 0),
  );
  /**
   * Asks for `all`, not `rows`: readers get this part as soon as a charge is stored, even if none
   * is counted.
   */
  protected readonly isShown = computed(() => this.isEdited() || !!this.all().length);

  /**
   * The fields are built per row because the due date is locked by the row's own `isDisabled`, and
   * only when that is exactly true. The money type is offered by its meaning, which is also the
   * column the field edits.
   */
  protected fieldsOf(row: LoanChargeRow): FormField<LoanChargeRow>[] {
    const amount = (key: keyof LoanChargeRow, label: string): FormField<LoanChargeRow> => ({
      kind: 'number',
      key,
      label,
      placeholder: '0',
    });
    return [
      { kind: 'text', key: 'charge_name', label: '费用名称' },
      {
        kind: 'select',
        key: 'money_type_meaning',
        label: '款项类型',
        options: toOptions(this.moneyTypes().map(({ meaning }) => meaning)),
      },
      amount('income', '收入金额'),
      amount('expenditure', '支出'),
      amount('loan_amount', '贷款'),
      { kind: 'date', key: 'payment_date', label: '应付日期', isReadonly: row.isDisabled === true },
      { kind: 'picker', key: 'object_name', label: '应付对象', placeholder: '点击选择应付对象' },
      { kind: 'area', key: 'remark', label: '备注' },
    ];
  }

  /**
   * Builds a new array each time, since a signal that gets the same array back does not notify its
   * readers.
   */
  protected showIndex(key: string): void {
    this.opened.update((keys) =>
      keys.includes(key) ? keys.filter((other) => other !== key) : [...keys, key],
    );
  }

  /**
   * Without a model value there is nothing to merge into: `values &&` keeps it undefined and the
   * change is dropped.
   */
  protected changeBudget(budget: LoanRow): void {
    this.formValues.update((values) => values && { ...values, budget });
  }

  /**
   * Expects the index from PlacedCharge. The changes are laid over the stored row, not the
   * displayed copy, so columns absent from `changes` keep their stored values.
   */
  protected change(index: number, changes: LoanChargeRow): void {
    const budgetChargeList = this.all().map((row, place) => (place === index ? { ...row, ...changes } : row));
    this.formValues.update((values) => values && { ...values, budgetChargeList });
  }
}
