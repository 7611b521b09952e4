import { inject, Injectable } from '@angular/core';
import type { ContractFormValues } from '@app/domain/contract/contract-by-group';
import { Drafts } from '../session/drafts';

/** What the user has kept to go on with later; and what was in hand when the phone put the application away. */
const places = { kept: 'contractData', open: 'contractData:open' } as const;
export type DraftPlace = keyof typeof places;

export interface ContractDraft {
  values: ContractFormValues;
  /** The contract as it was stored when it was typed into. Earlier versions didn't keep it. */
  before?: ContractFormValues;
  /** As a save has sent it that got no answer. */
  unanswered?: ContractFormValues;
}

interface KeptDraft extends ContractDraft {
  /** For whom a new contract was begun, where that was known. */
  origin: string;
}

/** The one contract that was left unfinished. It comes back to no other contract. */
@Injectable({ providedIn: 'root' })
export class ContractDrafts {
  private readonly drafts = inject(Drafts);

  keep(draft: ContractDraft, place: DraftPlace, origin: string, owner = this.owner()): Promise<void> {
    return this.drafts.keep(places[place], { ...draft, origin }, owner);
  }

  forget(place: DraftPlace): Promise<void> {
    return this.drafts.forget(places[place]);
  }

  /** What was in hand comes back to where it was begun, what was kept to a contract for anybody. */
  async take(contractNo: unknown, origin: string): Promise<ContractDraft | undefined> {
    const isSame = ({ values }: KeptDraft) => values.contractInfo['contract_no'] === contractNo;
    const isBegunHere = (draft: KeptDraft) => isSame(draft) && draft.origin === origin;
    const open = await this.drafts.take(places.open, isBegunHere);
    return open || origin ? open : this.drafts.take(places.kept, isSame);
  }

  owner(): string {
    return this.drafts.owner();
  }
}
