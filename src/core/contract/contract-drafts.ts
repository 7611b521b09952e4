import { inject, Injectable } from '@angular/core';
import type { ContractFormValues } from '@app/domain/contract/contract-form-values';
import { Session } from '../session/session';
import { KeyValueStorage } from '../storage/key-value-storage';

const key = 'contractData';

interface Draft {
  owner: string;
  contractNo: unknown;
  modifyTime: unknown;
  values: ContractFormValues;
}

/** The one contract that was left unfinished. It comes back to its user only, and to no other contract. */
@Injectable({ providedIn: 'root' })
export class ContractDrafts {
  private readonly session = inject(Session);
  private readonly storage = inject(KeyValueStorage);

  async keep(values: ContractFormValues): Promise<void> {
    const { contract_no: contractNo, modify_time: modifyTime } = values.contractInfo;
    const draft: Draft = { owner: this.session.owner(), contractNo, modifyTime, values };
    await this.storage.setItem(key, draft);
  }

  /** "outdated": somebody has changed the contract since; the draft is gone. */
  async take({ contract_no, modify_time }: ContractFormValues['contractInfo']) {
    const draft = await this.storage.getItem<Draft>(key).catch(() => undefined);
    if (draft?.owner !== this.session.owner() || draft.contractNo !== contract_no) return undefined;
    await this.storage.remove(key);
    return draft.modifyTime === modify_time ? draft.values : ('outdated' as const);
  }
}
