import { inject, Injectable } from '@angular/core';
import { chooseUnit, unitOptionsOf, type UserUnits } from '@app/domain/account/login-units';
import { userNumberOf, type LoginUser } from '@app/domain/account/login-user';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Api } from '../server/api';
import { CompanyRecords } from '../storage/company-records';
import { KeyValueStorage } from '../storage/key-value-storage';
import { Session } from './session';

/** The unit for which the user is logged in. */
@Injectable({ providedIn: 'root' })
export class OwnUnit {
  private readonly api = inject(Api);
  private readonly session = inject(Session);
  private readonly storage = inject(KeyValueStorage);

  /** Finds the user's unit if the login has none, since a login also succeeds when the units can't be loaded. */
  async complete(): Promise<void> {
    const user = this.session.user();
    if (!user || user.stationId) return;
    const unit = chooseUnit(unitOptionsOf(await this.ask(user)), user);
    if (!unit) return;
    const { value: departmentId, stationId, unitName } = unit;
    await this.session.updateUser({ departmentId, stationId, unitName }).catch(() => undefined);
  }

  private ask(user: LoginUser): Promise<UserUnits> {
    return this.api
      .forThisLogin()
      .get<UserUnits>(ApiEndpoints.User.QueryDepartments, { userNo: userNumberOf(user) })
      .then(({ data }) => data ?? {})
      .catch(() => ({}));
  }

  /** The station with which new contracts begin. */
  async defaultStation(): Promise<string | undefined> {
    const key = CompanyRecords.defaultStationId;
    const stored = await this.storage.getItem<string>(key).catch(() => undefined);
    const user = this.session.user();
    if (stored || !user) return stored;
    const stationId = (await this.ask(user)).major?.default_station_id ?? undefined;
    if (stationId) await this.storage.setItem(key, stationId).catch(() => undefined);
    return stationId;
  }
}
