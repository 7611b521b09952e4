import { computed, inject, Injectable, signal } from '@angular/core';
import {
  visitSummaryQuery,
  visitSummaryTypes,
  type VisitSummaryRow,
} from '@app/domain/customer/visit-summary';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Api } from '../server/api';
import { Session } from '../session/session';

interface Counter {
  /** How many customers there are. */
  total: number;
  hasRows: boolean;
}

/** How many customers want something done, by the type of question. The work tab and the customer home share them. */
@Injectable({ providedIn: 'root' })
export class VisitCounters {
  private readonly api = inject(Api);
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
    const { userId } = (await this.session.init()).extend;
    await Promise.all(visitSummaryTypes.map(({ type }) => this.loadOne(type, userId).catch(() => undefined)));
  }

  private async loadOne(type: number, userId: string): Promise<void> {
    const owner = this.session.owner();
    // Checked customers and follow-ups want nothing any more.
    const condition = type >= 7 ? { check_time__isnull: true } : {};
    const { data, totalSize } = await this.api.post<VisitSummaryRow[]>(ApiEndpoints.Crm.VisitSummary, {
      jsonData: visitSummaryQuery(type, userId, condition),
    });
    if (!data || owner !== this.session.owner()) return;
    const counter = { total: totalSize ?? 0, hasRows: data.length > 0 };
    this.answers.set({ owner, counters: { ...this.counters(), [type]: counter } });
  }
}
