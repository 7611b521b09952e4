import { inject, Injectable } from '@angular/core';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { Customers } from '@app/core/customer/customers';
import { Work } from '@app/core/ui/work';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import { withModel } from '@app/domain/contract/chosen-vehicles';
import { groupAt, placeOfGroup, withGroup } from '@app/domain/contract/contract-by-group';
import { withCustomer, withLead, withoutLead, withSigner } from '@app/domain/contract/contract-parties';
import { isLive, type VehicleGroup } from '@app/domain/contract/contract-row';
import { withQuotation, type Quotation } from '@app/domain/contract/quotation';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { changesBetween } from '@app/domain/form/changes';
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

  /** The vehicle group whose model hasn't been looked up yet. */
  private wanted?: VehicleGroup;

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
    if (hasVehicle) return;
    this.wanted = this.editor.group()!.group;
    await this.work.ask(() => this.completeModel());
  }

  /**
   * Looks up the lead's vehicle model, of which the lead holds only a part. Also to be called before a save, since the user
   * may have given up waiting for it.
   */
  async completeModel(): Promise<void> {
    const { wanted } = this;
    if (!wanted) return;
    const models = await this.findModels(wanted.vehicle_vno);
    // The answer may come after another one, or after a save.
    if (this.wanted !== wanted || this.editor.type() === 'check') return;
    this.wanted = undefined;
    const model = models.find(({ vehicle_vno }) => vehicle_vno === wanted.vehicle_vno);
    const index = placeOfGroup(this.editor.values(), wanted.group_id);
    if (!model || index < 0) return;
    const current = groupAt(this.editor.values(), index);
    // The user may have chosen another model meanwhile.
    if (current.group.vehicle_vno !== wanted.vehicle_vno) return;
    const { group, details } = withModel(current, { ...model });
    const typed = changesBetween(wanted, current.group);
    this.editor.values.update((values) =>
      withGroup(values, index, { group: { ...group, ...typed }, details }),
    );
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
