import { inject, Injectable } from '@angular/core';
import { chooseUnit, unitOptionsOf, type UserUnits } from '@app/domain/account/login-units';
import { userNumberOf } from '@app/domain/account/login-user';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Api } from '../server/api';
import { Session } from './session';

/** The unit for which the user is logged in. Reports, stock and contracts ask for its stations. */
@Injectable({ providedIn: 'root' })
export class OwnUnit {
  private readonly api = inject(Api);
  private readonly session = inject(Session);

  /** A login succeeds also while the units can't be had: then they are asked for again. */
  async complete(): Promise<void> {
    const user = this.session.user();
    if (!user || user.stationId) return;
    const reply = await this.api
      .forThisLogin()
      .get<UserUnits>(ApiEndpoints.User.QueryDepartments, { userNo: userNumberOf(user) })
      .catch(() => null);
    const unit = chooseUnit(unitOptionsOf(reply?.data ?? {}), user);
    if (!unit) return;
    const { value: departmentId, stationId, unitName } = unit;
    await this.session.updateUser({ departmentId, stationId, unitName }).catch(() => undefined);
  }
}
