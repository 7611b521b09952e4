/*
 * Reads vehicle models, stock vehicles and their prices or conversions through `Api`, and turns
 * the replies into records, lists or pages. The methods keep no state between calls and can be
 * called in any order. Search conditions travel as JSON text inside the parameters, while keyword
 * and paging stand beside them. Nothing is caught here, so a failed request reaches the caller.
 */
import { inject, Injectable } from '@angular/core';
import type { ContractInfo } from '@app/domain/contract/contract-row';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { listText, withoutEmpty } from '@app/domain/server/conditions';
import { readRows, withoutNullRows } from '@app/domain/server/records';
import type { VehicleStockCondition } from '@app/domain/stock/vehicle-stock';
import type {
  OptionalVehicleFilter,
  StockVehicle,
  VehicleModelRow,
} from '@app/domain/vehicle/vehicle-choices';
import dayjs from 'dayjs/esm';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';

/**
 * Shared by `models` and `inStock`; the request for leads sends it as `perPage`.
 */
const pageSize = 20;

export interface ModelQuery {
  pageNo: number;
  keyword: string;
  vehicleStrain?: string;
  shortName?: string;
  vehicleVno?: string;
  /** Set for the first request of a picker, which has to be a POST for leads. */
  isFirst?: boolean;
}

/** The models that can be sold, and the vehicles in stock that can be promised to somebody. */
@Injectable({ providedIn: 'root' })
export class VehicleCatalogue {
  private readonly api = inject(Api);

  async condition(): Promise<VehicleStockCondition> {
    const { data } = await this.api.get<VehicleStockCondition>(ApiEndpoints.StockBrowse.Vehicle.Condition);
    // The order matters: `vehicleWarehouse` stands after the spread, so the list from `readRows`
    // replaces the one inside it.
    return { ...withoutNullRows(data), vehicleWarehouse: readRows(data?.vehicleWarehouse) };
  }

  /** The short name and the line of each model on sale. */
  async shortNames(): Promise<{ vehicleStrain?: string; short_name?: string }[]> {
    return readRows((await this.api.get(ApiEndpoints.StockBrowse.Vehicle.GetVehicleShortName)).data);
  }

  /** Contracts and leads read the same models from different addresses. */
  async models(
    { pageNo, keyword, isFirst, ...narrowing }: ModelQuery,
    isContract: boolean,
  ): Promise<ListPage<VehicleModelRow>> {
    // Renames what is left of the query to the server's conditions: a `shortName` goes out as
    // `short_name__like`.
    const filter = JSON.stringify(
      withoutEmpty({
        vehicleStrain__like: narrowing.vehicleStrain,
        short_name__like: narrowing.shortName,
        vehicle_vno__like: narrowing.vehicleVno,
      }),
    );
    // Both branches send the same filter, but page and size are called `pageNo` and `pageSize`
    // here, `page` and `perPage` for leads. `isFirst` has no effect on contracts.
    if (isContract) {
      return readPage(
        await this.api.post(ApiEndpoints.Contract.VehicleModel, { keyword, filter, pageSize, pageNo }),
        ['price_sale'],
      );
    }
    const parameters = { keyword, filter, perPage: pageSize, page: pageNo };
    const { VehicleStore } = ApiEndpoints.Crm;
    return readPage(
      await (isFirst ? this.api.post(VehicleStore, parameters) : this.api.get(VehicleStore, parameters)),
      ['price_sale'],
    );
  }

  /** Whether the company has set a lowest price for the model. This reply is the bare list. */
  async hasLowestPrice({ self_id }: VehicleModelRow, contract: ContractInfo): Promise<boolean> {
    // A missing station is sent as null, because `JSON.stringify` would drop an undefined key.
    // With `||`, an empty sign time also falls back to the present moment.
    const jsonData = JSON.stringify({
      vnoId: self_id,
      stationId: contract.station_id ?? null,
      signTime: contract.sign_time || dayjs().format('YYYY-MM-DD HH:mm:ss.000'),
    });
    const reply = await this.api.post(ApiEndpoints.Contract.GetVehicleMinPrice, { jsonData });
    // Only the first row counts. An empty list leaves `price` undefined and gives false, as does a
    // row without `vno_id`.
    const [price] = readRows<{ vno_id?: string }>(reply.content());
    return !!price?.vno_id;
  }

  async inStock(
    { vehicleVno, entityStatus = [], vehicleStatus = [], stationIds, wareHouseId }: OptionalVehicleFilter,
    keyword: string,
    pageNo: number,
  ): Promise<ListPage<StockVehicle>> {
    // Spreading an empty text, 0 or undefined adds no key, so unset conditions are left out: a
    // filter with just `vehicleVno: 'A1'` gives {"vehicle_vno":"A1"}.
    const jsonData = JSON.stringify({
      ...(vehicleVno && { vehicle_vno: vehicleVno }),
      ...(vehicleStatus.length && { sale_status__in: listText(vehicleStatus) }),
      ...(entityStatus.length && { entity_status__in: listText(entityStatus) }),
    });
    // Stations and warehouse are parameters of their own, outside `jsonData`.
    const place = withoutEmpty({ stationIds, wareHouseId }) as { stationIds?: string; wareHouseId?: string };
    const parameters = { ...place, keyword, pageSize, jsonData, pageNo };
    return readPage(await this.api.post(ApiEndpoints.Contract.GetOptionalVehicles, parameters));
  }

  /**
   * The ids go out unchanged as one text. The rows lie under `data` here, unlike the bare list
   * that `hasLowestPrice` reads.
   */
  async conversionsOf(vehicleIds: string): Promise<Record<string, unknown>[]> {
    return readRows(
      (await this.api.post(ApiEndpoints.Contract.OptionalVehiclesConversion, { vehicleIds })).data,
    );
  }
}
