import { computed, inject, Injectable, signal } from '@angular/core';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { visitSummaryTypes } from '@app/domain/customer/visit-summary';
import { isForbidden } from '@app/domain/server/wire';
import { Api } from '../server/api';
import { Popedoms } from '../session/popedoms';
import { Session } from '../session/session';
import { Customers } from './customers';

interface Counter {
  /** How many customers there are. */
  total: number;
  hasRows: boolean;
}

type Counters = Readonly<Record<number, Counter>>;

/** The right that a question needs. Everybody may ask the others. */
const checkPopedoms: Readonly<Record<number, string>> = {
  7: PopedomCodes.Crm.NewCustomer.Check,
  8: PopedomCodes.Crm.CustomerFollowUp.Check,
};

/**
 * Counts the customers who need attention, by type of question. The work tab and the customer home share the counts.
 */
@Injectable({ providedIn: 'root' })
export class VisitCounters {
  private readonly api = inject(Api);
  private readonly customers = inject(Customers);
  private readonly popedoms = inject(Popedoms);
  private readonly session = inject(Session);

  private readonly answers = signal<{ owner: string; counters: Counters }>({ owner: '', counters: {} });
  /** The counters by type. A counter is missing until its answer has come. Another user begins without counters. */
  readonly counters = computed(() =>
    this.answers().owner === this.session.owner() ? this.answers().counters : {},
  );
  /** The questions that this user may ask. */
  readonly types = computed(() =>
    visitSummaryTypes.filter(
      ({ type }) => !checkPopedoms[type] || this.popedoms.isHasPopedom(checkPopedoms[type]),
    ),
  );

  /** Loads all counters at once. One that fails keeps its old value, and the first failure is thrown. */
  async load(): Promise<Counters> {
    await this.session.init();
    const answers = await Promise.allSettled(this.types().map(({ type }) => this.loadOne(type)));
    const failed = answers.find((answer) => answer.status === 'rejected');
    if (failed) throw failed.reason;
    return this.counters();
  }

  /** Loads the missing counters one by one while no other request is under way, for pages that may show them soon. */
  async prepare(): Promise<void> {
    const owner = this.session.owner();
    for (const { type } of this.types()) {
      await this.api.whenQuiet();
      if (owner !== this.session.owner()) return;
      if (!this.counters()[type]) await this.loadOne(type).catch(() => undefined);
    }
  }

  private async loadOne(type: number): Promise<void> {
    const checkLogin = this.session.watchLogin();
    const counter = await this.count(type);
    checkLogin();
    this.answers.set({ owner: this.session.owner(), counters: { ...this.counters(), [type]: counter } });
  }

  private async count(type: number): Promise<Counter> {
    // Checked customers and follow-ups need no more attention.
    const condition = checkPopedoms[type] ? { check_time__isnull: true } : {};
    try {
      // One row is enough if the server tells the total.
      const { rows, total } = await this.customers.toVisit(type, condition, { pageNo: 1, pageSize: 1 });
      if (total !== undefined) return { total, hasRows: rows.length > 0 };
      const { length } = (await this.customers.toVisit(type, condition)).rows;
      return { total: length, hasRows: length > 0 };
    } catch (failure) {
      // The server may check rights that the phone doesn't know. A user without them has nothing to do there.
      if (isForbidden(failure)) return { total: 0, hasRows: false };
      throw failure;
    }
  }
}
