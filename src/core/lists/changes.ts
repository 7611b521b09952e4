import { effect, inject, Injectable, signal, untracked } from '@angular/core';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import type { Reply } from '../server/reply';
import { TransportFailure } from '../server/transport';
import { injectIsSeen } from '../ui/sight';

/**
 * "customers" include their leads, follow-ups and vehicles, and "contracts" their loan budgets. "approvals" are the
 * documents in approval, with their status.
 */
export type Changeable = 'customers' | 'contracts' | 'approvals' | 'stockTakings';

/**
 * Changes of one kind that also affect another. For example, a contract marks its lead as won from its submission until
 * it is refused.
 */
const causes: Partial<Record<Changeable, readonly Changeable[]>> = {
  customers: ['contracts', 'approvals'],
  contracts: ['approvals'],
};

/**
 * Counts the changes that were made on the server, so that pages further back on the stack learn that they are
 * outdated.
 */
@Injectable({ providedIn: 'root' })
export class Changes {
  private readonly counts = signal<Partial<Record<Changeable, number>>>({});

  /** How many changes may have affected this kind. */
  count(kind: Changeable): number {
    const kinds = [kind, ...(causes[kind] ?? [])];
    return kinds.reduce((sum, cause) => sum + (this.counts()[cause] ?? 0), 0);
  }

  /**
   * Called by the service that saves. A lost or empty answer counts as a change too, since the server may have stored
   * it.
   */
  async tell<T>(kind: Changeable, change: Promise<Reply<T>>): Promise<ReplyEnvelope<T>> {
    const note = () => this.counts.update((counts) => ({ ...counts, [kind]: (counts[kind] ?? 0) + 1 }));
    try {
      const reply = (await change).content();
      note();
      return reply;
    } catch (failure) {
      if (failure instanceof TransportFailure) note();
      throw failure;
    }
  }
}

/**
 * Calls `look` after a change of this kind, wherever it was made, as soon as the page is in sight. To be called while
 * the page is made: `whenChanged('customers', () => this.customers.renew({ isQuiet: true }))`.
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
