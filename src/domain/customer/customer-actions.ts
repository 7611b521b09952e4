import { maintainerIds, type InterestedCustomer } from './customer-aggregate';

/** What a user can do with a customer's record. */
export function customerActions(
  customer: InterestedCustomer,
  { userId, userName }: { userId: string; userName?: string | null },
  mayAssign: boolean,
): string[] {
  const isMaintainer = maintainerIds(customer).includes(userId);
  const isNamed = !!userName && !!customer.maintainer_name?.includes(userName);
  return [
    '编辑详情',
    ...(isMaintainer && isNamed ? ['放弃维系'] : []),
    ...(isMaintainer ? [] : ['领取客户']),
    ...(mayAssign ? ['分配维系人'] : []),
  ];
}
