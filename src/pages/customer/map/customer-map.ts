import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ChartView } from '@app/components/chart/chart-view';
import { BaseOtherSelectComponent } from '@app/components/form/base-other-select';
import { SelectField } from '@app/components/form/select-field';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { MapProvider } from '@app/core/map/map-provider';
import { RegionMaps } from '@app/core/map/region-maps';
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Work } from '@app/core/ui/work';
import { customerTypes, type CustomerMapRow, type CustomerType } from '@app/domain/customer/customer-map';
import type { RegionChartItem } from '@app/domain/map/region-counts';
import type { Position } from '@app/domain/map/position';
import {
  isSamePlace,
  placeAbove,
  placeAt,
  placeBelow,
  provincePlace,
  wholeCountry,
  type RegionPlace,
} from '@app/domain/map/region-place';
import { CountyCustomers } from './county-customers';
import { CountyMap, type MapSection } from './county-map';
import { CustomerSummary } from './customer-summary';
import { mapName, regionChart } from './region-chart';
import { RegionList } from './region-list';
import { allCustomers, ownCustomers, ShownRegion } from './shown-region';

const totals = [
  { label: '客户数量', field: 'total_customer' },
  { label: '年订车', field: 'order_vehicle_count' },
  { label: '年交车', field: 'deliver_vehicle_count' },
  { label: '意向客户', field: 'intention_customer' },
  { label: '年成交', field: 'visit_success' },
  { label: '年战败', field: 'visit_failure' },
] as const;

const countyZoom = 11;
const customerZoom = 15;

/** Where the customers are, from the country down to the streets of a county. */
@Component({
  selector: 'page-customer-map',
  imports: [
    AnswerView,
    BaseOtherSelectComponent,
    ChartView,
    CountyCustomers,
    CountyMap,
    CustomerSummary,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    RegionList,
    SelectField,
  ],
  templateUrl: './customer-map.html',
  styleUrl: './customer-map.scss',
})
export class CustomerMapPage {
  private readonly api = inject(Api);
  protected readonly backKey = inject(BackKey);
  private readonly leave = injectLeave();
  private readonly maps = inject(RegionMaps);
  private readonly pages = inject(PageOpener);
  private readonly provider = inject(MapProvider);
  private readonly sysInfo = inject(SysInfo);
  private readonly work = new Work();

  protected readonly customerTypes = customerTypes;
  protected readonly totals = totals;
  protected readonly shown = new ShownRegion();
  private readonly isCounty = computed(() => this.shown.place().mapLevel === 'area');

  /** If the stations fail to load, the next tap on their choice asks for them again. */
  protected readonly stationList = new Latest(() => this.sysInfo.getStations());
  protected readonly stations = computed(() => [
    ...[ownCustomers, allCustomers].map((name) => ({ label: name, value: name })),
    ...(this.stationList.value() ?? []).map((station) => ({
      label: station.stationName,
      value: station.stationId,
    })),
  ]);

  protected readonly showNumber = signal(true);
  private readonly mapData = computed(() => this.shown.map()?.mapData);
  /**
   * The same object as long as the region is the same, because a new one would make the chart forget where the user has
   * moved it.
   */
  protected readonly outlines = computed(() => {
    const mapData = this.mapData();
    return mapData && { [mapName]: mapData };
  });
  protected readonly chart = computed(() => {
    const regions = this.shown.regions();
    // At first an empty chart, so that the chart library loads while the phone is still being located.
    return this.outlines() && regions ? regionChart(regions, this.showNumber()) : {};
  });

  /** The part of the street map to show. The map itself shows only while `place` is the region on the screen. */
  protected readonly section = signal<(MapSection & { place: RegionPlace }) | undefined>(undefined);
  protected readonly hasStreets = computed(() => {
    const section = this.section();
    return !!section && this.isCounty() && isSamePlace(section.place, this.shown.place());
  });
  /** The customer whose card shows; nobody whenever the street map is drawn anew. */
  protected readonly displayCustomer = linkedSignal({
    source: () => [this.section(), this.hasStreets()],
    computation: (): CustomerMapRow | undefined => undefined,
  });
  protected readonly customersListShow = signal(false);

  constructor() {
    this.backKey.guard(
      () => true,
      () => this.onBackButtonClick(),
    );
    this.stationList.prepare();
  }

  async ionViewWillEnter(): Promise<void> {
    if (this.isCounty()) return this.drawDetailMap();
    const place = await this.work.ask(() => this.findProvince(), '正在定位...');
    await this.shown.open(place?.result ?? wholeCountry);
  }

  /** The province in which the phone is, or the whole country when it can't tell, which isn't reported. */
  private async findProvince(): Promise<RegionPlace> {
    const position = await this.provider.getCurrentPosition().catch(() => undefined);
    const address = position && (await this.provider.getLocation(position.longitude, position.latitude));
    return provincePlace(address?.addressComponents.province ?? '');
  }

  protected onBackButtonClick(): Promise<void> {
    const place = placeAbove(this.shown.place());
    return place ? this.shown.open(place) : this.leave();
  }

  protected async toUpLevelMap(level: 'country' | 'province' | 'city'): Promise<void> {
    const place = this.shown.place();
    // A tap on the city's name does nothing while the city's own map shows.
    if (level !== 'city' || place.area) await this.shown.open(placeAt(place, level));
  }

  /** Regions without customers can't be entered. */
  protected async toNextLevel(item: unknown): Promise<void> {
    const { displayName, value } = item as RegionChartItem;
    if (!value[2]) return;
    const place = placeBelow(this.shown.place(), displayName);
    await (place.mapLevel === 'area' ? this.viewRefresh(place) : this.shown.open(place));
  }

  protected updateMapData(): Promise<void> {
    return this.isCounty() ? this.drawDetailMap() : this.shown.open();
  }

  protected async onCustomerTypeChange(type: unknown): Promise<void> {
    this.shown.customerType.set(type as CustomerType);
    if (this.isCounty()) await this.viewRefresh(this.shown.place());
  }

  protected onStationTypeChange(station: unknown): Promise<void> {
    this.shown.station.set(String(station));
    return this.updateMapData();
  }

  /** Shows a county around its own centre. Its customers are loaded at the same time. */
  private async viewRefresh(place: RegionPlace): Promise<void> {
    const opened = this.shown.open(place);
    const centre = await this.maps.getCenter(place).catch(this.api.defaultCatchHandler);
    if (centre && this.shown.isWanted(place)) this.section.set({ ...centre, place, zoom: countyZoom });
    await opened;
  }

  /** Loads the same county again, with its first zoom. */
  private drawDetailMap(): Promise<void> {
    this.section.update((section) => section && { ...section, zoom: countyZoom });
    return this.shown.open();
  }

  protected async reset(): Promise<void> {
    await this.goTo(this.provider.getCurrentPosition(), countyZoom);
  }

  protected async showNoAddressCustomerPage({ location_address, ...row }: CustomerMapRow): Promise<void> {
    const position = { longitude: Number(row.longitude), latitude: Number(row.latitude) };
    const isLocated = !!location_address && !!position.longitude && !!position.latitude;
    if (!isLocated || (await this.goTo(Promise.resolve(position), customerZoom))) {
      this.customersListShow.set(false);
    }
  }

  /** Shows the county around a position. False when none was found. */
  private async goTo(position: Promise<Position>, zoom: number): Promise<boolean> {
    const found = await this.work.ask(() => this.findCounty(position), '正在定位...');
    if (!found) return false;
    this.section.set({ ...found.result, zoom });
    void this.shown.open(found.result.place);
    return true;
  }

  private async findCounty(position: Promise<Position>) {
    const { longitude, latitude } = await position;
    const address = await this.provider.getLocation(longitude, latitude);
    const place = address && (await this.maps.fitAddress(address));
    return place ? { longitude, latitude, place } : Promise.reject('地址查询失败');
  }

  protected goDetail(customer: CustomerMapRow): Promise<void> {
    return this.pages.push('CustomerDetailPage', { customer });
  }
}
