import { inject, Injectable } from '@angular/core';
import type { CompanyServer } from '@app/domain/company/company-server';
import { readRecord, readRows } from '@app/domain/server/records';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import { buildQuery, refusalOf, type Parameters } from '@app/domain/server/wire';
import { Application } from '@app/phone/application';
import { PhonePlatform } from '@app/phone/phone-platform';
import { AppConfig } from '../config/app-config';
import { exchange, requestTimeout } from './transport';

/** One company of the directory. Its server is looked up by its name, since not every company has a number. */
export type DirectoryEntry = Pick<CompanyServer, 'companyName'> & { companyNo?: string | null };

/** The central directory of companies. Its replies are bare values, and it needs no login. */
@Injectable({ providedIn: 'root' })
export class Gateway {
  private readonly platform = inject(PhonePlatform);
  private readonly application = inject(Application);

  async queryGateWay<T>(path: string, parameters: Parameters = {}): Promise<T | null> {
    const query = buildQuery(parameters);
    const address = `${AppConfig.get('gateway_base_url')}/${path}${query && `?${query}`}`;
    const reply = await exchange<T>(address, {}, requestTimeout);
    const refusal = refusalOf(reply as ReplyEnvelope | null);
    return refusal === null ? reply : Promise.reject(refusal);
  }

  async getCompanies(): Promise<DirectoryEntry[]> {
    const rows = readRows<DirectoryEntry>(await this.queryGateWay('company/getCompanies.action'));
    return rows.filter(({ companyName }) => companyName);
  }

  async getCompany(companyName: string): Promise<CompanyServer | null> {
    const company = await this.queryGateWay<object>('company/getCompany.action', { companyName });
    return company && readRecord(company);
  }

  /** The address of a newer Android version, or null. Never fails. */
  async checkUpdate(): Promise<{ updateUrl?: string } | null> {
    if (this.platform.name !== 'android') return null;
    try {
      const versionCode = await this.application.getVersionCode();
      return await this.queryGateWay('checkAppUpdate.action', {
        versionCode,
        terminalType: 'android_h5',
        companyName: '',
      });
    } catch {
      return null;
    }
  }
}
