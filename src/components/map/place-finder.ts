import { DestroyRef, inject } from '@angular/core';
import { MapProvider } from '@app/core/map/map-provider';
import { Regions } from '@app/core/map/regions';
import { Api } from '@app/core/server/api';
import { Toasts } from '@app/core/ui/toasts';
import { fitAddress } from '@app/domain/map/region-table';
import type { LocationPick } from '@app/domain/map/location-pick';
import type { InterestedCustomer } from '@app/domain/customer/customer-aggregate';

/**
 * Finds out where a customer is. Region, address and point belong together: once the user has entered any of them, call
 * `stop`, so that a late answer doesn't overwrite it. Create it in a field of the page, since it needs the injection
 * context.
 */
export class PlaceFinder {
  private readonly api = inject(Api);
  private readonly map = inject(MapProvider);
  private readonly regions = inject(Regions);
  private readonly toasts = inject(Toasts);
  private isStopped = false;

  constructor(private readonly found: (place: Partial<InterestedCustomer>) => void) {
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  stop(): void {
    this.isStopped = true;
  }

  /** Looks for the phone's position, because salespeople usually enter a new customer at his place. */
  findPhone(): Promise<void> {
    return this.search(async () => {
      const position = await this.map.getCurrentPosition();
      this.tell(position);
      const address = await this.map.getLocation(position.longitude, position.latitude);
      if (!address) throw '地址查询失败';
      const { province, city, district, street, streetNumber } = address.addressComponents;
      this.tell(await this.toPlace([province, city, district, `${street} ${streetNumber}`.trim()]));
    });
  }

  /**
   * Turns the user's choice on the map into fields of the customer. An empty choice removes the point and keeps the
   * region.
   */
  async read(pick: LocationPick): Promise<Partial<InterestedCustomer>> {
    if (!pick.length) return { location_address: null, longitude: null, latitude: null };
    const [province, city, area, line, { lng: longitude, lat: latitude }] = pick;
    return { ...(await this.toPlace([province, city, area, line])), longitude, latitude };
  }

  /** Looks for the point of a stored customer who has only an address. */
  async findAddress({ longitude, latitude, city, area, address }: InterestedCustomer): Promise<void> {
    if ((longitude && latitude) || !city || !address) return;
    await this.search(async () => this.tell(await this.map.getPoint(`${city}${area ?? ''}${address}`, city)));
  }

  /** Uses the names of the region table, if it has the place. For a city without counties, the county stays empty. */
  private async toPlace([province, city, district, location_address]: readonly string[]) {
    const table = await this.regions.getTable().catch(() => []);
    const known = fitAddress(table, { province, city, district });
    if (!known?.city) return { province, city, area: district, location_address };
    const area = known.area === known.city ? '' : known.area;
    return { province, city: known.city, area, location_address };
  }

  private tell(place: Partial<InterestedCustomer>): void {
    if (!this.isStopped) this.found(place);
  }

  private async search(search: () => Promise<void>): Promise<void> {
    try {
      await search();
    } catch (failure) {
      if (this.isStopped) return;
      if (typeof failure === 'string') await this.api.defaultCatchHandler(failure);
      else this.toasts.show('无法获取定位信息,请确认定位权限是否打开');
    }
  }
}
