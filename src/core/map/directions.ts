import { inject, Injectable } from '@angular/core';
import { directionTo, type Destination } from '@app/domain/map/location-pick';
import { PhonePlatform } from '@app/phone/phone-platform';
import { SystemBrowser } from '@app/phone/system-browser';
import { AppConfig } from '../config/app-config';
import { Api } from '../server/api';
import { LoadingIndicator } from '../ui/loading-indicator';
import { MapProvider } from './map-provider';

const indicatorTime = 3000;

/** Shows the way to a customer in the map vendor's application, or on its web page. */
@Injectable({ providedIn: 'root' })
export class Directions {
  private readonly api = inject(Api);
  private readonly browser = inject(SystemBrowser);
  private readonly loading = inject(LoadingIndicator);
  private readonly platform = inject(PhonePlatform);
  private readonly provider = inject(MapProvider);

  async openBaiduMap(customer: Destination): Promise<void> {
    setTimeout(this.loading.show(), indicatorTime);
    try {
      const base = await this.chooseNavigation();
      const position = await this.provider.getCurrentPosition();
      const { source } = AppConfig.get('navigation');
      await this.browser.open(base + directionTo(position, customer, source));
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  private async chooseNavigation(): Promise<string> {
    const { ios, android, androidPackage, web } = AppConfig.get('navigation');
    if (this.platform.name === 'ios') return ios;
    return this.platform.name === 'android' && (await this.browser.canOpen(androidPackage)) ? android : web;
  }
}
