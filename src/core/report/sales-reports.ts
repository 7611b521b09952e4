import { inject, Injectable } from '@angular/core';
import { monthFigures, type SellReportRow } from '@app/domain/report/month-report';
import {
  trendFigures,
  type RealTimeQuestion,
  type RealTimeReport,
  type RealTimeTrendRow,
} from '@app/domain/report/real-time-report';
import { listFigures, type SellDetailRow } from '@app/domain/report/sales-list';
import type { SalesConditions, SalesQuestion } from '@app/domain/report/sales-question';
import { yearFigures, type SaleYearRow } from '@app/domain/report/year-report';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { withoutEmpty } from '@app/domain/server/conditions';
import { readRows } from '@app/domain/server/records';
import { generalFailure } from '@app/domain/server/wire';
import type { ListPage } from '../lists/list-page';
import { readPage } from '../lists/list-page';
import { Api } from '../server/api';
import { TransportFailure } from '../server/transport';

/** A station that the sales reports can be narrowed down to. */
export interface ReportStation {
  station_id: string;
  station_name?: string;
}

/** Whose records a list holds, and of which kind. */
export interface SalesListQuestion {
  /** "2026-12" for a month, "2026" for a year. */
  period: string;
  /** One month of that year. Without it, the list holds the whole year. */
  month?: number;
  kind: number;
  conditions: SalesConditions;
}

const { Report } = ApiEndpoints.Office;

@Injectable({ providedIn: 'root' })
export class SalesReports {
  private readonly api = inject(Api);

  async stations(): Promise<ReportStation[]> {
    const { data } = await this.api.post<{ stations?: unknown }>(Report.InitData.SaleReportInitData, {
      jsonData: '{}',
    });
    return readRows(data?.stations);
  }

  /** A row for each seller. */
  async month({ period, ...conditions }: SalesQuestion): Promise<ListPage<SellReportRow>> {
    const parameters = { jsonData: toJson(conditions), yearMonth: period.replace('-', '') };
    return readFigures(await this.api.post(Report.Sell.SellReport, parameters), monthFigures);
  }

  /** A row for each kind of figure. */
  async year({ period, ...conditions }: SalesQuestion): Promise<ListPage<SaleYearRow>> {
    const parameters = { jsonData: toJson(conditions), year: period };
    return readFigures(await this.api.post(Report.SaleYear.SellReport, parameters), yearFigures);
  }

  /** The records behind a figure of a month or a year. */
  async list({ period, month, kind, conditions }: SalesListQuestion): Promise<ListPage<SellDetailRow>> {
    const [jsonData, saleReportType] = [toJson(conditions), String(kind)];
    const reply = period.includes('-')
      ? this.api.post(Report.Sell.SellReportDetail, {
          jsonData,
          yearMonth: period.replace('-', ''),
          saleReportType,
        })
      : this.api.post(Report.SaleYear.SellReportDetail, {
          jsonData,
          year: period,
          month: String(month ?? ''),
          saleReportType,
        });
    return readFigures(await reply, listFigures);
  }

  /** Undefined if the server sends no figures, since zeros would look like real ones. */
  async realTime(question: RealTimeQuestion): Promise<RealTimeReport | undefined> {
    const parameters = { jsonData: JSON.stringify(question) };
    return (await this.api.post<RealTimeReport>(Report.RealTime.Report, parameters)).data ?? undefined;
  }

  /** The figures of days, weeks and months, oldest first. Undefined if the server sends none. */
  async trend(question: RealTimeQuestion): Promise<RealTimeTrendRow[] | undefined> {
    const parameters = { jsonData: JSON.stringify(question) };
    const { data } = await this.api.post(Report.RealTime.Trend, parameters);
    return data ? readRows(data, trendFigures) : undefined;
  }
}

/** Fails for a reply without data, which doesn't mean that all figures are 0. The figures on the screen then stay. */
const readFigures: typeof readPage = (reply, numbers) => {
  if (!reply?.data) throw new TransportFailure(generalFailure);
  return readPage(reply, numbers);
};

function toJson(conditions: SalesConditions): string {
  return JSON.stringify(withoutEmpty({ ...conditions }));
}
