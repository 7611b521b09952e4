import { inject, Injectable } from '@angular/core';
import type { DebtKind, DebtRow } from '@app/domain/finance/receivables';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows } from '@app/domain/server/records';
import { generalFailure } from '@app/domain/server/wire';
import { Api } from '../server/api';

const { AccountsPayable, AccountsReceivable, PayableTrend, ReceivableTrend } =
  ApiEndpoints.Finance.ReceivableQuery;

/** What is owed to the dealership and what it owes: by one customer, whose name is given, or by all. */
@Injectable({ providedIn: 'root' })
export class Debts {
  private readonly api = inject(Api);

  amounts(kind: DebtKind, objectName: string): Promise<DebtRow[]> {
    return this.ask(kind === 'payable' ? AccountsPayable : AccountsReceivable, objectName);
  }

  trend(kind: DebtKind, objectName: string): Promise<DebtRow[]> {
    return this.ask(kind === 'payable' ? PayableTrend : ReceivableTrend, objectName);
  }

  /** Fails if the reply has no list, since an empty list would look as if nothing were owed. */
  private async ask(endpoint: string, objectName: string): Promise<DebtRow[]> {
    const { data } = await this.api.get(endpoint, objectName ? { objectName } : {});
    if (!Array.isArray(data)) throw generalFailure;
    return readRows(data);
  }
}
