/*
 * Builds the filter form for vehicles from the choices in `conditionConfig`, and shortens it when
 * the list isn't about stock. The warehouse columns combine the stations from the server with the
 * warehouses from that input, so they are prepared in `ngOnInit`, when the input is set. Vehicle
 * models are chosen on a page of their own, which `pick` opens.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { warehouseColumns, withWarehouses } from '@app/domain/company/station-options';
import type { FormField } from '@app/domain/form/form-field';
import { codeOptions, meaningOptions, toOptions, type Option } from '@app/domain/select/options';
import {
  defaultVehicleFilter,
  type VehicleMode,
  type VehicleStockCondition,
  type VehicleStockFilter,
} from '@app/domain/stock/vehicle-stock';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';
import { pickVehicleModels } from '../vehicle/pick';

/** The fields that can also filter vehicles that aren't in stock. */
const always = ['vehicleColor', 'vehicleVnos', 'vehicleStrain', 'vehicleVin'];

/** Filters vehicles. Open it with `openFilter`. */
@Component({
  selector: 'vehicle-list-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class VehicleListFilterComponent extends ListFilter<VehicleStockFilter> implements OnInit {
  private readonly pages = inject(PageOpener);
  private readonly sysInfo = inject(SysInfo);

  /**
   * Supplies the options of most fields, the warehouses and the values to which the filter is
   * reset.
   */
  readonly conditionConfig = input.required<VehicleStockCondition>();
  readonly type = input<VehicleMode>('stock');

  private readonly warehouses = new Latest(async () => {
    // The input is read inside the function, so creating the object doesn't touch it. Reading a
    // required input before it is set throws an error.
    const { vehicleWarehouse } = this.conditionConfig();
    return warehouseColumns(
      withWarehouses(await this.sysInfo.getStations(), vehicleWarehouse),
      vehicleWarehouse,
    );
  });

  fields(): FormField<VehicleStockFilter>[] {
    // Lists that may be missing fall back to empty ones, so their fields still appear, the selects
    // with just 全部.
    const lists = this.conditionConfig();
    // Payment types are keyed by value, so each entry is turned round: `{ 'a': 'b' }` becomes the
    // label b with the value a. The write-off codes are passed the other way, with the label as
    // the key.
    const fields: FormField<VehicleStockFilter>[] = [
      { kind: 'chips', key: 'vehicleStatus', label: '状态', options: toOptions(lists.statusMean ?? []) },
      {
        kind: 'columns',
        key: 'stationIds',
        keys: ['stationIds', 'wareHouseId'],
        label: '仓库',
        columns: this.warehouses,
      },
      { kind: 'select', key: 'vehicleColor', label: '颜色', options: withAll(lists.vehicleColors) },
      { kind: 'select', key: 'vehicleName', label: '车辆名称', options: withAll(lists.vehicleNames) },
      {
        kind: 'select',
        key: 'vehicleCatalogShortName',
        label: '车型简称',
        options: withAll(lists.vehicleCatalogShortNames),
      },
      { kind: 'picker', key: 'vehicleVnos', label: '车型型号' },
      {
        kind: 'select',
        key: 'vehicleStrain',
        label: '品系',
        options: withAll(Object.values(lists.vehicleStrains ?? {})),
      },
      { kind: 'chips', key: 'vehicleKind', label: '车型类型', options: meaningOptions(lists.vehicleKinds) },
      { kind: 'text', key: 'vehicleVin', label: 'VIN' },
      {
        kind: 'range',
        of: 'number',
        key: 'stockAgeMin',
        to: 'stockAgeMax',
        label: '库龄',
        placeholders: ['起始于', '截止于'],
        maxLength: 5,
      },
      {
        kind: 'select',
        key: 'viPayType',
        label: '付款方式',
        options: [all, ...Object.entries(lists.viPayTypes ?? {}).map(([value, label]) => ({ label, value }))],
      },
      {
        kind: 'chips',
        key: 'wirteOffFlag',
        label: '销账状态',
        options: codeOptions({ 已销账: '1', 未销账: '0' }),
      },
      {
        kind: 'range',
        of: 'number',
        key: 'payDayMin',
        to: 'payDayMax',
        label: '距监控到期(天)',
        maxLength: 5,
      },
    ];
    // Fields are matched by `key` alone, so a range counts by its lower bound and the warehouse by
    // `stationIds`. For a type other than `stock`, four fields remain: colour, model, strain and
    // VIN.
    return this.type() === 'stock' ? fields : fields.filter(({ key }) => always.includes(key));
  }

  ngOnInit(): void {
    // This can't move to the constructor, because `conditionConfig` has no value there.
    this.warehouses.prepare();
  }

  override cleared(): VehicleStockFilter {
    // The cleared state depends on the configuration, so it is computed anew each time instead of
    // being a constant.
    return defaultVehicleFilter(this.conditionConfig());
  }

  override async pick(): Promise<void> {
    // The present codes go along, so that the page can start from them.
    const vehicleVnos = await pickVehicleModels(this.pages, this.conditions().vehicleVnos ?? []);
    // `undefined` leaves the condition alone, but an empty array is truthy and does replace the
    // earlier models.
    if (vehicleVnos) this.change({ vehicleVnos });
  }
}

/**
 * Declared below the class, which works because `fields` reads it only when called, after the
 * module has been evaluated.
 */
const all: Option = { label: '全部', value: '' };
/**
 * `withAll(['红'])` gives 全部 and 红; null or undefined gives 全部 alone.
 */
const withAll = (texts?: readonly string[] | null): Option[] => [all, ...toOptions(texts ?? [])];
