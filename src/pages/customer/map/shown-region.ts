import { computed, inject, signal } from '@angular/core';
import { Customers } from '@app/core/customer/customers';
import { RegionMaps, type RegionMap } from '@app/core/map/region-maps';
import { Api } from '@app/core/server/api';
import { Latest } from '@app/core/server/latest';
import type { CustomerMapResult, CustomerType } from '@app/domain/customer/customer-map';
import { fixData, formatData } from '@app/domain/map/region-counts';
import { isSamePlace, wholeCountry, type RegionPlace } from '@app/domain/map/region-place';

export const ownCustomers = '只看自己';
export const allCustomers = '全部客户';

const shortWait = 300;

/**
 * The region on the screen: its names, its outlines and its customers, and what these are narrowed down by. They change
 * together, and of several regions that were tapped only the last one comes to show.
 */
export class ShownRegion {
  private readonly api = inject(Api);
  private readonly customers = inject(Customers);
  private readonly maps = inject(RegionMaps);

  readonly customerType = signal<CustomerType>('customer_total');
  readonly industry = signal<string | null>(null);
  /** `ownCustomers`, `allCustomers` or a station's id. */
  readonly station = signal<string>(ownCustomers);

  readonly map = signal<RegionMap | undefined>(undefined);
  readonly place = computed(() => this.map()?.place ?? wholeCountry);
  readonly isWaiting = signal(false);
  /** A reply without data leaves the figures as they are. */
  readonly result: Latest<CustomerMapResult | undefined> = new Latest<CustomerMapResult | undefined>(
    async () => (await this.customers.onMap(this.query())) ?? this.result.value(),
  );

  /** True for a moment after a region has come, because its counts usually follow at once. */
  private readonly isFresh = signal(false);
  private wanted = wholeCountry;
  private openings = 0;

  /**
   * The regions within this one with their counts; undefined while these are expected at once, to avoid drawing twice.
   */
  readonly regions = computed(() => {
    if (this.isFresh() && this.result.isLoading()) return undefined;
    const { names = [], mapData } = this.map() ?? {};
    const counts = fixData(this.result.value()?.group[this.customerType()] ?? {}, names);
    return formatData(counts, mapData?.features ?? names.map((name) => ({ properties: { name } })));
  });

  /** Without `place`, loads the last one again. */
  async open(place = this.wanted): Promise<void> {
    const opening = ++this.openings;
    const isNewest = () => opening === this.openings;
    this.wanted = place;
    this.isWaiting.set(true);
    try {
      const map = await this.maps.load(place);
      if (!isNewest()) return;
      if (!isSamePlace(map.place, this.place())) this.result.forget();
      this.map.set(map);
      this.wanted = map.place;
      this.isFresh.set(true);
      setTimeout(() => this.isFresh.set(false), shortWait);
      await this.result.refresh();
    } catch (failure) {
      if (!isNewest()) return;
      this.wanted = this.place();
      await this.api.defaultCatchHandler(failure);
    } finally {
      if (isNewest()) this.isWaiting.set(false);
    }
  }

  isWanted(place: RegionPlace): boolean {
    return isSamePlace(place, this.wanted);
  }

  private query() {
    const { province, city, area } = this.place();
    const station = this.station();
    const onlySelf = station === ownCustomers;
    const stationId = onlySelf || station === allCustomers ? '' : station;
    return { province, city, onlySelf, area, profession: this.industry(), stationId };
  }
}
