import { inject, Injectable } from '@angular/core';
import type { ContractFormValues } from '@app/domain/contract/contract-by-group';
import { Drafts } from '../session/drafts';

/**
 * "kept" is a draft that the user has saved. "new" and "open" are the new and the stored contract that he was editing when
 * the phone put the application away.
 */
const places = { kept: 'contractData', new: 'contractData:new', open: 'contractData:open' } as const;
export type DraftPlace = keyof typeof places;

export interface ContractDraft {
  values: ContractFormValues;
  /** The stored contract that the user has changed; empty for a new one. */
  before: ContractFormValues;
  /** The contract as an unanswered save has sent it. The server may have stored it. */
  unanswered?: ContractFormValues;
}

interface KeptDraft extends ContractDraft {
  /** The customer and his lead, or the quotation, that a new contract was begun for, if any. */
  origin: string;
}

/** Keeps an unfinished contract on the phone. The draft of a stored contract comes back only to that contract. */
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
   * What was being edited comes back only to a contract with the same `origin`, a "kept" draft only to a contract without
   * an origin. If `isDone` finds out that the server has stored a draft after all, it doesn't come back.
   */
  async take(
    contractNo: unknown,
    origin: string,
    isDone: (draft: ContractDraft) => Promise<boolean>,
  ): Promise<ContractDraft | undefined> {
    const isSame = ({ values }: KeptDraft) => values.contractInfo.contract_no === contractNo;
    const isBegunHere = (draft: KeptDraft) => isSame(draft) && draft.origin === origin;
    // A new contract that turns out to be stored keeps its place.
    const open =
      (await this.drafts.take(places.new, isBegunHere, isDone)) ??
      (await this.drafts.take(places.open, isBegunHere, isDone));
    return open || origin ? open : this.drafts.take(places.kept, isSame, isDone);
  }

  owner(): string {
    return this.drafts.owner();
  }
}
