import { inject, Injectable, signal } from '@angular/core';
import { PhonePlatform } from './phone-platform';

const retryAfter = 1000;

/** The push service. A browser has none: its registration id stays empty. */
@Injectable({ providedIn: 'root' })
export class Push {
  private readonly platform = inject(PhonePlatform);
  private registration?: Promise<void>;

  /** The id under which this phone receives notices; empty until the service has given one. */
  readonly registrationId = signal('');
  readonly isPresent = this.platform.isNative;

  register(): Promise<void> {
    this.registration ??= this.platform.isNative ? this.awaitRegistration() : Promise.resolve();
    return this.registration;
  }

  private async awaitRegistration(): Promise<void> {
    try {
      const { JPush } = await import('capacitor-plugin-jpush');
      // A request for a permission that is already granted is never answered.
      if ((await JPush.checkPermissions()).permission !== 'granted') await JPush.requestPermissions();
      await JPush.startJPush();
      while (!this.registrationId()) {
        this.registrationId.set((await JPush.getRegistrationID()).registrationId);
        if (!this.registrationId()) await new Promise((resolve) => setTimeout(resolve, retryAfter));
      }
    } catch (failure) {
      console.warn('JPush is not available', failure);
    }
  }

  /** Android shows no number on the icon. There, 0 removes all notices and other numbers do nothing. */
  async setApplicationIconBadgeNumber(count: number): Promise<void> {
    if (this.platform.name === 'ios') {
      const { JPush } = await import('capacitor-plugin-jpush');
      await JPush.setBadgeNumber({ badge: count });
    } else if (this.platform.name === 'android' && count === 0) {
      const { LocalNotifications } = await import('@capacitor/local-notifications');
      await LocalNotifications.removeAllDeliveredNotifications();
    }
  }
}
