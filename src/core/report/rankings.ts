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

/** Who and what sells how much, and how that went. */
@Injectable({ providedIn: 'root' })
export class Rankings {
  private readonly api = inject(Api);

  /** Shares stay texts: one that is no number reads otherwise than none. */
  async rows({ endpoint, figures }: Ranking, question: RankingQuestion): Promise<ListPage<RankRow>> {
    const counts = figures.filter(({ isPercent }) => !isPercent).map(({ value }) => value);
    return readPage(await this.api.get(endpoint, rankingQuery(question)), counts);
  }

  /** The months of five years. */
  async trend(filter: TrendFilter): Promise<TrendRow[]> {
    const { data } = await this.api.get(ApiEndpoints.Office.Report.Sales.SalesTrend, {
      ...filter,
      lastMonths: 60,
    });
    return readRows(data, ['sales_volume_month']);
  }
}
