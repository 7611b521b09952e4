import { inject, Injectable } from '@angular/core';
import type { DepartmentRecord, StationRecord } from '@app/domain/company/organisation';
import {
  clueServiceFlags,
  type BaseOtherRecord,
  type CrmConstants,
  type CustomerBaseData,
} from '@app/domain/customer/code-lists';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { recordsIn, withoutNull, withoutNullRows } from '@app/domain/server/records';
import { Push } from '@app/phone/push';
import { Session } from '../session/session';
import { CompanyRecords } from '../storage/company-records';
import { KeyValueStorage } from '../storage/key-value-storage';
import { Api } from './api';
import { soon } from './transport';

/** The company's reference data, asked for once per login and shared by every page that needs it. */
@Injectable({ providedIn: 'root' })
export class SysInfo {
  private readonly api = inject(Api);
  private readonly session = inject(Session);
  private readonly storage = inject(KeyValueStorage);
  private readonly push = inject(Push);
  private readonly cache = new Map<string, Promise<unknown>>();

  getStations(): Promise<StationRecord[]> {
    return this.remember(ApiEndpoints.Base.Stations, []);
  }

  getDepartments(): Promise<DepartmentRecord[]> {
    return this.remember(ApiEndpoints.Base.Departments, []);
  }

  getCrmConst(): Promise<CrmConstants> {
    return this.remember(ApiEndpoints.Crm.Init, {});
  }

  /** Also kept on the phone: forms can't do without these lists, and they hardly change. */
  async getCustomerBaseData(): Promise<CustomerBaseData> {
    const company = this.session.companyServer();
    const isHere = () => company === this.session.companyServer();
    const answer = this.remember<CustomerBaseData>(ApiEndpoints.Crm.BaseData, {}).then(async (data) => {
      if (Object.keys(data).length && isHere())
        await this.storage.setItem(CompanyRecords.baseData, data).catch(() => undefined);
      return data;
    });
    const newest = await soon(answer);
    if (newest) return newest;
    const kept = await this.storage.getItem<CustomerBaseData>(CompanyRecords.baseData).catch(() => undefined);
    return (isHere() && kept) || answer;
  }

  getClueService() {
    return clueServiceFlags;
  }

  /** Always asks the server. */
  async getBaseOther(typeNo: string): Promise<BaseOtherRecord[]> {
    return recordsIn((await this.api.get(ApiEndpoints.Base.getBaseOthers, { typeNo })).data);
  }

  setApplicationIconBadgeNumber(count: number): Promise<void> {
    return this.push.setApplicationIconBadgeNumber(count);
  }

  /** Remembers each answer, even an empty list. After a failure or a reply without data, the server is asked again. */
  private async remember<T>(path: string, none: T): Promise<T> {
    const key = `${this.session.owner()} ${path}`;
    let answer = this.cache.get(key) as Promise<T | undefined> | undefined;
    if (!answer) {
      answer = this.api.get<T>(path).then((reply) => withoutNull(withoutNullRows(reply.data)));
      this.cache.set(key, answer);
      const forget = () => this.cache.delete(key);
      answer.then((data) => data ?? forget(), forget);
    }
    // Each caller is given a copy: some add rows of their own.
    return structuredClone((await answer) ?? none);
  }
}
