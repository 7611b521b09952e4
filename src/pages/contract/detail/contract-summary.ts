import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { MoneyUnitPipe } from '@app/components/text/pipes';
import { ValueRow } from '@app/components/text/value-row';
import { countDown } from '@app/domain/contract/contract-actions';
import { sumOf } from '@app/domain/contract/contract-amounts';
import { BuyTypes } from '@app/domain/contract/contract-options';
import type { ContractRow } from '@app/domain/contract/contract-row';
import { isCounted } from '@app/domain/contract/loan-figures';
import { readAmount, roundTo, toNumber } from '@app/domain/number/amounts';
import { isSameValue } from '@app/domain/select/options';
import { dayOf } from '@app/domain/time/days';
import { ContractEditor } from './contract-editor';
import { GroupStrip } from './group-strip';

interface Sums {
  income: number;
  cost: number;
  profit: number;
}

interface Line extends Sums {
  kind: string;
  name: string;
}

const kinds = ['车辆', '代收代付'];

function addUp(rows: readonly Sums[]): Sums {
  const sum = (column: keyof Sums) => rows.reduce((total, row) => total + row[column], 0);
  return { income: sum('income'), cost: sum('cost'), profit: sum('profit') };
}

/** A contract at a glance: who, how much, and what it earns. */
@Component({
  selector: 'contract-summary',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [GroupStrip, MoneyUnitPipe, NgTemplateOutlet, ValueRow],
  templateUrl: './contract-summary.html',
  styleUrl: './contract-summary.scss',
})
export class ContractSummary {
  protected readonly editor = inject(ContractEditor);

  protected readonly head = computed(() => {
    const info = this.editor.info();
    const saleModes = this.editor.baseData.value()?.codes['sale_mode'] ?? [];
    return [
      { label: '挂靠公司', value: this.editor.group()?.group['belong_to_supplier_name'] },
      { label: '合同单号', value: info['contract_code'] },
      { label: '签订日期', value: dayOf(info['sign_time'] as string) },
      { label: '购车方式', value: BuyTypes.find(({ value }) => isSameValue(value, info['buy_type']))?.name },
      { label: '距离交车', value: countDown(info['plan_finish_time'] as string) },
      { label: '销售网点', value: info['delivery_locus'] },
      { label: '销售顾问', value: info['seller'] },
      {
        label: '销售模式',
        value: saleModes.find(({ code }) => isSameValue(code, info['sale_mode']))?.meaning,
      },
      { label: '分销商', value: info['commission_merchant_name'] },
    ];
  });

  protected readonly figures = computed(() => {
    const current = this.editor.group();
    if (!current) return [];
    const { group, charges, budget } = current;
    return [
      { label: '车辆型号', value: group['vehicle_vno'] },
      { label: '数量', value: group['vehicle_quantity'] },
      { label: '车辆颜色', value: group['vehicle_color'] },
      { label: '车辆单价', value: readAmount(group['vehicle_price']) },
      { label: '单车改装', value: readAmount(sumOf(charges.item, 'income')) },
      { label: '单车保险', value: readAmount(sumOf(charges.insurance, 'category_income')) },
      { label: '单车费用', value: readAmount(sumOf(charges.charge, 'income')) },
      { label: '车款合计', value: readAmount(group['vehicle_price_total']) },
      {
        label: '消贷费用',
        value: readAmount(sumOf(budget.budgetChargeList.filter(isCounted), 'income') || 0),
      },
      { label: '首付金额', value: readAmount(budget.budget['first_pay_tot']) },
      { label: '贷款金额', value: readAmount(budget.budget['loan_amount']) },
      { label: '期数', value: budget.budget['period_number'] },
      { label: '月供', value: readAmount(budget.budget['month_pay']) },
    ];
  });

  private readonly lines = computed((): Line[] =>
    (this.editor.values().vehicleSaleItemDetails[this.editor.vehicleGroupIndex()] ?? []).map((row) => ({
      kind: String(row['item_type']),
      name: String(row['item_name'] ?? ''),
      income: toNumber(row['income']),
      cost: toNumber(row['cost']),
      profit: toNumber(row['profit']),
    })),
  );
  protected readonly earnings = computed(() =>
    kinds
      .map((kind) => this.lines().filter((line) => line.kind === kind))
      .map((lines, index) => ({ kind: kinds[index], lines, total: addUp(lines) }))
      .filter(({ kind, lines }) => kind === kinds[0] || lines.length),
  );
  protected readonly total = computed(() => addUp(this.earnings().map(({ total }) => total)));

  protected readonly loan = computed(() => {
    const budget = this.editor.group()?.budget;
    if (!budget?.budget.group_id) return undefined;
    const lines = budget.budgetChargeList.filter(isCounted).map((row: ContractRow) => {
      const [income, cost] = [toNumber(row['income']), toNumber(row['cost'])];
      return {
        kind: '消贷',
        name: String(row['charge_name'] ?? ''),
        income,
        cost,
        profit: roundTo(2, income - cost),
      };
    });
    return { lines, total: addUp(lines) };
  });
}
