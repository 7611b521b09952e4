/*
 * Describes the filter form of the delivery log as a list of fields. The popover in the template
 * receives this component itself as its filter and works through the inherited ListFilter. The
 * station options come from the session's units and are shared with the select field as a Latest.
 */
import { Component, inject } from '@angular/core';
import { FilterPopover } from '@app/components/page/filter-popover';
import { ListFilter } from '@app/components/page/list-filter';
import { Latest } from '@app/core/server/latest';
import { UnitOptions } from '@app/core/session/unit-options';
import type { FormField } from '@app/domain/form/form-field';
import type { DeliveryFilter } from '@app/domain/report/delivery-log';

/** Filters the delivery log. Open it with `openFilter`. */
@Component({
  selector: 'report-delivery-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class ReportDeliveryFilterComponent extends ListFilter<DeliveryFilter> {
  private readonly unitOptions = inject(UnitOptions);
  /** The stations. The first option stands for all of them. */
  private readonly stations = new Latest(async () =>
    (await this.unitOptions.stations()).map(({ label, value }) => ({
      label: value ? label : '全部',
      value: String(value ?? ''),
    })),
  );

  constructor() {
    super();
    // The field initialisers have run by now, so the options can be prepared as soon as the form
    // is created.
    this.stations.prepare();
  }

  fields(): FormField<DeliveryFilter>[] {
    return [
      { kind: 'select', key: 'stationId', label: '站点', options: this.stations },
      { kind: 'text', key: 'vehicleVin', label: 'VIN' },
      { kind: 'text', key: 'customerName', label: '客户名称' },
    ];
  }
}
