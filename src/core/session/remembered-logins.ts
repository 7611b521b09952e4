import { inject, Injectable } from '@angular/core';
import type { Account } from '@app/domain/account/login-user';
import type { CompanyServer } from '@app/domain/company/company-server';
import { SecureStorage } from '@app/phone/secure-storage';
import { KeyValueStorage } from '../storage/key-value-storage';

/** The login form as it was last used with a company. */
export interface RememberedLogin extends Account {
  isKeepPassword?: boolean;
}

/** One login for each company. Its password is kept apart, and only while the user wants it kept. */
@Injectable({ providedIn: 'root' })
export class RememberedLogins {
  private readonly storage = inject(KeyValueStorage);
  private readonly secrets = inject(SecureStorage);

  async get(company: CompanyServer): Promise<RememberedLogin | null> {
    const key = keyOf(company);
    const stored = await this.storage.getRecord<RememberedLogin>(key);
    if (!stored) return null;
    // A record such as `{ userNo: '1001', password: 'secret', … }` still holds the password itself.
    if (stored.password) await this.set(company, stored).catch(() => undefined);
    const kept = stored.isKeepPassword ? await this.secrets.get(key).catch(() => null) : null;
    return { ...stored, password: kept };
  }

  async set(company: CompanyServer, login: RememberedLogin): Promise<void> {
    const key = keyOf(company);
    const { userNo, isKeepPassword, password, stationId, unitName, departmentId } = login;
    if (isKeepPassword && password) await this.secrets.set(key, password);
    else await this.secrets.remove(key);
    await this.storage.setItem(key, { userNo, isKeepPassword, stationId, unitName, departmentId });
  }

  async forget(company: CompanyServer): Promise<void> {
    await Promise.all([this.secrets.remove(keyOf(company)), this.storage.remove(keyOf(company))]);
  }
}

function keyOf(company: CompanyServer): string {
  return 'user' + company.companyName;
}
