/*
 * Answers the list of customer groups, and the details of one group together with those of its
 * members that are open to the caller.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { customerRows } from './customers';
import { Refusal, type Endpoint } from './endpoint';
import { isOpenTo } from './maintainers';

export const customerGroupEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.CustomerGroupList, answer: ({ company }) => company.tables.base_customer_groups },
  {
    path: ApiEndpoints.Crm.CustomerGroupDetail,
    answer: ({ company, params, user }) => {
      // Fits both tables, as a customer names its group in the same column that identifies the
      // group.
      const isAsked = (row: { customer_group_id?: unknown }) =>
        row.customer_group_id === params.get('customerGroupId');
      const group = company.tables.base_customer_groups.find(isAsked);
      if (!group) throw new Refusal('客户群不存在');
      const members = company.tables.interested_customers.filter(isAsked).filter(isOpenTo(user));
      return { base_customer_groups: [group], interested_customers: customerRows(company, members) };
    },
  },
];
