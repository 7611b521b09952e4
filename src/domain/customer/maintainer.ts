import type { MaintainerUser } from './customer-list-row';

/** What the picker of maintainers gives: somebody, or whether all are meant or the user alone. */
export type MaintainerChoice = MaintainerUser | { isAll: boolean };

/** How such a choice reads on a button, and whose customers it asks for: nobody's in particular for all. */
export function chooseMaintainer(
  choice: MaintainerChoice,
  ownId: string,
): { label: string; maintainerId?: string } {
  if ('user_id' in choice) return { label: choice.user_name || '维系人', maintainerId: choice.user_id };
  return choice.isAll ? { label: '全部' } : { label: '自己', maintainerId: ownId };
}
