import { inject, Injectable } from '@angular/core';
import { Device } from '@app/phone/device';
import { Session } from '../session/session';

/** Logs failures to the console with the company and the phone's model, but without passwords and tokens. */
@Injectable({ providedIn: 'root' })
export class AppErrorReporter {
  private readonly session = inject(Session);
  private readonly device = inject(Device);

  async handleError(failure: unknown): Promise<void> {
    const { model, platform } = await this.device.getInfo();
    const company = this.session.companyServer()?.companyName;
    // Only the message is logged, since some failures contain the headers of the request.
    const message = failure instanceof Error ? `${failure.name}: ${failure.message}` : String(failure);
    console.warn(message, { company, unit: this.session.user()?.unitName, model, platform });
  }
}
