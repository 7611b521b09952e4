import { inject, Injectable } from '@angular/core';
import { pickStockVehicles, pickVehicleModel } from '@app/components/vehicle/pick';
import { Contracts } from '@app/core/contract/contracts';
import { PageOpener } from '@app/core/navigation/page-opener';
import { mayBeStored } from '@app/core/server/last-save';
import { Popedoms } from '@app/core/session/popedoms';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { withModel, withVehicle, withVin } from '@app/domain/contract/chosen-vehicles';
import type { ContractFormValues } from '@app/domain/contract/contract-by-group';
import { isLive, type DeliveryRow } from '@app/domain/contract/contract-row';
import { changesBetween } from '@app/domain/form/changes';
import { findRow } from '@app/domain/server/records';
import { ContractEditor } from './contract-editor';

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
    if (details.some((row) => isLive(row) && row.vehicle_vin))
      return this.toasts.show('该车型已经配车 不能修改车型');
    const model = await pickVehicleModel(this.pages, {
      isContract: true,
      contract: this.editor.info(),
      vehicleStrain: String(group.vehicle_strain ?? ''),
    });
    if (model) this.editor.changeGroup(withModel(this.editor.group()!, { ...model }));
  }

  /**
   * Assigns a vehicle of the stock to the row. If the user chooses several, they fill the rows without a vehicle, from
   * the first one on.
   */
  async match(row: DeliveryRow): Promise<void> {
    const { ReplacementVehicles, SupplyCar } = PopedomCodes.Contract;
    const isExchange = !!row.vehicle_vin;
    if (!this.popedoms.isHasPopedom(isExchange ? ReplacementVehicles : SupplyCar))
      return this.toasts.show(isExchange ? '您没有换车权限' : '您没配车权限');
    // A VIN that was typed just before is checked first.
    if (!(await this.work.ended()) || (isExchange && !(await this.mayChange(row)))) return;

    const before = this.editor.group()!;
    const live = before.details.filter(isLive);
    const matched = live.filter((detail) => detail.vehicle_vin);
    const free = live.filter((detail) => !detail.vehicle_vin);
    const vehicles = await pickStockVehicles(this.pages, {
      filter: { vehicleVno: String(before.group.vehicle_vno ?? '') },
      vehicleDetail: matched,
      vehicleQuantity: isExchange ? 1 : free.length,
      taken: this.editor
        .values()
        .vehicleDetailList.flat()
        .filter(isLive)
        .map((detail) => detail.vehicle_vin),
    });
    if (!vehicles?.length) return;
    const places = (vehicles.length > 1 ? free : [row]).map((place) => place.contract_detail_id);
    const taken = vehicles.length - Number(isExchange);
    const { group, details } = this.editor.group()!;
    this.editor.changeGroup({
      group: { ...group, can_use_qty: Math.max(0, Number(group.can_use_qty) - taken || 0) },
      details: details.map((detail) => {
        const place = places.indexOf(detail.contract_detail_id);
        return place in vehicles ? withVehicle(detail, { ...vehicles[place] }) : detail;
      }),
    });
  }

  /**
   * Whether the server lets the row's vehicle be exchanged. A delivered one, for example, has to stay, and comes back if
   * another VIN was typed over it.
   */
  async mayChange(row: DeliveryRow): Promise<boolean> {
    if (row.opCode === 'CREATE') return true;
    const id = row.contract_detail_id;
    const check = async (signal: AbortSignal) => {
      try {
        await this.contracts.checkVinChange(String(id));
      } catch (failure) {
        const isRefused = !mayBeStored(failure);
        if (isRefused && !signal.aborted) this.putBack(id);
        throw failure;
      }
    };
    return !!(await this.work.ask(check));
  }

  private putBack(id: unknown): void {
    const find = (values: ContractFormValues) =>
      findRow(values.vehicleDetailList.flat(), 'contract_detail_id', id);
    const assigned = find(this.editor.stored());
    // Only a vehicle from the stock has this id. The server has allowed it already.
    const isTyped = !find(this.editor.values())?.vehicle_id;
    if (assigned && isTyped) this.editor.changeRow(id, changesBetween(withVin(assigned, ''), assigned));
  }
}
