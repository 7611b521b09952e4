import { inject, Injectable } from '@angular/core';
import { pickStockVehicles, pickVehicleModel } from '@app/components/vehicle/pick';
import { Contracts } from '@app/core/contract/contracts';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Popedoms } from '@app/core/session/popedoms';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { isLive, type ContractRow } from '@app/domain/contract/contract-records';
import { ContractEditor } from './contract-editor';

/** What a chosen vehicle or model never brings along: it belongs to the contract's own record. */
const ownColumns = [
  'opCode',
  'status',
  'group_id',
  'group_no',
  'contract_no',
  'contract_detail_id',
  'vehicle_quantity',
  'vehicle_price',
  'vehicle_color',
];

function withoutOwn(record: ContractRow, ...kept: string[]): ContractRow {
  const strange = ownColumns.filter((column) => !kept.includes(column));
  return Object.fromEntries(Object.entries(record).filter(([column]) => !strange.includes(column)));
}

/** Finds the model of a vehicle group, and vehicles in stock for it. */
@Injectable()
export class VehicleChoice {
  private readonly contracts = inject(Contracts);
  private readonly editor = inject(ContractEditor);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);

  async pickModel(): Promise<void> {
    const { group, details } = this.editor.group()!;
    if (details.some((row) => isLive(row) && row['vehicle_vin']))
      return this.toasts.show('该车型已经配车 不能修改车型');
    const model = await pickVehicleModel(this.pages, {
      isContract: true,
      contract: this.editor.info(),
      vehicleStrain: String(group['vehicle_strain'] ?? ''),
    });
    if (!model) return;
    const row: ContractRow = { ...model };
    this.editor.changeGroup({
      group: {
        ...group,
        ...withoutOwn(row),
        vehicle_strain: row['vehicleStrain'],
        vno_id: row['self_id'],
        vehicle_cost: row['reference_cost'],
        product_model: row['product_model'],
      },
      details: details.map((detail) => ({ ...detail, vehicle_sales_code: row['product_model'] })),
    });
  }

  /** Takes vehicles of the stock for the row, or for this and other free ones. */
  async match(row: ContractRow): Promise<void> {
    const { ReplacementVehicles, SupplyCar } = PopedomCodes.Contract;
    const isExchange = !!row['vehicle_vin'];
    if (!this.popedoms.isHasPopedom(isExchange ? ReplacementVehicles : SupplyCar))
      return this.toasts.show(isExchange ? '您没有换车权限' : '您没配车权限');
    if (isExchange && !(await this.mayChange(row))) return;

    const { group, details } = this.editor.group()!;
    const live = details.filter(isLive);
    const matched = live.filter((detail) => detail['vehicle_vin']);
    const free = live.filter((detail) => !detail['vehicle_vin']);
    const vehicles = await pickStockVehicles(this.pages, {
      filter: { vehicleVno: String(group['vehicle_vno'] ?? '') },
      vehicleDetail: matched,
      vehicleQuantity: isExchange ? 1 : free.length,
    });
    if (!vehicles?.length) return;
    const places = vehicles.length > 1 ? free : [row];
    const chosen = new Map(places.map((place, index) => [place, vehicles[index] as ContractRow | undefined]));
    const isNew = vehicles.length - Number(isExchange);
    this.editor.changeGroup({
      group: { ...group, can_use_qty: Math.max(0, Number(group['can_use_qty']) - isNew || 0) },
      details: details.map((detail) => {
        const vehicle = chosen.get(detail);
        return vehicle ? { ...detail, ...withoutOwn(vehicle, 'vehicle_color') } : detail;
      }),
    });
  }

  /** A vehicle that has been delivered, for one, stays on its contract. */
  async mayChange(row: ContractRow): Promise<boolean> {
    if (row.opCode === 'CREATE') return true;
    return !!(await this.work.run(() => this.contracts.checkVinChange(String(row['contract_detail_id']))));
  }
}
