import { Component, computed, input, model, output, signal } from '@angular/core';
import { FormPanel } from '@app/components/form/form-panel';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { Tapped } from '@app/components/page/tapped';
import {
  chargeForm,
  countCharges,
  finishChargeRow,
  readChargeRow,
  sumCharges,
} from '@app/domain/contract/charge-forms';
import { noCharges, type GroupCharges } from '@app/domain/contract/contract-by-group';
import type { ChargeKind } from '@app/domain/contract/contract-layouts';
import { isLive, type AnyCharge, type ContractMode } from '@app/domain/contract/contract-row';
import { withoutZero } from '@app/domain/contract/loan-budget';
import type { FormField } from '@app/domain/form/form-field';
import { isGiven } from '@app/domain/server/records';
import { ChargeHead } from './charge-head';

type Kind = keyof GroupCharges;

/** A charge of a vehicle group, with its kind and its place among the charges of that kind. */
interface PlacedCharge {
  item: AnyCharge;
  key: Kind;
  index: number;
}

/** What a vehicle group costs besides its vehicles, kind by kind. One kind is open at a time. */
@Component({
  selector: 'charge-list',
  imports: [ChargeHead, EmptyListView, FormPanel, Tapped],
  templateUrl: './charge-list.html',
  styleUrl: './charge-rows.scss',
})
export class ChargeListComponent {
  protected readonly isGiven = isGiven;
  readonly fieldConfig = input<readonly ChargeKind[]>([]);
  readonly formValues = model<GroupCharges>(noCharges);
  readonly type = input<ContractMode>('check');
  /** Whether the records' columns are named like "customer_name" and not like "customerName". */
  readonly isUnderline = input(false);

  /** The user wants to add a charge of this kind. */
  readonly onConsumptionCosts = output<Kind>();
  /** The charge's name was tapped, to choose another one in its place. Readers can tap it too. */
  readonly onCharge = output<PlacedCharge>();
  /** The user deletes a charge. Its amount is 0 by now; the owner removes the row. */
  readonly onRemoveCost = output<PlacedCharge>();
  /** The charge whose amount the user begins to type, or "remark" for any other field. */
  readonly onFocusInput = output<AnyCharge | 'remark'>();
  readonly onBlur = output<AnyCharge | 'remark'>();

  protected readonly readChargeRow = readChargeRow;
  protected readonly opened = signal<Kind | undefined>(undefined);
  protected readonly isEdited = computed(() => this.type() !== 'check');
  protected readonly isEmpty = computed(
    () => !this.isEdited() && !Object.values(this.formValues()).some((rows: AnyCharge[]) => rows.length),
  );
  protected readonly kinds = computed(() =>
    this.fieldConfig()
      .map((kind) => ({ kind, key: kind.key as Kind, rows: this.formValues()[kind.key as Kind] }))
      .filter(({ rows }) => this.isEdited() || rows.length)
      .map(({ kind, key, rows }) => {
        const form = chargeForm(key, this.isUnderline());
        return {
          kind,
          key,
          form,
          count: countCharges(rows),
          sum: sumCharges(rows, form.amount),
          rows: rows
            .map((item: AnyCharge, index) => ({ item, key, index }))
            .filter(({ item }) => isLive(item)),
        };
      }),
  );

  protected showIndex(key: Kind): void {
    this.opened.update((opened) => (opened === key ? undefined : key));
  }

  protected set(charge: PlacedCharge, changes: AnyCharge): void {
    this.change(charge, (row) => ({ ...row, ...changes }));
  }

  private change({ key, index }: PlacedCharge, change: (row: AnyCharge) => AnyCharge): AnyCharge {
    const rows = this.formValues()[key].map((row, place) => (place === index ? change(row) : row));
    this.formValues.update((charges) => ({ ...charges, [key]: rows }));
    return rows[index];
  }

  protected enter(charge: PlacedCharge, { kind, key }: FormField<AnyCharge>): void {
    this.onFocusInput.emit(
      kind === 'number' ? this.change(charge, (row) => withoutZero(row, key)) : 'remark',
    );
  }

  protected finish(charge: PlacedCharge, { kind, key }: FormField<AnyCharge>): void {
    if (kind === 'number')
      this.onBlur.emit(this.change(charge, (row) => finishChargeRow(row, charge.key, key)));
    else if (kind === 'text') this.onBlur.emit('remark');
  }

  protected removeCharge(charge: PlacedCharge, amount: string): void {
    this.onRemoveCost.emit({ ...charge, item: this.change(charge, (row) => ({ ...row, [amount]: 0 })) });
  }
}
