import { inject, Injectable } from '@angular/core';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { Customers } from '@app/core/customer/customers';
import { Work } from '@app/core/ui/work';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import { withModel } from '@app/domain/contract/chosen-vehicles';
import { withCustomer, withLead, withoutLead, withSigner } from '@app/domain/contract/contract-parties';
import { isLive } from '@app/domain/contract/contract-row';
import { withQuotation, type Quotation } from '@app/domain/contract/quotation';
import { findRow } from '@app/domain/server/records';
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
    const answer = await this.work.run(() => this.records.get(customerId), '加载线索数据中....');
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
    if (!hasVehicle) await this.work.run(() => this.findWanted());
  }

  /** Looks up the lead's vehicle model, of which the lead holds only the name. */
  private async findWanted(): Promise<void> {
    const wanted = this.editor.group()!.group.vehicle_vno;
    if (!wanted) return;
    const { rows } = await this.catalogue.models({ keyword: String(wanted), pageNo: 1 }, true);
    const model = rows.find((row) => row.vehicle_vno === wanted);
    const current = this.editor.group()!;
    if (model && current.group.vehicle_vno === wanted)
      this.editor.changeGroup(withModel(current, { ...model }));
  }

  async takeQuotation(quotation: Quotation): Promise<void> {
    this.editor.values.update((values) => withQuotation(values, quotation));
    this.editor.fitRows();
    this.editor.settle();
    const { customerName, vehicleVno } = quotation.quotationInfo;
    if (customerName) await this.work.run(() => this.findSigner(String(customerName)));
    if (vehicleVno) await this.work.run(() => this.findModel(String(vehicleVno)));
  }

  /** Looks up the quotation's customer, of whom it holds only the name. */
  private async findSigner(keyword: string): Promise<void> {
    const { rows } = await this.customers.signed({ keyword, pageNo: 1, pageSize: 20 });
    const customer = rows.find(({ object_name }) => object_name === keyword) ?? rows[0];
    if (!customer) return;
    const linkman = customer.service_linkman || customer.linkman || undefined;
    this.editor.values.update((values) => withSigner(values, { ...customer }, linkman));
  }

  private async findModel(keyword: string): Promise<void> {
    const { rows } = await this.catalogue.models({ keyword, pageNo: 1 }, true);
    const model = rows.find(({ vehicle_vno }) => vehicle_vno === keyword) ?? rows[0];
    if (model) this.editor.changeGroup(withModel(this.editor.group()!, { ...model }));
  }
}
