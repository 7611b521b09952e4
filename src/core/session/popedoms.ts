import { inject, Injectable } from '@angular/core';
import { holdsPopedom, moduleStationIds, ownStationIds } from '@app/domain/account/rights';
import { Toasts } from '../ui/toasts';
import { Session } from './session';

/**
 * The rights of the logged-in user, by which he is offered pages and buttons. The server checks them again on every
 * request.
 */
@Injectable({ providedIn: 'root' })
export class Popedoms {
  private readonly session = inject(Session);
  private readonly toasts = inject(Toasts);

  isHasPopedom(code: string): boolean {
    return holdsPopedom(this.session.user(), code);
  }

  /** Whether the user has a right. If not, a message names the action that he may not do. */
  permit(code: string, action: string): boolean {
    const isAllowed = this.isHasPopedom(code);
    if (!isAllowed) this.toasts.show(`您没有${action}的权限`);
    return isAllowed;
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
