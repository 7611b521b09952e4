import { inject, Injectable } from '@angular/core';
import type { Account, UserExtend } from '@app/domain/account/login-user';
import type { CompanyServer } from '@app/domain/company/company-server';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { generalFailure } from '@app/domain/server/wire';
import { Cookies } from '@app/phone/cookies';
import { Push } from '@app/phone/push';
import { Api } from '../server/api';
import { Toasts } from '../ui/toasts';
import { Session } from './session';

/** Logs users in and out, and tells the server who receives notices on this phone. */
@Injectable({ providedIn: 'root' })
export class Login {
  private readonly api = inject(Api);
  private readonly session = inject(Session);
  private readonly push = inject(Push);
  private readonly cookies = inject(Cookies);
  private readonly toasts = inject(Toasts);

  /** Fails as any request does, and then changes nothing. */
  async login(companyServer: CompanyServer, account: Account): Promise<void> {
    const { userNo, password, stationId, departmentId, unitName } = account;
    const { data: extend } = await this.api.at(companyServer).post<UserExtend>(ApiEndpoints.User.Login, {
      userNo,
      password,
      token: await this.api.getToken(),
      jpushId: this.push.registrationId,
      stationId,
      departmentId,
      unitName,
    });
    if (!extend || !userNo || !password) return Promise.reject(generalFailure);
    this.api.forgetLoginRedirect();
    await this.session.enter({ ...account, userNo, password, companyServer, extend }).catch(() => {
      void this.toasts.show('手机存储空间不足，下次打开时需要重新登录');
    });
    this.api.post(ApiEndpoints.OA.RegisterJPushId, { subscribed: true }).catch(this.api.defaultCatchHandler);
  }

  /** Forgets the user at once, whether or not the server can be told. */
  async logout(): Promise<void> {
    const user = this.session.user();
    if (user) {
      this.api
        .at(user.companyServer, user)
        .post(ApiEndpoints.OA.RegisterJPushId, { subscribed: false })
        .catch(this.api.showFailure);
    }
    await Promise.allSettled([this.session.leave(), this.cookies.clear()]);
  }
}
