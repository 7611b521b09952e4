import type { VehicleModelRecord } from '@app/domain/contract/contract-by-group';
import type { VehicleGroup } from '@app/domain/contract/contract-row';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { listText, type Condition } from '@app/domain/server/conditions';
import { readRecord, readRows } from '@app/domain/server/records';
import type { Api } from '../server/api';

type Operation = 'list' | 'create' | 'update' | 'remove';

const endpoints: Partial<Record<string, string>> = ApiEndpoints.Contract;

/**
 * Reads and writes one class of records that belong to contracts. The names of its endpoints contain the name of the
 * class.
 */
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

  /** Completes a row that was read. */
  protected format(row: Row): Row {
    return row;
  }

  async list(filter: Condition = {}, pageNo = 1, pageSize = 20): Promise<Row[]> {
    const jsonData = JSON.stringify(removeNull(filter));
    const { data } = await this.api.post(this.getUrl('list'), { jsonData, pageNo, pageSize });
    return readRows<Row>(data).map((row) => this.format(row));
  }

  async create(record: Row): Promise<Row> {
    return this.send('create', await this.onCreate(record));
  }

  async update(objId: string, record: Row): Promise<Row> {
    return this.send('update', await this.onUpdate(record), { objId });
  }

  private async send(operation: Operation, record: Row, id = {}): Promise<Row> {
    const jsonData = JSON.stringify(removeNull(record));
    const { data } = await this.api.post<object>(this.getUrl(operation), { ...id, jsonData });
    return this.format(readRecord<Row>(data ?? {}));
  }

  async remove(objId: string): Promise<void> {
    await this.api.post(this.getUrl('remove'), { objId });
  }
}

/** Empty values aren't sent, but 0 and false are. */
function removeNull(record: object): object {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => (value ?? '') !== ''));
}

export class VehicleModelCtrl extends ContractResourceCtrl<VehicleModelRecord> {
  protected getClassName(): string {
    return 'Vehicle';
  }

  /** One record for each vehicle group, in their order; an empty one where the server has none. */
  async listFor(groups: readonly VehicleGroup[]): Promise<VehicleModelRecord[]> {
    const idOf = (group: VehicleGroup) => String(group.vno_id ?? '');
    const ids = groups.map(idOf).filter(Boolean);
    const models = ids.length ? await this.list({ selfId__in: listText(ids) }, 1, 999) : [];
    return groups.map((group) => models.find(({ selfId }) => selfId === idOf(group)) ?? {});
  }
}
