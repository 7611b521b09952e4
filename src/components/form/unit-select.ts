import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Popedoms } from '@app/core/session/popedoms';
import { stationOptions } from '@app/domain/company/station-options';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { ColumnsField } from './columns-field';
import { ValueControl } from './value-control';

/** A station of the user's and one of its departments: their ids, joined by a blank. */
@Component({
  selector: 'unit-select',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ColumnsField],
  template: `
    <columns-field
      [columns]="columns"
      [value]="value() || ' '"
      [disabled]="isDisabled()"
      [isReadonly]="isReadonly()"
      (valueChange)="change($event ?? '')"
    />
  `,
  styleUrl: './field.scss',
})
export class UnitSelect extends ValueControl<string> implements OnInit {
  private readonly sysInfo = inject(SysInfo);
  private readonly popedoms = inject(Popedoms);

  protected readonly columns = new Latest(async () => {
    const own = this.popedoms.getStationIds(true) ?? [];
    const [stations, departments] = await Promise.all([
      this.sysInfo.getStations(),
      this.sysInfo.getDepartments(),
    ]);
    const ownStations = stations.filter((station) => own.includes(String(station.stationId)));
    return buildSelectColumns(stationOptions(ownStations, departments));
  });

  ngOnInit(): void {
    this.columns.prepare();
  }
}
