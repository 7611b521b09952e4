import { computed, inject, Injectable, signal } from '@angular/core';
import { isSameLogin, userNumberOf, type LoginUser, type UserExtend } from '@app/domain/account/login-user';
import type { CompanyServer } from '@app/domain/company/company-server';
import { ApiSignal } from '../server/api-signal';
import { Auth } from './auth';

/**
 * The company and the user that the application works with. They and their stored records change only here, first in
 * memory and then in the storage, so that nobody reads a record that is older than the session.
 */
@Injectable({ providedIn: 'root' })
export class Session {
  private readonly auth = inject(Auth);
  private readonly currentCompany = signal<CompanyServer | null>(null);
  private readonly currentUser = signal<LoginUser | null>(null);

  /** The company that requests go to and that the login page logs in to. */
  readonly companyServer = this.currentCompany.asReadonly();
  /** The user who is logged in at this company. */
  readonly user = this.currentUser.asReadonly();

  private readonly logins = signal(0);

  /**
   * Names the company and the login, for data that must not be kept beyond either. It stays the same if the same user
   * logs in again after his login has expired.
   */
  readonly owner = computed(() => {
    const user = this.user();
    return [this.companyServer()?.companyNo, user && userNumberOf(user), this.logins()].join(' ');
  });

  /** Gives a function that throws once the current login has ended. */
  watchLogin(): () => void {
    const owner = this.owner();
    return () => {
      if (owner !== this.owner()) throw ApiSignal.LOGIN_ENDED;
    };
  }

  /** Takes over the stored login. Without a usable one it rejects with `NEED_LOGIN`. */
  async init(): Promise<LoginUser> {
    if (!this.user()) {
      const [user, company] = await Promise.all([
        this.auth.getCurrentUser(),
        this.auth.getCurrentCompanyServer(),
      ]);
      // A login or a choice made meanwhile is newer than what was read.
      if (!this.companyServer()) {
        this.currentCompany.set(user?.companyServer ?? company);
        this.currentUser.set(user?.companyServer ? user : null);
      }
    }
    return this.user() ?? Promise.reject(ApiSignal.NEED_LOGIN);
  }

  /** The choice holds even if the phone can't store it. */
  async chooseCompany(company: CompanyServer): Promise<void> {
    this.currentCompany.set(company);
    await this.auth.setCurrentCompanyServer(company);
  }

  async enter(user: LoginUser): Promise<void> {
    const isSame = isSameLogin(this.user(), user);
    if (!isSame) this.logins.update((count) => count + 1);
    this.currentCompany.set(user.companyServer);
    this.currentUser.set(user);
    // The former user's record is removed first. If the phone had no room for the new one, he would be logged in at the
    // next start.
    if (!isSame) await this.auth.removeCurrentUser();
    await this.auth.setCurrentUser(user);
  }

  /** Changes what is known of the user during a login. */
  async updateUser(fields: Partial<LoginUser>): Promise<void> {
    const user = this.user();
    if (!user) return;
    const changed = { ...user, ...fields };
    this.currentUser.set(changed);
    await this.auth.setCurrentUser(changed);
  }

  async updateUserExtend(fields: Partial<UserExtend>): Promise<void> {
    const user = this.user();
    if (user) await this.updateUser({ extend: { ...user.extend, ...fields } });
  }

  /** Forgets the user. The company stays, so that its login page comes next. */
  async leave(): Promise<void> {
    this.currentUser.set(null);
    await this.auth.removeCurrentUser();
  }
}
