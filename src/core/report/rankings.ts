import { inject, Injectable } from '@angular/core';
import {
  rankingQuery,
  type Ranking,
  type RankingQuestion,
  type TrendFilter,
} from '@app/domain/report/rankings';
import type { RankRow, TrendRow } from '@app/domain/report/ranks';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows } from '@app/domain/server/records';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';

/** Rankings by sales, and how sales have developed. */
@Injectable({ providedIn: 'root' })
export class Rankings {
  private readonly api = inject(Api);

  /** Percentages stay texts, since one that isn't a number is shown differently from a missing one. */
  async rows({ endpoint, figures }: Ranking, question: RankingQuestion): Promise<ListPage<RankRow>> {
    const counts = figures.filter(({ isPercent }) => !isPercent).map(({ value }) => value);
    return readPage(await this.api.get(endpoint, rankingQuery(question)), counts);
  }

  /** The sales of each of the last 60 months. */
  async trend(filter: TrendFilter): Promise<TrendRow[]> {
    const { data } = await this.api.get(ApiEndpoints.Office.Report.Sales.SalesTrend, {
      ...filter,
      lastMonths: 60,
    });
    return readRows(data, ['sales_volume_month']);
  }
}
