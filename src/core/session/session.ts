import { computed, inject, Injectable, signal } from '@angular/core';
import type { LoginUser, UserExtend } from '@app/domain/account/login-user';
import type { CompanyServer } from '@app/domain/company/company-server';
import { ApiSignal } from '../server/api-signal';
import { Auth } from './auth';

/**
 * Where and as whom the application works. Company, user and their stored records change here and nowhere else, the
 * memory first: nobody ever reads a record that is older than the session.
 */
@Injectable({ providedIn: 'root' })
export class Session {
  private readonly auth = inject(Auth);
  private readonly chosenCompany = signal<CompanyServer | null>(null);
  private readonly currentUser = signal<LoginUser | null>(null);

  readonly user = this.currentUser.asReadonly();

  /** The company that the login page logs in to. */
  readonly loginCompany = this.chosenCompany.asReadonly();

  /** The company that requests go to: the user's, whatever company the login page shows meanwhile. */
  readonly companyServer = computed(() => this.currentUser()?.companyServer ?? this.chosenCompany());

  /** Names the user and the company, for what must not outlive either. */
  readonly owner = computed(
    () => `${this.companyServer()?.companyNo ?? ''} ${this.currentUser()?.userNo ?? ''}`,
  );

  /** Takes over the stored login. Without a usable one it rejects with `NEED_LOGIN`. */
  async init(): Promise<LoginUser> {
    if (!this.currentUser()) {
      const [user, company] = await Promise.all([
        this.auth.getCurrentUser(),
        this.auth.getCurrentCompanyServer(),
      ]);
      // A login or a choice made meanwhile is newer than what was read.
      if (!this.chosenCompany()) this.chosenCompany.set(company);
      if (!this.currentUser() && user?.companyServer) this.currentUser.set(user);
    }
    return this.currentUser() ?? Promise.reject(ApiSignal.NEED_LOGIN);
  }

  /** Makes a company the one to log in to, also when the phone can't store the choice. */
  async chooseCompany(company: CompanyServer): Promise<void> {
    this.chosenCompany.set(company);
    await this.auth.setCurrentCompanyServer(company);
  }

  /** Chooses a company that admitted this phone, or that it has applied to. */
  async enrol(company: CompanyServer): Promise<void> {
    this.chosenCompany.set(company);
    await this.auth.addCompanyServer(company);
    await this.auth.setCurrentCompanyServer(company);
  }

  async enter(user: LoginUser): Promise<void> {
    this.currentUser.set(user);
    this.chosenCompany.set(user.companyServer);
    await this.auth.setCurrentUser(user);
  }

  async updateUserExtend(fields: Partial<UserExtend>): Promise<void> {
    const user = this.currentUser();
    if (!user) return;
    const changed = { ...user, extend: { ...user.extend, ...fields } };
    this.currentUser.set(changed);
    await this.auth.setCurrentUser(changed);
  }

  /** Forgets the user. The company stays chosen, so that its login page comes next. */
  async leave(): Promise<void> {
    const company = this.companyServer();
    this.currentUser.set(null);
    await this.auth.removeCurrentUser();
    if (company) await this.chooseCompany(company);
  }
}
