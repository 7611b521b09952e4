import type { VehicleModelRecord } from '@app/domain/contract/contract-form-values';
import type { ContractRow } from '@app/domain/contract/contract-records';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { listText, type Condition } from '@app/domain/server/conditions';
import { readRecord, readRows } from '@app/domain/server/records';
import type { Api } from '../server/api';

type Operation = 'list' | 'create' | 'update' | 'remove';

const endpoints: Partial<Record<string, string>> = ApiEndpoints.Contract;

/** The records of one class that the server keeps for contracts; its endpoints bear the name of the class. */
export abstract class ContractResourceCtrl<Row extends object> {
  constructor(private readonly api: Api) {}

  protected abstract getClassName(): string;

  getUrl(operation: Operation): string {
    const name = this.getClassName();
    const key = operation === 'list' ? `${name}List` : operation[0].toUpperCase() + operation.slice(1) + name;
    const url = endpoints[key];
    if (!url) throw new Error(`Unknown url with Class '${name}' ${operation} method`);
    return url;
  }

  /** Checks or completes a record before it is sent. */
  protected onCreate(record: Row): Promise<Row> {
    return Promise.resolve(record);
  }

  protected onUpdate(record: Row): Promise<Row> {
    return Promise.resolve(record);
  }

  /** What the class makes of a row. */
  protected format(row: Row): Row {
    return row;
  }

  /** Nothing after a failure, which the user has been told. */
  async list(filter: Condition = {}, pageNo = 1, pageSize = 20): Promise<Row[] | undefined> {
    try {
      const jsonData = JSON.stringify(removeNull(filter));
      const { data } = await this.api.post(this.getUrl('list'), { jsonData, pageNo, pageSize });
      return readRows<Row>(data).map((row) => this.format(row));
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
      return undefined;
    }
  }

  /** Fails after the user has been told, so that the caller stops. */
  create(record: Row): Promise<Row> {
    return this.send('create', this.onCreate(record));
  }

  update(objId: string, record: Row): Promise<Row> {
    return this.send('update', this.onUpdate(record), { objId });
  }

  private async send(operation: Operation, record: Promise<Row>, id = {}): Promise<Row> {
    try {
      const jsonData = JSON.stringify(removeNull(await record));
      const { data } = await this.api.post<object>(this.getUrl(operation), { ...id, jsonData });
      return this.format(readRecord<Row>(data ?? {}));
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
      throw failure;
    }
  }

  async remove(objId: string): Promise<unknown> {
    try {
      return await this.api.post(this.getUrl('remove'), { objId });
    } catch (failure) {
      return this.api.defaultCatchHandler(failure);
    }
  }
}

/** Nothing is not sent; zero and false are something. */
function removeNull(record: object): object {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => (value ?? '') !== ''));
}

export class VehicleModelCtrl extends ContractResourceCtrl<VehicleModelRecord> {
  protected getClassName(): string {
    return 'Vehicle';
  }

  /** One record for each vehicle group, in their order; an empty one where the server has none. */
  async listFor(groups: readonly ContractRow[]): Promise<VehicleModelRecord[] | undefined> {
    const idOf = (group: ContractRow) => String(group['vno_id'] ?? '');
    const ids = groups.map(idOf).filter(Boolean);
    const models = ids.length ? await this.list({ selfId__in: listText(ids) }, 1, 999) : [];
    return models && groups.map((group) => models.find(({ selfId }) => selfId === idOf(group)) ?? {});
  }
}
