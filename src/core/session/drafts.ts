import { inject, Injectable } from '@angular/core';
import { userNumberOf } from '@app/domain/account/login-user';
import { SecureStorage } from '@app/phone/secure-storage';
import { Session } from './session';

/** What was in hand when the phone put the application away, by its form. */
const inHand = ['contractData:open', 'followUp:open'] as const;
/** The first one is the contract that the user has kept to go on with later. */
export type DraftPlace = 'contractData' | (typeof inHand)[number];

interface Kept {
  keptAt: number;
  owner: string;
}

/** After that nobody goes on with it, and what it tells of the customer has no business on the phone. */
const longest = 7 * 86_400_000;

/**
 * What was left unfinished, one draft in each place. It comes back to its user only. It may hold a customer's certificate
 * number, so it is kept where passwords are.
 */
@Injectable({ providedIn: 'root' })
export class Drafts {
  private readonly session = inject(Session);
  private readonly secrets = inject(SecureStorage);

  async keep(place: DraftPlace, draft: object, owner = this.owner()): Promise<void> {
    const kept: Kept = { ...draft, keptAt: Date.now(), owner };
    await this.secrets
      .set(place, JSON.stringify(kept))
      .catch(() => Promise.reject('手机存储空间不足，未能保存'));
  }

  async forget(place: DraftPlace): Promise<void> {
    await this.secrets.remove(place);
  }

  /** For a logout. What the user has kept on purpose waits for him. */
  async forgetInHand(): Promise<void> {
    await Promise.all(inHand.map((place) => this.forget(place)));
  }

  /** Only what fits is taken: another draft waits for its own form. */
  async take<Draft extends object>(
    place: DraftPlace,
    fits: (draft: Draft) => boolean,
  ): Promise<Draft | undefined> {
    const text = await this.secrets.get(place).catch(() => null);
    const draft = text ? (JSON.parse(text) as Draft & Kept) : undefined;
    const isOutdated = !!draft && Date.now() - draft.keptAt > longest;
    const isTaken = draft?.owner === this.owner() && fits(draft);
    if (isOutdated || isTaken) await this.forget(place);
    return isTaken && !isOutdated ? draft : undefined;
  }

  /** Whose it is, also after the application has been started anew. */
  owner(): string {
    const user = this.session.user();
    return `${String(this.session.companyServer()?.companyNo)} ${user ? userNumberOf(user) : ''}`;
  }
}
