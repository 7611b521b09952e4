import { computed, inject, Injectable, signal } from '@angular/core';
import { isSameLogin, userNumberOf, type LoginUser, type UserExtend } from '@app/domain/account/login-user';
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
  private readonly currentCompany = signal<CompanyServer | null>(null);
  private readonly currentUser = signal<LoginUser | null>(null);

  /** The company that requests go to and that the login page logs in to. */
  readonly companyServer = this.currentCompany.asReadonly();
  /** Whoever is logged in there. */
  readonly user = this.currentUser.asReadonly();

  private readonly logins = signal(0);

  /** Names the company and the login, for what must not outlive either. Who comes back after an expiry goes on with it. */
  readonly owner = computed(() => {
    const user = this.user();
    return [this.companyServer()?.companyNo, user && userNumberOf(user), this.logins()].join(' ');
  });

  /** What it gives back fails once the login that holds now has ended. */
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

  /** Also when the phone can't store it, the choice holds. */
  async chooseCompany(company: CompanyServer): Promise<void> {
    this.currentCompany.set(company);
    await this.auth.setCurrentCompanyServer(company);
  }

  async enter(user: LoginUser): Promise<void> {
    const isSame = isSameLogin(this.user(), user);
    if (!isSame) this.logins.update((count) => count + 1);
    this.currentCompany.set(user.companyServer);
    this.currentUser.set(user);
    // A phone without room for the new record would let the former user back in.
    if (!isSame) await this.auth.removeCurrentUser();
    await this.auth.setCurrentUser(user);
  }

  /** For what is learnt of the user after the login. */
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
