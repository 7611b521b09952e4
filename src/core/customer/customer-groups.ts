/*
 * Reads customer groups: `list` gives all rows of the group list's reply, and `get` gives one
 * group together with its members. Both turn the server's tables into typed rows with `readRows`.
 */
import { inject, Injectable } from '@angular/core';
import type { CustomerGroup, CustomerGroupMember } from '@app/domain/customer/customer-group';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows } from '@app/domain/server/records';
import { Api } from '../server/api';

/** The group is missing if it was deleted while its members still name it. */
interface GroupWithMembers {
  group?: CustomerGroup;
  members: CustomerGroupMember[];
}

@Injectable({ providedIn: 'root' })
export class CustomerGroups {
  private readonly api = inject(Api);

  async list(): Promise<CustomerGroup[]> {
    return readRows((await this.api.get(ApiEndpoints.Crm.CustomerGroupList)).data);
  }

  async get(customerGroupId: string): Promise<GroupWithMembers> {
    const { data } = await this.api.post<{ base_customer_groups?: unknown; interested_customers?: unknown }>(
      ApiEndpoints.Crm.CustomerGroupDetail,
      { customerGroupId },
    );
    // The group arrives as a table, of which only the first row is used. An empty table leaves
    // `group` undefined, while the members are still returned.
    return {
      group: readRows<CustomerGroup>(data?.base_customer_groups)[0],
      members: readRows(data?.interested_customers),
    };
  }
}
