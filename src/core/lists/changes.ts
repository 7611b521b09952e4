import { effect, inject, Injectable, signal, untracked } from '@angular/core';
import { answered, TransportFailure } from '../server/transport';
import { injectIsSeen } from '../ui/sight';

/**
 * Customers with their leads, follow-ups and vehicles; contracts with their loan budgets; how documents stand in approval;
 * which stock-takings there are.
 */
export type Changeable = 'customers' | 'contracts' | 'approvals' | 'stockTakings';

/** What has been changed on the server, for whoever shows it, however far back that page lies. */
@Injectable({ providedIn: 'root' })
export class Changes {
  private readonly counts = signal<Partial<Record<Changeable, number>>>({});

  /** How often something of these has been changed. */
  count(kinds: readonly Changeable[]): number {
    return kinds.reduce((sum, kind) => sum + (this.counts()[kind] ?? 0), 0);
  }

  /** For the service that saves. After a lost or empty answer, the server may have done it all the same. */
  async tell<Reply extends object>(kind: Changeable, change: Promise<Reply>): Promise<Reply> {
    const note = () => this.counts.update((counts) => ({ ...counts, [kind]: (counts[kind] ?? 0) + 1 }));
    try {
      const reply = answered(await change);
      note();
      return reply;
    } catch (failure) {
      if (failure instanceof TransportFailure) note();
      throw failure;
    }
  }
}

/**
 * Called while a page is made: `whenChanged(['customers'], () => this.customers.renew())`. Once something of these has been
 * changed, whether here or elsewhere, the page looks again as soon as it is seen.
 */
export function whenChanged(kinds: readonly Changeable[], look: () => unknown): void {
  const changes = inject(Changes);
  const isSeen = injectIsSeen((element) => element.closest('.ion-page') ?? element);

  let seen = changes.count(kinds);
  effect(() => {
    const count = changes.count(kinds);
    if (!isSeen() || count === seen) return;
    seen = count;
    untracked(look);
  });
}
