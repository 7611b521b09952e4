import { inject, Injectable } from '@angular/core';
import { stationOptions } from '@app/domain/company/station-options';
import type { SelectOption } from '@app/domain/select/select-columns';
import { SysInfo } from '../server/sys-info';
import { Popedoms } from './popedoms';

/** The user's own stations and departments, to choose from. */
@Injectable({ providedIn: 'root' })
export class UnitOptions {
  private readonly popedoms = inject(Popedoms);
  private readonly sysInfo = inject(SysInfo);

  /** The user's stations, after "全部站点". The departments aren't loaded, since that may fail. */
  async stations(): Promise<SelectOption[]> {
    return stationOptions(await this.sysInfo.getStations(), [], this.popedoms.getStationIds(true));
  }

  /**
   * The user's stations with their departments, after "全部站点". With a module's code, only the stations where the user
   * may work with that module.
   */
  async options(moduleCode?: string): Promise<SelectOption[]> {
    const ids = this.popedoms.getStationIds(!moduleCode, moduleCode);
    const [stations, departments] = await Promise.all([
      this.sysInfo.getStations(),
      this.sysInfo.getDepartments(),
    ]);
    return stationOptions(stations, departments, ids, !moduleCode);
  }
}
