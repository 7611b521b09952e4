import { inject, Injectable } from '@angular/core';
import { userNumberOf } from '@app/domain/account/login-user';
import type { ContractFormValues } from '@app/domain/contract/contract-by-group';
import { SecureStorage } from '@app/phone/secure-storage';
import { Session } from '../session/session';

/** What the user has kept to go on with later; and what was in hand when the phone put the application away. */
const places = { kept: 'contractData', open: 'contractData:open' };
export type DraftPlace = keyof typeof places;

export interface ContractDraft {
  values: ContractFormValues;
  /** The contract as it was stored when it was typed into. Earlier versions didn't keep it. */
  before?: ContractFormValues;
}

interface KeptDraft extends ContractDraft {
  keptAt: number;
  owner: string;
  /** For whom a new contract was begun, where that was known. */
  origin: string;
}

/** After that nobody goes on with it, and what it tells of the customer has no business on the phone. */
const longest = 7 * 86_400_000;

/**
 * The one contract that was left unfinished. It comes back to its user only, and to no other contract. It holds a
 * customer's certificate number, so it is kept where passwords are.
 */
@Injectable({ providedIn: 'root' })
export class ContractDrafts {
  private readonly session = inject(Session);
  private readonly secrets = inject(SecureStorage);

  async keep(draft: ContractDraft, place: DraftPlace, origin: string, owner = this.owner()): Promise<void> {
    const kept: KeptDraft = { ...draft, keptAt: Date.now(), owner, origin };
    await this.secrets
      .set(places[place], JSON.stringify(kept))
      .catch(() => Promise.reject('手机存储空间不足，未能保存'));
  }

  async forget(place: DraftPlace): Promise<void> {
    await this.secrets.remove(places[place]);
  }

  /** What was in hand comes back to where it was begun, what was kept to a contract for anybody. */
  async take(contractNo: unknown, origin: string): Promise<ContractDraft | undefined> {
    const open = await this.takeFrom('open', contractNo, origin);
    return open || origin ? open : this.takeFrom('kept', contractNo);
  }

  private async takeFrom(
    place: DraftPlace,
    contractNo: unknown,
    origin?: string,
  ): Promise<ContractDraft | undefined> {
    const text = await this.secrets.get(places[place]).catch(() => null);
    const draft = text ? (JSON.parse(text) as KeptDraft) : undefined;
    if (draft && Date.now() - draft.keptAt > longest) {
      await this.forget(place);
      return undefined;
    }
    if (draft?.owner !== this.owner() || draft.values.contractInfo['contract_no'] !== contractNo)
      return undefined;
    if (origin !== undefined && origin !== draft.origin) return undefined;
    await this.forget(place);
    return draft;
  }

  /** Whose it is, also after the application has been started anew. */
  owner(): string {
    const user = this.session.user();
    return `${String(this.session.companyServer()?.companyNo)} ${user ? userNumberOf(user) : ''}`;
  }
}
