import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { Contracts } from '@app/core/contract/contracts';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import type { CodeMeaning } from '@app/domain/customer/code-lists';
import {
  readWarehouse,
  warehouseColumns,
  writeWarehouse,
  type OptionalVehicleFilter,
} from '@app/domain/vehicle/vehicle-stock';
import { ColumnsField } from '../form/columns-field';
import { FormRow } from '../form/form-row';
import { ItemSelectorComponent } from '../form/item-selector';
import { FilterPopover } from '../page/filter-popover';

/** Narrows vehicles in stock down. Open it with `openFilter`. The model that they are looked for stays. */
@Component({
  selector: 'vehicle-screening',
  imports: [ColumnsField, FilterPopover, FormRow, ItemSelectorComponent],
  template: `
    <filter-popover (cleared)="clear()" (applied)="leave({ value: conditions() })">
      <section>
        <h2 class="section-title">状态</h2>
        <item-selector
          aria-label="状态"
          [multiPickerColumns]="entityColumn()"
          [value]="conditions().entityStatus ?? []"
          (valueChange)="change({ entityStatus: $any($event) })"
        />
      </section>
      <section>
        <h2 class="section-title">销售状态</h2>
        <item-selector
          aria-label="销售状态"
          [multiPickerColumns]="statusColumn()"
          [value]="conditions().vehicleStatus ?? []"
          (valueChange)="change({ vehicleStatus: $any($event) })"
        />
      </section>
      <form-row label="仓库">
        <columns-field
          [columns]="warehouses"
          [value]="warehouse()"
          (valueChange)="change(readWarehouse($event))"
        />
      </form-row>
    </filter-popover>
  `,
  styleUrl: './filter-sections.scss',
})
export class VehicleScreeningComponent {
  private readonly catalogue = inject(VehicleCatalogue);
  private readonly contracts = inject(Contracts);
  private readonly sysInfo = inject(SysInfo);
  readonly leave = injectLeave<OptionalVehicleFilter>();

  readonly value = input.required<OptionalVehicleFilter>();
  protected readonly conditions = linkedSignal(() => this.value());

  private readonly codes = new Latest(() => this.contracts.initData());
  protected readonly entityColumn = computed(() => toColumn(this.codes.value()?.entity_status));
  protected readonly statusColumn = computed(() => toColumn(this.codes.value()?.sale_status));

  protected readonly warehouses = new Latest(async () => {
    const [stations, { vehicleWarehouse }] = await Promise.all([
      this.sysInfo.getStations(),
      this.catalogue.condition(),
    ]);
    return warehouseColumns(stations, vehicleWarehouse);
  });
  protected readonly warehouse = computed(() => writeWarehouse(this.conditions()));
  protected readonly readWarehouse = readWarehouse;

  constructor() {
    void this.codes.refresh();
    void this.warehouses.refresh();
  }

  protected clear(): void {
    this.conditions.update(({ vehicleVno }) => ({ vehicleVno }));
  }

  protected change(change: OptionalVehicleFilter): void {
    this.conditions.update((conditions) => ({ ...conditions, ...change }));
  }
}

function toColumn(codes: readonly CodeMeaning[] = []) {
  return [{ options: codes.map(({ code, meaning }) => ({ text: meaning, value: String(code) })) }];
}
