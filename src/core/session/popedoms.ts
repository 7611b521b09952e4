import { inject, Injectable } from '@angular/core';
import { holdsPopedom, moduleStationIds, ownStationIds } from '@app/domain/account/rights';
import { Session } from './session';

/** What the logged-in user is offered. The server checks the same rights again on every request. */
@Injectable({ providedIn: 'root' })
export class Popedoms {
  private readonly session = inject(Session);

  isHasPopedom(code: string): boolean {
    return holdsPopedom(this.session.user(), code);
  }

  /** The items whose permission field, where they have one, names only codes that the user holds. */
  popedomFilter<Field extends string, Item extends Partial<Record<Field, string | readonly string[] | null>>>(
    items: readonly Item[],
    field: Field = 'popedom' as Field,
  ): Item[] {
    return items.filter((item) => holdsPopedom(this.session.user(), item[field]));
  }

  getStationIds(useUserStations = false, moduleCode?: string): string[] | null {
    const user = this.session.user();
    return useUserStations ? ownStationIds(user) : moduleStationIds(user, moduleCode);
  }
}
