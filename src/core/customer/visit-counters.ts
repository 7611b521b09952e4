import { computed, inject, Injectable, signal } from '@angular/core';
import { visitSummaryTypes } from '@app/domain/customer/visit-summary';
import { Api } from '../server/api';
import { Session } from '../session/session';
import { Customers } from './customers';

interface Counter {
  /** How many customers there are. */
  total: number;
  hasRows: boolean;
}

/** How many customers want something done, by the type of question. The work tab and the customer home share them. */
@Injectable({ providedIn: 'root' })
export class VisitCounters {
  private readonly api = inject(Api);
  private readonly customers = inject(Customers);
  private readonly session = inject(Session);

  private readonly answers = signal<{ owner: string; counters: Readonly<Record<number, Counter>> }>({
    owner: '',
    counters: {},
  });
  /** By type; one that has not answered yet is missing. Another user begins with none. */
  readonly counters = computed(() =>
    this.answers().owner === this.session.owner() ? this.answers().counters : {},
  );

  /** Asks for all of them at once. What fails stays as it was. */
  async load(): Promise<void> {
    await Promise.all(visitSummaryTypes.map(({ type }) => this.loadOne(type).catch(() => undefined)));
  }

  /** For whoever may look at them soon: one by one, while nobody waits for anything else. */
  async prepare(): Promise<void> {
    const owner = this.session.owner();
    for (const { type } of visitSummaryTypes) {
      await this.api.whenQuiet();
      if (owner !== this.session.owner()) return;
      await this.loadOne(type).catch(() => undefined);
    }
  }

  private async loadOne(type: number): Promise<void> {
    // Checked customers and follow-ups want nothing any more.
    const condition = type >= 7 ? { check_time__isnull: true } : {};
    const { rows, total = 0 } = await this.customers.toVisit(type, condition);
    const owner = this.session.owner();
    this.answers.set({
      owner,
      counters: { ...this.counters(), [type]: { total, hasRows: rows.length > 0 } },
    });
  }
}
