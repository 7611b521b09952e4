import { inject, Injectable } from '@angular/core';
import { toNumber } from '@app/domain/number/amounts';
import type { HomeSaleReport } from '@app/domain/report/home-sale-report';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Api } from '../server/api';

/** Separate from the other reports, so that the first page needn't load their code. */
@Injectable({ providedIn: 'root' })
export class HomeReport {
  private readonly api = inject(Api);

  /** The company's figures of this month and this year; undefined if the server sends none. */
  async get(): Promise<HomeSaleReport | undefined> {
    const { data } = await this.api.post<object>(ApiEndpoints.Office.Report.Home.SaleReport);
    return data
      ? Object.fromEntries(Object.entries(data).map(([name, value]) => [name, toNumber(value)]))
      : undefined;
  }
}
