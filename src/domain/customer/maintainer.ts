import type { MaintainerUser } from './customer-list-row';

/** The result of the maintainer picker: one person, everybody (`isAll`), or the user himself. */
export type MaintainerChoice = MaintainerUser | { isAll: boolean };

/** The choice as the label of a button, and the id of the maintainer; undefined when everybody is chosen. */
export function chooseMaintainer(
  choice: MaintainerChoice,
  ownId: string,
): { label: string; maintainerId?: string } {
  if ('user_id' in choice) return { label: choice.user_name || '维系人', maintainerId: choice.user_id };
  return choice.isAll ? { label: '全部' } : { label: '自己', maintainerId: ownId };
}
