/*
 * Asks the phone for a single high-accuracy position and passes on only longitude and latitude; a
 * failed request rejects.
 */
import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** The phone's own location service, in WGS-84 coordinates. */
@Injectable({ providedIn: 'root' })
export class Location {
  /**
   * Callers must check this themselves, since getCurrentPosition doesn't.
   */
  readonly isPresent = inject(PhonePlatform).isNative;

  async getCurrentPosition(): Promise<{ longitude: number; latitude: number }> {
    const { Geolocation } = await import('@capacitor/geolocation');
    const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true });
    return { longitude: coords.longitude, latitude: coords.latitude };
  }
}
