import { inject, Injectable } from '@angular/core';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { Customers } from '@app/core/customer/customers';
import { Work } from '@app/core/ui/work';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import { withModel } from '@app/domain/contract/chosen-vehicles';
import { groupAt, placeOfGroup, withGroup } from '@app/domain/contract/contract-by-group';
import { withCustomer, withLead, withoutLead, withSigner } from '@app/domain/contract/contract-parties';
import { isLive } from '@app/domain/contract/contract-row';
import { withQuotation, type Quotation } from '@app/domain/contract/quotation';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { findRow } from '@app/domain/server/records';
import type { VehicleModelRow } from '@app/domain/vehicle/vehicle-choices';
import { ContractEditor } from './contract-editor';

/** Fills a new contract from records that exist already: a customer, a lead or a quotation. */
@Injectable()
export class ContractSources {
  private readonly catalogue = inject(VehicleCatalogue);
  private readonly customers = inject(Customers);
  private readonly editor = inject(ContractEditor);
  private readonly records = inject(CustomerRecords);
  private readonly work = inject(Work);

  /** Copies a customer into the contract, and what the lead wants to buy. */
  async takeCustomer(customerId: string, visitorNo: unknown): Promise<void> {
    const answer = await this.work.ask(() => this.records.get(customerId), '加载线索数据中....');
    const aggregate = answer?.result;
    if (!aggregate) return;
    const lead = findRow(aggregate.presell_visitors, 'visitor_no', visitorNo);
    this.editor.values.update((values) =>
      withCustomer(withoutLead(values), { ...aggregate.interested_customers[0] }),
    );
    const current = this.editor.group();
    if (!lead || !current) return;
    const hasVehicle = current.details.some((row) => isLive(row) && row.vehicle_vin);
    const index = this.editor.vehicleGroupIndex();
    this.editor.values.update((values) => withLead(values, index, { ...lead }, hasVehicle));
    if (!hasVehicle) this.editor.fitRows();
    this.editor.settle();
    if (!hasVehicle) await this.work.ask(() => this.completeModels());
  }

  /**
   * Looks up the vehicle models of a new contract of which it has only the names, since leads hold no more. Also to be
   * called before a save, since the user may have given up waiting for them.
   */
  async completeModels(): Promise<void> {
    if (this.editor.type() !== 'add') return;
    for (const { group_id, vehicle_vno, vno_id } of this.editor.values().vehicleGroupList) {
      if (!vehicle_vno || vno_id) continue;
      const model = (await this.findModels(vehicle_vno)).find((row) => row.vehicle_vno === vehicle_vno);
      const index = placeOfGroup(this.editor.values(), group_id);
      const current = index < 0 ? undefined : groupAt(this.editor.values(), index);
      if (model && current?.group.vehicle_vno === vehicle_vno)
        this.editor.values.update((values) => withGroup(values, index, withModel(current, { ...model })));
    }
  }

  /** Looks up the quotation's customer and model, too, of which it holds only the names. */
  async takeQuotation(quotation: Quotation): Promise<void> {
    this.editor.values.update((values) => withQuotation(values, quotation));
    this.editor.fitRows();
    this.editor.settle();
    const { customerName, vehicleVno } = quotation.quotationInfo;
    const answer = await this.work.ask(() =>
      Promise.all([this.findSigners(customerName), this.findModels(vehicleVno)]),
    );
    if (!answer) return;
    const [signers, models] = answer.result;
    const signer = signers.find(({ object_name }) => object_name === customerName) ?? signers[0];
    const linkman = signer?.service_linkman || signer?.linkman || undefined;
    if (signer) this.editor.values.update((values) => withSigner(values, { ...signer }, linkman));
    const model = models.find(({ vehicle_vno }) => vehicle_vno === vehicleVno) ?? models[0];
    if (model) this.editor.changeGroup(withModel(this.editor.group()!, { ...model }));
  }

  private async findSigners(name: unknown): Promise<readonly CustomerListRow[]> {
    if (!name) return [];
    return (await this.customers.signed({ keyword: String(name), pageNo: 1, pageSize: 20 })).rows;
  }

  private async findModels(name: unknown): Promise<readonly VehicleModelRow[]> {
    if (!name) return [];
    return (await this.catalogue.models({ keyword: String(name), pageNo: 1 }, true)).rows;
  }
}
