import { inject, Injectable } from '@angular/core';
import type { ContractReply } from '@app/domain/contract/contract-by-group';
import type { ChargeKindKey } from '@app/domain/contract/contract-layouts';
import {
  contractParameters,
  withoutClosed,
  type ContractListRow,
  type ContractQuestion,
  type ContractTotals,
} from '@app/domain/contract/contract-list';
import type { CatalogueEntry, SaleContractDocument } from '@app/domain/contract/contract-row';
import type { InsuranceCompanyRow } from '@app/domain/contract/insurer';
import type { CodeMeaning } from '@app/domain/customer/code-lists';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows, recordsIn, withoutNullRows } from '@app/domain/server/records';
import { generalFailure } from '@app/domain/server/wire';
import { Changes } from '../lists/changes';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { TransportFailure } from '../server/transport';

/** The lists and settings for contracts; they also need those for customers. */
export interface ContractInitData {
  sale_mode?: CodeMeaning[];
  slc_rate_type?: CodeMeaning[];
  pay_mode?: CodeMeaning[];
  vc_contract_status?: CodeMeaning[];
  entity_status?: CodeMeaning[];
  sale_status?: CodeMeaning[];
  sys_options?: Partial<Record<string, string>>;
  base_others?: Partial<Record<string, CodeMeaning[]>>;
}

const catalogues = {
  item: ApiEndpoints.Contract.GetConsigns,
  insurance: ApiEndpoints.Contract.GetInsurance,
  charge: ApiEndpoints.Contract.GetCharge,
  budgetChargeList: ApiEndpoints.Contract.GetLoanCharge,
} satisfies Partial<Record<ChargeKindKey, string>>;

/** What the user reads if there is no such contract. */
export const noContract = '未找到该合同，请确认该合同是否存在';

export type ChargeCatalogue = keyof typeof catalogues;

/** All requests about sales contracts. Records keep the names and types of the server's tables. */
@Injectable({ providedIn: 'root' })
export class Contracts {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);

  /** The picker of vehicle models needs a POST. */
  async initData(verb: 'get' | 'post' = 'get'): Promise<ContractInitData> {
    return (await this.api[verb](ApiEndpoints.Contract.InitData)).lists();
  }

  async list(question: ContractQuestion, pageNo: number): Promise<ListPage<ContractListRow>> {
    const parameters = contractParameters(question, pageNo);
    const page = readPage<ContractListRow>(
      await this.api.post(ApiEndpoints.Contract.ContractList, parameters),
      ['arrivedQuantity', 'contractQuantity'],
    );
    return { ...page, rows: withoutClosed(page.rows, question) };
  }

  async totals(question: ContractQuestion): Promise<ContractTotals> {
    const parameters = contractParameters(question, 1);
    const { data } = await this.api.post<object>(ApiEndpoints.Contract.ContractTotal, parameters);
    return readRecord<ContractTotals>(data ?? {}, [
      'contract_quantity',
      'allotted_quantity',
      'arrived_quantity',
    ]);
  }

  /** Gives nothing if there is no such contract. */
  async get(contractNo: string): Promise<ContractReply | undefined> {
    const reply = await this.api.post(ApiEndpoints.Contract.ContractDetail, { contractNo });
    const contract = readContract(reply.content());
    return contract.vehicle_sale_contracts?.length ? contract : undefined;
  }

  /** The contracts that were made last with a customer, of those that the user may see. */
  async newest(customerName: string): Promise<(ContractReply | undefined)[]> {
    const question = { keyword: customerName, orderBy: 'createTime DESC', isFilter: true };
    const { rows } = await this.list({ ...question, filter: { isAll: true } }, 1);
    return Promise.all(rows.slice(0, 3).map(({ contractNo }) => this.get(contractNo)));
  }

  /** Gives the contract as stored. */
  async save(document: SaleContractDocument): Promise<ContractReply> {
    const jsonData = JSON.stringify(document);
    const request = this.api.post(ApiEndpoints.Contract.SaveContract, { jsonData });
    const reply = readContract(await this.changes.tell('contracts', request));
    if (!reply.vehicle_sale_contracts?.length) throw new TransportFailure(generalFailure);
    return reply;
  }

  async submit(objId: string): Promise<ContractReply> {
    const request = this.api.post(ApiEndpoints.Contract.SubmitContract, { objId });
    return readContract(await this.changes.tell('contracts', request));
  }

  /** Everything that can be charged for, of one kind. No catalogue has more than 999 entries. */
  async catalogue(kind: ChargeCatalogue): Promise<CatalogueEntry[]> {
    const { data } = await this.api.post<{ data?: CatalogueEntry[] }>(catalogues[kind], {
      jsonData: '{}',
      pageNo: 1,
      pageSize: 999,
    });
    return recordsIn(data?.data);
  }

  async insurers(stationId: string, name: string): Promise<InsuranceCompanyRow[]> {
    const jsonData = JSON.stringify({
      station_id__like: stationId,
      ...(name && { object_name__like: name }),
    });
    const { data } = await this.api.post<{ data?: unknown }>(ApiEndpoints.Contract.GetInsuranceCompany, {
      jsonData,
    });
    return readRows(data?.data);
  }

  /** Fails, with the server's reason, if the vehicle can't be taken off its contract any more. */
  async checkVinChange(contractDetailId: string): Promise<void> {
    await this.api.post(ApiEndpoints.Contract.CanChangeVIN, { contractDetailId });
  }

  async monthPay(request: Record<string, unknown>): Promise<{ interest: number; month_pay: number }> {
    const jsonData = JSON.stringify(request);
    const reply = await this.api.post(ApiEndpoints.Budget.CalculationMonthPay, { jsonData });
    const { interest, month_pay } = reply.content<{ interest?: number; month_pay?: number }>();
    return { interest: interest ?? 0, month_pay: month_pay ?? 0 };
  }
}

/** These replies have the contract's tables at the top level, not under `data`. */
function readContract(reply: object): ContractReply {
  return withoutNullRows(reply as ContractReply);
}
