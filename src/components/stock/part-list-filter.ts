/*
 * Describes the conditions by which parts can be filtered and passes itself to the popover as its
 * filter. Loading of the warehouse columns starts in the constructor, and `fields` hands over the
 * `Latest` object rather than its result, so the fields can be listed before the columns have
 * arrived.
 */
import { Component, inject } from '@angular/core';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { PartStocks } from '@app/core/stock/part-stocks';
import { warehouseColumns, withWarehouses } from '@app/domain/company/station-options';
import type { FormField } from '@app/domain/form/form-field';
import type { PartStockFilter } from '@app/domain/stock/part-stock';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';

/** Filters parts by station or warehouse. Open it with `openFilter`. */
@Component({
  selector: 'part-list-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class PartListFilterComponent extends ListFilter<PartStockFilter> {
  private readonly parts = inject(PartStocks);
  private readonly sysInfo = inject(SysInfo);

  private readonly warehouses = new Latest(async () => {
    // The two requests don't depend on each other, so they run at once. If either fails, no
    // columns are built.
    const [stations, warehouses] = await Promise.all([this.sysInfo.getStations(), this.parts.warehouses()]);
    return warehouseColumns(withWarehouses(stations, warehouses), warehouses);
  });

  constructor() {
    super();
    void this.warehouses.refresh();
  }

  fields(): FormField<PartStockFilter>[] {
    return [
      {
        kind: 'columns',
        key: 'stationIds',
        keys: ['stationIds', 'warehouseId'],
        label: '仓库',
        columns: this.warehouses,
      },
      { kind: 'switch', key: 'skipZero', label: '隐藏零库存' },
    ];
  }

  override cleared(): PartStockFilter {
    // Clearing keeps parts without stock hidden, just as in the question with which the list of
    // parts opens.
    return { stationIds: null, warehouseId: null, skipZero: true };
  }
}
