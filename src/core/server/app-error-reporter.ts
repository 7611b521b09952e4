import { inject, Injectable } from '@angular/core';
import { Device } from '@app/phone/device';
import { Session } from '../session/session';

/** Says in the console where and for which company something failed. Passwords and tokens stay out of it. */
@Injectable({ providedIn: 'root' })
export class AppErrorReporter {
  private readonly session = inject(Session);
  private readonly device = inject(Device);

  async handleError(failure: unknown): Promise<void> {
    const { model, platform } = await this.device.getInfo();
    const company = this.session.companyServer()?.companyName;
    // Only what the failure says: some carry the headers of the request.
    const message = failure instanceof Error ? `${failure.name}: ${failure.message}` : String(failure);
    console.warn(message, { company, unit: this.session.user()?.unitName, model, platform });
  }
}
