import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';

/** Where the application runs. Everything that differs by platform asks here, so that tests can say otherwise. */
@Injectable({ providedIn: 'root' })
export class PhonePlatform {
  readonly name = Capacitor.getPlatform() as 'android' | 'ios' | 'web';
  readonly isNative = Capacitor.isNativePlatform();
}
