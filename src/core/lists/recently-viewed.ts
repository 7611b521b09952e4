import { computed, inject, signal } from '@angular/core';
import { Session } from '../session/session';

const greatestLength = 10;

/** What the user looked at last, the newest first. Another user, or another company, begins with nothing. */
export class RecentlyViewed<Row> {
  private readonly session = inject(Session);
  private readonly viewed = signal<{ owner: string; rows: readonly Row[] }>({ owner: '', rows: [] });

  readonly rows = computed(() => (this.viewed().owner === this.session.owner() ? this.viewed().rows : []));

  constructor(private readonly idOf: (row: Row) => unknown) {}

  /** A row that is known keeps its place. */
  add(row: Row): void {
    const known = this.rows();
    if (known.some((other) => this.idOf(other) === this.idOf(row))) return;
    this.viewed.set({ owner: this.session.owner(), rows: [row, ...known].slice(0, greatestLength) });
  }
}
