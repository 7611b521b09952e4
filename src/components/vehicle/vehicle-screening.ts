/*
 * Supplies the fields of a popover that narrows the stock list: chips for two kinds of status, and
 * columns for the warehouse. The requests for the options start on construction. The fields don't
 * wait for them but take whatever has arrived.
 */
import { Component, inject } from '@angular/core';
import { Contracts } from '@app/core/contract/contracts';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import { warehouseColumns, withWarehouses } from '@app/domain/company/station-options';
import type { FormField } from '@app/domain/form/form-field';
import { meaningOptions } from '@app/domain/select/options';
import type { OptionalVehicleFilter } from '@app/domain/vehicle/vehicle-choices';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';

/** Filters vehicles in stock. Open it with `openFilter`. "重置" keeps the vehicle model. */
@Component({
  selector: 'vehicle-screening',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class VehicleScreeningComponent extends ListFilter<OptionalVehicleFilter> {
  private readonly catalogue = inject(VehicleCatalogue);
  private readonly contracts = inject(Contracts);
  private readonly sysInfo = inject(SysInfo);

  private readonly codes = new Latest(() => this.contracts.initData());
  /**
   * The columns need both the stations and the warehouses, so the two are requested together and a
   * failure of either fails the whole.
   */
  private readonly warehouses = new Latest(async () => {
    const [stations, { vehicleWarehouse }] = await Promise.all([
      this.sysInfo.getStations(),
      this.catalogue.condition(),
    ]);
    return warehouseColumns(withWarehouses(stations, vehicleWarehouse), vehicleWarehouse);
  });

  constructor() {
    super();
    void this.codes.refresh();
    void this.warehouses.refresh();
  }

  /**
   * One pick in the columns fills two keys, `stationIds` and `wareHouseId`. That field gets the
   * `Latest` itself, whereas the chips get options made from the codes at hand, which are
   * undefined until the first answer.
   */
  fields(): FormField<OptionalVehicleFilter>[] {
    const { entity_status, sale_status } = this.codes.value() ?? {};
    return [
      { kind: 'chips', key: 'entityStatus', label: '状态', options: meaningOptions(entity_status) },
      { kind: 'chips', key: 'vehicleStatus', label: '销售状态', options: meaningOptions(sale_status) },
      {
        kind: 'columns',
        key: 'stationIds',
        keys: ['stationIds', 'wareHouseId'],
        label: '仓库',
        columns: this.warehouses,
      },
    ];
  }

  /**
   * Builds a new condition, so whatever else the opener's filter held is dropped too, even keys
   * that have no field here.
   */
  override cleared(): OptionalVehicleFilter {
    return { vehicleVno: this.conditions().vehicleVno };
  }
}
