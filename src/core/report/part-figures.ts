/*
 * Fetches the rows of whichever part report it is given, since the report itself names its
 * endpoint and its columns.
 */
import { inject, Injectable } from '@angular/core';
import type { PartReport, PartReportRow } from '@app/domain/report/part-reports';
import { readRows } from '@app/domain/server/records';
import type { ListPage } from '../lists/list-page';
import { Api } from '../server/api';

/** The turnover of the workshop and the parts store. */
@Injectable({ providedIn: 'root' })
export class PartFigures {
  private readonly api = inject(Api);

  async rows(
    { endpoint, columns }: PartReport,
    query: Record<string, string>,
  ): Promise<ListPage<PartReportRow>> {
    // Only columns that are summed up are read as numbers; the others, such as texts, aren't
    // listed for it.
    const numbers = columns.filter(({ needSummary }) => needSummary).map(({ key }) => key);
    return { rows: readRows<PartReportRow>((await this.api.get(endpoint, query)).data, numbers) };
  }
}
