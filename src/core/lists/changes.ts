import { effect, inject, Injectable, signal, untracked } from '@angular/core';
import { answered, TransportFailure } from '../server/transport';
import { injectIsSeen } from '../ui/sight';

/**
 * Customers with their leads, follow-ups and vehicles; contracts with their loan budgets; how documents stand in approval;
 * which stock-takings there are.
 */
export type Changeable = 'customers' | 'contracts' | 'approvals' | 'stockTakings';

/** What else changes how they stand: a contract wins a lead, once it is submitted and until it is refused. */
const causes: Partial<Record<Changeable, readonly Changeable[]>> = {
  customers: ['contracts', 'approvals'],
  contracts: ['approvals'],
};

/** What has been changed on the server, for whoever shows it, however far back that page lies. */
@Injectable({ providedIn: 'root' })
export class Changes {
  private readonly counts = signal<Partial<Record<Changeable, number>>>({});

  /** How often something may have changed them. */
  count(kind: Changeable): number {
    const kinds = [kind, ...(causes[kind] ?? [])];
    return kinds.reduce((sum, cause) => sum + (this.counts()[cause] ?? 0), 0);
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
 * Called while a page is made: `whenChanged('customers', () => this.customers.renew({ isQuiet: true }))`. Once something has
 * changed them, whether here or elsewhere, the page looks again as soon as it is seen.
 */
export function whenChanged(kind: Changeable, look: () => unknown): void {
  const changes = inject(Changes);
  const isSeen = injectIsSeen((element) => element.closest('.ion-page') ?? element);

  let seen = changes.count(kind);
  effect(() => {
    const count = changes.count(kind);
    if (!isSeen() || count === seen) return;
    seen = count;
    untracked(look);
  });
}
