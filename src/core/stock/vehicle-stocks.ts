import { inject, Injectable } from '@angular/core';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows } from '@app/domain/server/records';
import {
  vehicleParameters,
  type RecentVehicleEntry,
  type VehicleConversionItem,
  type VehicleQuestion,
  type VehicleStockCondition,
  type VehicleStockRow,
  type VehicleStockSummary,
} from '@app/domain/stock/vehicle-stock';
import { readPage, type ListPage } from '../lists/list-page';
import { RecentlyViewed } from '../lists/recently-viewed';
import { Api } from '../server/api';

const endpoints = ApiEndpoints.StockBrowse.Vehicle;

/** The company's vehicles: in stock, on their way and ordered. */
@Injectable({ providedIn: 'root' })
export class VehicleStocks {
  private readonly api = inject(Api);

  /** The vehicles that the user has looked at recently; of each model, only the first. */
  readonly viewed = new RecentlyViewed<RecentVehicleEntry>(({ vehicle }) => vehicle.vno_id);

  async list(
    question: VehicleQuestion,
    condition: VehicleStockCondition,
    pageNo: number,
  ): Promise<ListPage<VehicleStockRow>> {
    const path = question.type === 'stock' ? endpoints.Query : endpoints.QueryOnWay;
    const reply = await this.api.post(path, { ...vehicleParameters(question, condition), pageNo });
    return readPage(reply, ['vehicle_cost', 'vehicle_sale_price_reference', 'vehicle_price', 'modified_fee']);
  }

  async totals(question: VehicleQuestion, condition: VehicleStockCondition): Promise<VehicleStockSummary> {
    const path = question.type === 'stock' ? endpoints.Summary : endpoints.SummaryOnWay;
    const { data } = await this.api.post<VehicleStockSummary>(path, vehicleParameters(question, condition));
    return data ?? {};
  }

  async conversionsOf(vehicleId: string): Promise<VehicleConversionItem[]> {
    return readRows((await this.api.get(endpoints.ConversionDetail, { vehicleId })).data, [
      'itemCost',
      'itemCostOri',
    ]);
  }
}
