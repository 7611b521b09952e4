/*
 * Asks the server for handed-over vehicles, page by page in log and summed up in totals. Both
 * build their conditions with conditionOf, so the same filter describes the same vehicles in the
 * list and in its sums.
 */
import { inject, Injectable } from '@angular/core';
import type { DeliveryFilter, DeliveryLogRow, DeliveryLogTotal } from '@app/domain/report/delivery-log';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { withoutEmpty } from '@app/domain/server/conditions';
import { readRecord } from '@app/domain/server/records';
import type { Parameters } from '@app/domain/server/wire';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';

const { DeliveryLog, DeliveryLogSummary } = ApiEndpoints.Office.Report.Sales;

function conditionOf(filter: DeliveryFilter): Parameters {
  return withoutEmpty({ ...filter }) as Parameters;
}

/** Which vehicles have been handed over. */
@Injectable({ providedIn: 'root' })
export class Deliveries {
  private readonly api = inject(Api);

  async log(filter: DeliveryFilter, pageNo: number): Promise<ListPage<DeliveryLogRow>> {
    // The page comes after the filter, so it wins over a field of the same name there. Page 3 asks
    // for rows 41 to 60 if the server counts from 1.
    const parameters = { ...conditionOf(filter), pageNo, pageSize: 20 };
    return readPage(await this.api.get(DeliveryLog, parameters), [
      'deliver_time_diff',
      'vehicle_price_total',
      'can_use_money',
    ]);
  }

  async totals(filter: DeliveryFilter): Promise<DeliveryLogTotal> {
    const { data } = await this.api.get<object>(DeliveryLogSummary, conditionOf(filter));
    // A reply without data is read as an empty record here and doesn't fail.
    return readRecord<DeliveryLogTotal>(data ?? {}, ['total', 'quantity']);
  }
}
