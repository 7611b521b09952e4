/*
 * Opens the way from the user's position to a customer. Inside `work.ask`, a base address is
 * chosen for the platform, then the position is found, and `directionTo` joins both ends of the
 * way to that base. The finished address goes to the system browser.
 */
import { inject, Injectable } from '@angular/core';
import { directionTo, type Destination } from '@app/domain/map/location-pick';
import { PhonePlatform } from '@app/phone/phone-platform';
import { SystemBrowser } from '@app/phone/system-browser';
import { AppConfig } from '../config/app-config';
import { Api } from '../server/api';
import type { Work } from '../ui/work';
import { MapProvider } from './map-provider';

/** Shows the way to a customer in the map vendor's application, or on its web page. */
@Injectable({ providedIn: 'root' })
export class Directions {
  private readonly api = inject(Api);
  private readonly browser = inject(SystemBrowser);
  private readonly platform = inject(PhonePlatform);
  private readonly provider = inject(MapProvider);

  async openBaiduMap(work: Work, customer: Destination): Promise<void> {
    const address = await work.ask(async () => {
      const base = await this.chooseNavigation();
      const position = await this.provider.getCurrentPosition();
      return base + directionTo(position, customer, AppConfig.get('navigation').source);
    });
    // If `ask` gives nothing, nothing is opened.
    if (address) await this.browser.open(address.result).catch(this.api.defaultCatchHandler);
  }

  /**
   * Android gets the application's address only if `canOpen` confirms the package. Without it, and
   * on a platform that is neither iOS nor Android, the web page is used.
   */
  private async chooseNavigation(): Promise<string> {
    const { ios, android, androidPackage, web } = AppConfig.get('navigation');
    if (this.platform.name === 'ios') return ios;
    return this.platform.name === 'android' && (await this.browser.canOpen(androidPackage)) ? android : web;
  }
}
