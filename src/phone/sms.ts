import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';
import { SystemBrowser } from './system-browser';

/** The phone's own composer of short messages, where the user sends them. */
@Injectable({ providedIn: 'root' })
export class Sms {
  private readonly platform = inject(PhonePlatform);
  private readonly browser = inject(SystemBrowser);

  /** Resolves once the composer has opened, since phones don't tell whether the user sends the message. */
  async compose(numbers: readonly string[], text: string): Promise<void> {
    const body = encodeURIComponent(text);
    const address =
      this.platform.name === 'ios'
        ? `sms:/open?addresses=${encodeURIComponent(numbers.join(', '))}&body=${body}`
        : `sms:${encodeURIComponent(numbers.join('; '))}?body=${body}`;
    await this.browser.open(address);
  }
}
