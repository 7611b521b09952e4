import { Component, inject, signal, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import { stationOptions } from '@app/domain/company/station-options';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { ColumnsField } from './columns-field';
import { ValueControl } from './value-control';

/** A station of the user's and one of its departments: their ids, joined by a blank. */
@Component({
  selector: 'unit-select',
  imports: [ColumnsField, FormsModule],
  template: `<columns-field
    [columns]="columns()"
    [ngModel]="value() || ' '"
    (ngModelChange)="change($event)"
  />`,
})
export class UnitSelect extends ValueControl<string> implements OnInit {
  private readonly sysInfo = inject(SysInfo);
  private readonly popedoms = inject(Popedoms);

  protected readonly columns = signal(buildSelectColumns(stationOptions([], [])));

  async ngOnInit(): Promise<void> {
    try {
      const own = this.popedoms.getStationIds(true) ?? [];
      const stations = await this.sysInfo.getStations();
      const options = stationOptions(
        stations.filter((station) => own.includes(String(station.stationId))),
        await this.sysInfo.getDepartments(),
      );
      this.columns.set(buildSelectColumns(options));
    } catch {
      // All stations and all departments remain to choose.
    }
  }
}
