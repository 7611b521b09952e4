import { inject, Injectable } from '@angular/core';
import { completeLogin, type LoginUser } from '@app/domain/account/login-user';
import { isSameCompany, type CompanyServer } from '@app/domain/company/company-server';
import { readRows } from '@app/domain/server/records';
import { Files } from '@app/phone/files';
import { SecureStorage } from '@app/phone/secure-storage';
import { AppConfig } from '../config/app-config';
import { KeyValueStorage } from '../storage/key-value-storage';

const companiesKey = 'Company:companies';
const currentCompanyKey = 'Auth:currentCompany';
const currentUserKey = 'Api:LoginUser';
export const contactsCacheKey = '__SYS_CONTACTS_LIST_CACHE__';

/** Stores the company and the user for the next start. `Session` decides when they change. */
@Injectable({ providedIn: 'root' })
export class Auth {
  private readonly storage = inject(KeyValueStorage);
  private readonly secrets = inject(SecureStorage);
  private readonly files = inject(Files);

  /** The companies that admitted this phone or that it applied to. */
  async getAllCompanyServer(): Promise<CompanyServer[]> {
    const companies = await this.readCompanies();
    return AppConfig.get('debug')
      ? [...companies, AppConfig.get('debugServer'), AppConfig.get('localServer')]
      : companies;
  }

  async addCompanyServer(company: CompanyServer): Promise<void> {
    const companies = await this.readCompanies();
    const known = companies.findIndex((other) => isSameCompany(other, company));
    if (known < 0) companies.push(company);
    else companies[known] = { ...companies[known], ...company };
    await this.storage.setItem(companiesKey, companies);
  }

  async removeCompanyServer(company: CompanyServer): Promise<void> {
    const companies = await this.readCompanies();
    const others = companies.filter((other) => !isSameCompany(other, company));
    await this.storage.setItem(companiesKey, others);
  }

  private async readCompanies(): Promise<CompanyServer[]> {
    return readRows(await this.storage.getItem(companiesKey).catch(() => []));
  }

  async setCurrentCompanyServer(company: CompanyServer): Promise<void> {
    await this.storage.setItem(currentCompanyKey, company);
  }

  getCurrentCompanyServer(): Promise<CompanyServer | null> {
    return this.storage.getRecord(currentCompanyKey);
  }

  async setCurrentUser({ password, ...user }: LoginUser): Promise<void> {
    await this.secrets.set(currentUserKey, password);
    await this.storage.setItem(currentUserKey, user);
  }

  /** Gives the stored user only if he has a password and the data of a login, since no page can work without them. */
  async getCurrentUser(): Promise<LoginUser | null> {
    const user = await this.storage.getItem<LoginUser | null>(currentUserKey).catch(() => null);
    if (!user) return null;
    // A record such as `{ userNo: '1001', password: 'secret', … }` still holds the password itself.
    if (user.password) await this.setCurrentUser(user).catch(() => undefined);
    const password = (await this.secrets.get(currentUserKey).catch(() => null)) || user.password;
    return password && user.extend ? completeLogin({ ...user, password }) : null;
  }

  /** The files that were downloaded go too: the next user may not be allowed to read them. */
  async removeCurrentUser(): Promise<void> {
    await Promise.all([
      this.secrets.remove(currentUserKey),
      this.storage.remove(currentUserKey),
      this.storage.remove(contactsCacheKey),
      this.removeDownloads().catch(() => undefined),
    ]);
  }

  private async removeDownloads(): Promise<void> {
    const folder = await this.files.openDownloadFolder(AppConfig.get('download').path);
    await folder?.empty();
  }
}
