import { inject, Injectable, signal } from '@angular/core';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows } from '@app/domain/server/records';
import type { StaffContact } from '@app/domain/staff/staff-contact';
import { readPage } from '../lists/list-page';
import { Api } from '../server/api';
import { Session } from '../session/session';
import { contactsCacheKey } from '../session/auth';
import { KeyValueStorage } from '../storage/key-value-storage';

interface StoredDirectory {
  companyNo: string;
  list: StaffContact[];
}

const pageSize = 100;

/** All colleagues of the company. They are fetched once and kept on the phone until the logout. */
@Injectable({ providedIn: 'root' })
export class StaffDirectory {
  private readonly api = inject(Api);
  private readonly session = inject(Session);
  private readonly storage = inject(KeyValueStorage);

  private readonly progressText = signal('');
  /** The progress while all colleagues are being loaded. */
  readonly progress = this.progressText.asReadonly();
  private fetching?: { owner: unknown; people: Promise<StaffContact[]> };

  /** All colleagues, as they are kept on the phone, or with `isNew` as the server knows them now. */
  async find({ isNew = false } = {}): Promise<StaffContact[]> {
    const kept = isNew ? [] : await this.read();
    return kept.length ? kept : this.fetch();
  }

  /** Whoever asks meanwhile, such as a picker, waits for the same answer. */
  private fetch(): Promise<StaffContact[]> {
    const owner = this.session.owner();
    if (this.fetching?.owner === owner) return this.fetching.people;
    const fetching = { owner, people: this.load() };
    this.fetching = fetching;
    const end = () => {
      if (this.fetching !== fetching) return;
      this.fetching = undefined;
      this.progressText.set('');
    };
    fetching.people.then(end, end);
    return fetching.people;
  }

  /** What the server knows about a colleague now. */
  async get(userId: string): Promise<StaffContact | undefined> {
    const { data } = await this.api.get<StaffContact>(ApiEndpoints.Contact.Get, { userId });
    return data && readRecord(data);
  }

  /** The kept list of this company; empty when there is none. */
  private async read(): Promise<StaffContact[]> {
    const stored = await this.storage.getRecord<StoredDirectory>(contactsCacheKey);
    const isOwn = !!stored && stored.companyNo === this.session.companyServer()?.companyNo;
    return isOwn ? readRows(stored.list) : [];
  }

  /** Loads all colleagues page by page, until a page comes without rows. */
  private async load(): Promise<StaffContact[]> {
    const { companyNo } = (await this.session.init()).companyServer;
    const server = this.api.forThisLogin();
    const list: StaffContact[] = [];
    this.progressText.set('正在载入联系人...');
    for (let pageNo = 1; ; pageNo++) {
      const reply = await server.get(ApiEndpoints.Contact.Query, { pageNo, pageSize });
      const { rows, total = 0 } = readPage<StaffContact>(reply);
      this.progressText.set(`加载联系人\n${list.length}/${total}`);
      if (!rows.length) break;
      list.push(...rows);
    }
    const directory: StoredDirectory = { companyNo, list };
    this.storage.setItem(contactsCacheKey, directory).catch(() => undefined);
    return list;
  }
}
