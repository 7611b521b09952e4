import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { pickCharges, pickInsurer } from '@app/components/contract/pick';
import { DateField } from '@app/components/form/date-field';
import { TextField } from '@app/components/form/text-field';
import { LightIcon } from '@app/components/page/light-icon';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import {
  addCharges,
  changeCharge,
  idOfCharge,
  liveRows,
  removeCharge,
  type AddedKind,
} from '@app/domain/contract/charge-rows';
import { ContractChargeKinds } from '@app/domain/contract/contract-layouts';
import type { AnyCharge, ChargeRows } from '@app/domain/contract/contract-row';
import { editingOf, isOpen } from '@app/domain/contract/editability';
import { isCounted } from '@app/domain/contract/loan-figures';
import { readAmount, toNumber } from '@app/domain/number/amounts';
import { chevronDown, chevronForward, trashOutline } from 'ionicons/icons';
import { ContractEditor } from './contract-editor';

interface Section<Column> {
  title: string;
  /** The heading above the names, which stand in `column`. */
  name: string;
  column: Column;
  cost: Column;
  /** The title of the picker. */
  picker: string;
}

const sections: { [Kind in AddedKind]: Section<keyof ChargeRows[Kind]> } = {
  item: { title: '改装明细', name: '项目名称', column: 'item_name', cost: 'item_cost', picker: '改装明细' },
  insurance: {
    title: '保险明细',
    name: '险种名称',
    column: 'category_name',
    cost: 'category_cost',
    picker: '保险明细',
  },
  charge: {
    title: '费用明细',
    name: '项目名称',
    column: 'charge_name',
    cost: 'charge_pf',
    picker: '其他明细',
  },
  budgetChargeList: {
    title: '消贷费用',
    name: '费用名称',
    column: 'charge_name',
    cost: 'cost',
    picker: '消贷费用',
  },
};

/** The costs of one kind, for the vehicles of the current group or for its loan. */
@Component({
  selector: 'charge-section',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [DateField, LightIcon, TextField],
  templateUrl: './charge-section.html',
  styleUrl: './charge-section.scss',
})
export class ChargeSection {
  protected readonly editor = inject(ContractEditor);
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);

  readonly kind = input.required<AddedKind>();
  /** The loan can only be changed on its own page. */
  readonly isClosed = input(false);

  protected readonly isExpanded = computed(() => this.editor.isShow().has(this.kind()));
  protected readonly isRemoving = computed(() => this.editor.chargeRemove().has(this.kind()));
  protected readonly section = computed(() => sections[this.kind()]);
  protected readonly income = computed(() => ContractChargeKinds[this.kind()].income);
  private readonly all = computed((): readonly AnyCharge[] => {
    const [kind, group] = [this.kind(), this.editor.group()];
    if (!group) return [];
    return kind === 'budgetChargeList' ? group.budget.budgetChargeList : group.charges[kind];
  });
  protected readonly rows = computed(() => liveRows(this.all()));
  protected readonly isEdited = computed(() => this.editor.isChangedBySeller() && !this.isClosed());
  /** Once all vehicles are delivered, no charge can be removed. */
  protected readonly isFinal = computed(() => this.editor.isDelivered() && !isOpen(this.editor.editing()));
  protected readonly idOfCharge = idOfCharge;
  protected readonly readAmount = readAmount;
  protected readonly icons = { open: chevronDown, closed: chevronForward, remove: trashOutline };

  /** A charge of the loan that was agreed on and then ended. It isn't counted any more. */
  protected isEnded(row: AnyCharge): boolean {
    return this.kind() === 'budgetChargeList' && !isCounted(row);
  }

  protected isOpen(row: AnyCharge): boolean {
    return !this.isEnded(row) && isOpen(editingOf(row, this.editor.groupEditing()));
  }

  private setRows(rows: AnyCharge[]): void {
    const [kind, { charges, budget }] = [this.kind(), this.editor.group()!];
    this.editor.changeGroup(
      kind === 'budgetChargeList'
        ? { budget: { ...budget, budgetChargeList: rows } }
        : { charges: { ...charges, [kind]: rows } },
    );
    this.editor.settle();
  }

  protected async add(): Promise<void> {
    if (!this.editor.mayAdd()) return this.toasts.show('该合同当前状态不支持添加费用');
    const catalogue = await this.work.ask(() => this.editor.catalogue(this.kind()));
    if (!catalogue) return;
    if (!this.isExpanded()) this.editor.toggle(this.editor.isShow, this.kind());
    const entries = await pickCharges(this.pages, {
      data: catalogue.result,
      title: this.section().picker,
      chargeData: this.rows(),
    });
    if (entries) this.setRows(addCharges(this.all(), this.kind(), entries, this.editor.group()!.group));
  }

  protected remove(row: AnyCharge): void {
    const rest = removeCharge(this.all(), this.kind(), row);
    if (rest) this.setRows(rest);
    else this.toasts.show('改项目费用已报销 不能删除');
  }

  protected change(row: AnyCharge, change: AnyCharge): void {
    this.setRows(changeCharge(this.all(), this.kind(), row, change));
  }

  protected readonly withoutDebt = (amount: string): string => {
    if (toNumber(amount) >= 0) return amount;
    this.toasts.show('金额不能为负数');
    return '0';
  };

  protected changeAmount(row: AnyCharge, column: keyof AnyCharge, amount: unknown): void {
    this.change(row, { [column]: amount });
  }

  protected async pickInsurer(row: AnyCharge): Promise<void> {
    const insurer = await pickInsurer(this.pages, {
      stationId: String(this.editor.info().station_id ?? ''),
    });
    if (insurer) this.change(row, { object_name: insurer.object_name, supplier_id: insurer.object_id });
  }
}
