/*
 * Asks the server for the warehouses, the stock of parts page by page, its totals and the
 * movements of one stock record. `list` and `totals` build their criteria from a question in the
 * same way, so the same question gives rows and sums for the same selection.
 */
import { inject, Injectable } from '@angular/core';
import type { WarehouseRecord } from '@app/domain/company/organisation';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows } from '@app/domain/server/records';
import {
  partCriteria,
  type PartStockMovement,
  type PartStockQuestion,
  type PartStockRow,
  type PartStockSummary,
} from '@app/domain/stock/part-stock';
import { readPage, type ListPage } from '../lists/list-page';
import { RecentlyViewed } from '../lists/recently-viewed';
import { Api } from '../server/api';

const endpoints = ApiEndpoints.StockBrowse.Part;

/** The parts that lie in the company's warehouses, and what came in and went out. */
@Injectable({ providedIn: 'root' })
export class PartStocks {
  private readonly api = inject(Api);

  /**
   * Nothing in this class adds to it; that is left to whoever shows a part.
   */
  readonly viewed = new RecentlyViewed<PartStockRow>(({ part_no }) => part_no);

  async warehouses(): Promise<WarehouseRecord[]> {
    const { data } = await this.api.get<{ partWarehouse?: unknown }>(endpoints.WareHouse);
    return readRows(data?.partWarehouse);
  }

  async list(question: PartStockQuestion, pageNo: number): Promise<ListPage<PartStockRow>> {
    const searchCriteria = partCriteria(question);
    const orderBy = `${question.by} ${question.order}`;
    const reply = await this.api.get(endpoints.Query, { searchCriteria, pageNo, pageSize: 100, orderBy });
    return readPage(reply, ['cost', 'price_retail_use']);
  }

  async totals(question: PartStockQuestion): Promise<PartStockSummary> {
    const { data } = await this.api.get<object>(endpoints.Summary, {
      searchCriteria: partCriteria(question),
    });
    // An answer without data is read as an empty record, not passed on as null.
    return readRecord<PartStockSummary>(data ?? {}, ['totalCost', 'totalCount']);
  }

  /** With an empty `type`, everything that came in or went out. */
  async movements(stockId: string, type: string, pageNo: number): Promise<ListPage<PartStockMovement>> {
    // `JSON.stringify` drops undefined fields, so an empty `type` sends only the `stockId`. '2' is
    // sent as the number 2, and '0' isn't empty, so it is sent as 0.
    const historySearchCriteria = JSON.stringify({ stockId, outType: type ? Number(type) : undefined });
    return readPage(await this.api.get(endpoints.History, { historySearchCriteria, pageNo }), ['price']);
  }
}
