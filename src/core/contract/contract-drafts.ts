import { inject, Injectable } from '@angular/core';
import type { ContractFormValues } from '@app/domain/contract/contract-by-group';
import { Drafts } from '../session/drafts';

/**
 * "kept" is a draft that the user has saved, "open" the contract he was editing when the phone put the application
 * away.
 */
const places = { kept: 'contractData', open: 'contractData:open' } as const;
export type DraftPlace = keyof typeof places;

export interface ContractDraft {
  values: ContractFormValues;
  /** The stored contract that the user has changed. Drafts of earlier versions lack it. */
  before?: ContractFormValues;
  /** What a save has sent that got no answer: the server may have stored it. */
  unanswered?: ContractFormValues;
}

interface KeptDraft extends ContractDraft {
  /** The customer or the quotation that a new contract was begun for, if any. */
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

  /**
   * An "open" draft comes back only where it was begun, a "kept" one only to a contract that is begun for nobody in
   * particular.
   */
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
