import { inject, Injectable } from '@angular/core';
import { completeLogin, type Account, type UserExtend } from '@app/domain/account/login-user';
import { isSameCompany, type CompanyServer } from '@app/domain/company/company-server';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { generalFailure } from '@app/domain/server/wire';
import { Cookies } from '@app/phone/cookies';
import { Push } from '@app/phone/push';
import type { PageOpener } from '../navigation/page-opener';
import { SettingKeys } from '../config/setting-keys';
import { Settings } from '../config/settings';
import { Api } from '../server/api';
import { CompanyRecords } from '../storage/company-records';
import { KeyValueStorage } from '../storage/key-value-storage';
import { Toasts } from '../ui/toasts';
import { Drafts } from './drafts';
import { OwnUnit } from './own-unit';
import { Session } from './session';

/** Logs users in and out, and tells the server who receives notices on this phone. */
@Injectable({ providedIn: 'root' })
export class Login {
  private readonly api = inject(Api);
  private readonly drafts = inject(Drafts);
  private readonly session = inject(Session);
  private readonly settings = inject(Settings);
  private readonly storage = inject(KeyValueStorage);
  private readonly push = inject(Push);
  private readonly unit = inject(OwnUnit);
  private readonly cookies = inject(Cookies);
  private readonly toasts = inject(Toasts);

  /** Fails like any other request, or if the user gives it up. A failed login changes nothing. */
  async login(companyServer: CompanyServer, account: Account, signal?: AbortSignal): Promise<void> {
    const { userNo, password, stationId, departmentId, unitName } = account;
    const { data: extend } = await this.api.at(companyServer).post<UserExtend>(ApiEndpoints.User.Login, {
      userNo,
      password,
      token: await this.api.getToken(),
      jpushId: this.push.registrationId(),
      stationId,
      departmentId,
      unitName,
    });
    signal?.throwIfAborted();
    if (!extend || !userNo || !password) return Promise.reject(generalFailure);
    this.api.forgetLoginRedirect();
    const user = completeLogin({ ...account, userNo, password, companyServer, extend });
    await this.session.enter(user).catch(() => {
      this.toasts.show('手机存储空间不足，下次打开时需要重新登录');
    });
    void this.subscribe();
    void this.unit.complete();
  }

  /** Registers the phone for notices, since it may learn its registration id only after the login. */
  private async subscribe(): Promise<void> {
    const owner = this.session.owner();
    await this.push.register();
    if (owner !== this.session.owner()) return;
    const isWanted = await this.settings.get<boolean>(SettingKeys.NOTICE.ENABLED);
    await this.setNotices(isWanted).catch(this.api.defaultCatchHandler);
  }

  /** The push plugin can't pause, so the server is told whether to send this phone anything. */
  async setNotices(subscribed: boolean): Promise<void> {
    await this.api.post(ApiEndpoints.OA.RegisterJPushId, { subscribed });
  }

  /**
   * Opens the login page of a company. If the user came from a login page, he goes back to it, since unfinished work
   * may lie beneath it. If he is logged in at another company, he is logged out first and all other pages are closed.
   */
  async openCompany(company: CompanyServer, pages: PageOpener): Promise<void> {
    const isOther = !isSameCompany(company, this.session.companyServer());
    const isLoggedIn = !!this.session.user();
    if (isOther && isLoggedIn) await this.logout();
    const records = isOther ? Object.values(CompanyRecords).map((key) => this.storage.remove(key)) : [];
    await Promise.all([...records, this.session.chooseCompany(company)]).catch(this.api.showFailure);
    if (isOther && isLoggedIn) await pages.setRoot('LoginPage');
    else if (!(await pages.returnTo('LoginPage'))) await pages.push('LoginPage');
  }

  /** Forgets the user at once, whether or not the server can be told. */
  async logout(): Promise<void> {
    const user = this.session.user();
    if (user) {
      this.api
        .at(user.companyServer, user)
        .post(ApiEndpoints.OA.RegisterJPushId, { subscribed: false })
        .catch((failure) => {
          // The time-out comes late. Somebody else may be working by then.
          if (!this.session.user()) this.api.showFailure(failure);
        });
    }
    await Promise.allSettled([this.session.leave(), this.cookies.clear(), this.drafts.forgetInHand()]);
  }
}
