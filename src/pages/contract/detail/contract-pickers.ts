/*
 * Leads from a column of the contract form to a picker, and from the choice made there to a change
 * in ContractEditor, which holds the contract's state. `open` finds the opener by column, waits
 * for it, and then settles the editor. The openers turn the chosen record into contract fields and
 * write them to the part of the contract they belong to: the info, the selected vehicle group or
 * its budget. A picker left without a choice changes nothing. Choosing a lead goes further, since
 * ContractSources then loads the customer's stored record.
 */
import { inject, Injectable } from '@angular/core';
import { pickWaypoints } from '@app/components/contract/pick';
import {
  confirmCustomer,
  pickCustomer,
  pickCustomerTag,
  pickIntroducer,
  pickRelatedObject,
} from '@app/components/customer/pick';
import { pickColour } from '@app/components/vehicle/pick';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Work } from '@app/core/ui/work';
import {
  asAffiliate,
  asBorrower,
  asCommissionCustomer,
  asDistributor,
  asOwner,
  asSupplier,
  withoutLead,
  withSigner,
  type Party,
} from '@app/domain/contract/contract-parties';
import type { Cell } from '@app/domain/contract/contract-row';
import { painted } from '@app/domain/contract/delivery-rows';
import type { FieldColumn } from '@app/domain/contract/field-definitions';
import type { StaffContact } from '@app/domain/staff/staff-contact';
import { ContractEditor } from './contract-editor';
import { ContractSources } from './contract-sources';
import { VehicleChoice } from './vehicle-choice';

/** Opens the picker of a field, and writes the choice into the contract. */
@Injectable()
export class ContractPickers {
  private readonly editor = inject(ContractEditor);
  private readonly pages = inject(PageOpener);
  private readonly records = inject(CustomerRecords);
  private readonly sources = inject(ContractSources);
  private readonly vehicles = inject(VehicleChoice);
  private readonly work = inject(Work);

  /**
   * A column without an entry has no picker. The arrow functions look up the selected group when
   * the picker is used, not when this map is built.
   */
  private readonly openers: Partial<Record<FieldColumn, () => unknown>> = {
    visitor_name: () => this.pickLead(),
    customer_name: () => this.pickParty((party) => this.editor.values.update((v) => withSigner(v, party))),
    introducer: () => this.pickIntroducer(),
    seller: () => this.pickSeller(),
    commission_merchant_name: () => this.pickDistributor(),
    vehicle_owner_name: () => this.pickParty((party) => this.editor.changeGroupInfo(asOwner(party))),
    // The flag reaches only `confirmCustomer`, when a customer is created from the picker; the
    // picker itself opens as for other parties.
    belong_to_supplier_name: () =>
      this.pickParty((party) => this.editor.changeGroupInfo(asSupplier(party)), true),
    customer_name_profit: () => this.pickParty((party) => this.payCommissionTo(party)),
    vehicle_vno: () => this.vehicles.pickModel(),
    vehicle_color: () => this.pickColour(),
    // Choosing the borrower also sets the affiliated company to the same party, whereas choosing
    // the affiliated company leaves the borrower alone.
    loan_object_name: () =>
      this.pickParty((party) => this.editor.changeBudget({ ...asBorrower(party), ...asAffiliate(party) })),
    affiliated_company_name: () => this.pickParty((party) => this.editor.changeBudget(asAffiliate(party))),
    customerTag: () => this.pickTag(),
    ways_point: () => this.pickWaypoints(),
  };

  async open(column: FieldColumn): Promise<void> {
    await this.openers[column]?.();
    this.editor.settle();
  }

  /** Picks a customer who has signed a contract before, or creates one. */
  private async pickParty(apply: (party: Party) => void, isBelongToSupplier = false): Promise<void> {
    const take = (party?: object) => party && apply({ ...party });
    // Runs when the picker calls back instead of returning a choice. Nobody awaits it, so `open`
    // may have settled the editor before the new customer is confirmed; that is why it settles
    // again itself.
    const callback = async () => {
      take(await confirmCustomer(this.pages, { isContract: true, isBelongToSupplier }));
      this.editor.settle();
    };
    take(await pickCustomer(this.pages, { callback: () => void callback() }));
  }

  /**
   * Writes the receiver to the group and to its detail rows in one change, so that they agree. The
   * rows also take over the group's profit: with 500 on the group, a row that held 300 ends up
   * with 500.
   */
  private payCommissionTo(party: Party): void {
    const { group, details } = this.editor.group()!;
    const receiver = asCommissionCustomer(party);
    this.editor.changeGroup({
      group: { ...group, ...receiver },
      details: details.map((row) => ({ ...row, ...receiver, vehicle_profit: group.vehicle_profit })),
    });
  }

  private async pickLead(): Promise<void> {
    const row = await pickCustomer(this.pages, { visitorCustomers: true });
    if (!row) return;
    // A row without an id names no stored customer, so there is nothing to load and the contract's
    // lead is removed.
    if (!row.object_id) return this.editor.values.update(withoutLead);
    const { object_id } = row;
    const answer = await this.work.ask(() => this.records.isCounterparty(object_id));
    // Stops if the question got no answer. A customer who isn't a counterparty yet must first be
    // confirmed, and cancelling that leaves the contract unchanged.
    if (!answer || !(answer.result || (await confirmCustomer(this.pages, { customer: row })))) return;
    await this.sources.takeCustomer(object_id, row.visitor_no || this.editor.info().visitor_no);
  }

  private async pickIntroducer(): Promise<void> {
    const introducer = await pickIntroducer(this.pages);
    // Undefined means that nothing was chosen; another empty result, such as null, clears the
    // three introducer fields.
    if (introducer === undefined) return;
    this.editor.changeInfo({
      introducer_id: introducer ? introducer.object_id : '',
      introducer_no: introducer ? introducer.object_no : '',
      introducer: introducer ? introducer.object_name : '',
    });
  }

  private async pickSeller(): Promise<void> {
    const colleague = (await this.pages.modal('TabContactsPage', { onChoiceContact: () => undefined })
      .closed) as (StaffContact & { sale_mode?: Cell }) | undefined;
    if (!colleague) return;
    // The department moves with the seller, and its number is emptied so that the previous
    // department's doesn't stay beside it. A missing, empty or zero sale mode becomes 10.
    this.editor.changeInfo({
      seller: colleague.user_name,
      seller_id: colleague.user_id,
      department_id: colleague.department,
      department_no: '',
      department_name: colleague.department_name,
      sale_mode: colleague.sale_mode || 10,
    });
  }

  private async pickDistributor(): Promise<void> {
    const distributor = await pickRelatedObject(this.pages);
    if (distributor) this.editor.changeInfo(asDistributor({ ...distributor }));
  }

  private async pickTag(): Promise<void> {
    const info = this.editor.info();
    const tag = await pickCustomerTag(this.pages, {
      customer: {
        profession: info.customer_profession,
        object_property: info.object_property,
      },
    });
    if (!tag) return;
    // The text holds both lists, each followed by a space: professions a and b with property c
    // give "a,b c ". Only the first of each list goes into the single fields, which are undefined
    // for an empty list.
    this.editor.changeInfo({
      customerTag: [tag.profession, tag.objectProperty].map((chosen) => `${chosen.join(',')} `).join(''),
      customer_profession: tag.profession[0],
      object_property: tag.objectProperty[0],
    });
  }

  private async pickWaypoints(): Promise<void> {
    const waysPoint = this.editor.group()!.group.ways_point;
    const places = await pickWaypoints(this.pages, { waysPoint });
    // An empty list of places still counts as a choice and clears the field.
    if (places) this.editor.changeGroupInfo({ ways_point: places.join(',') });
  }

  private async pickColour(): Promise<void> {
    const { baseData } = this.editor;
    if (!(await this.work.has(baseData))) return;
    const before = this.editor.group()!.group.vehicle_color;
    const vehicle_color = await pickColour(this.pages, {
      level: ['dataId', 'parentId'],
      data: (baseData.value()?.vehicleColor ?? []) as never,
      value: [String(before ?? '')],
    });
    if (vehicle_color === undefined) return;
    // Read again after the dialog, so that the change builds on the group as it is now and not as
    // it was before the wait.
    const { group, details } = this.editor.group()!;
    this.editor.changeGroup({ group: { ...group, vehicle_color }, details: painted(details, vehicle_color) });
  }
}
