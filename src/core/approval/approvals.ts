import { inject, Injectable } from '@angular/core';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows } from '@app/domain/server/records';
import { Api } from '../server/api';

@Injectable({ providedIn: 'root' })
export class Approvals {
  private readonly api = inject(Api);

  /** The documents that wait for the user's decision. */
  async waiting(): Promise<ApprovalIndex[]> {
    return readRows((await this.api.get(ApiEndpoints.Office.Approval.Approving)).data);
  }
}
