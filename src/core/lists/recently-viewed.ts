import { inject, linkedSignal } from '@angular/core';
import { keyOf } from '@app/domain/server/records';
import { Session } from '../session/session';

const greatestLength = 10;

/** What the user looked at last, the newest first. Another user, or another company, begins with nothing. */
export class RecentlyViewed<Row extends object> {
  private readonly viewed = linkedSignal({
    source: inject(Session).owner,
    computation: (): readonly Row[] => [],
  });
  readonly rows = this.viewed.asReadonly();

  constructor(private readonly idOf: (row: Row) => unknown) {}

  /** A row that is in the list already keeps its place. */
  add(row: Row): void {
    const known = this.viewed();
    const key = keyOf(row, this.idOf(row));
    if (known.some((other) => keyOf(other, this.idOf(other)) === key)) return;
    this.viewed.set([row, ...known].slice(0, greatestLength));
  }

  update(change: (row: Row) => Row): void {
    this.viewed.update((rows) => rows.map(change));
  }
}
