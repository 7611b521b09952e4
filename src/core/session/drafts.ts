import { inject, Injectable } from '@angular/core';
import { userNumberOf } from '@app/domain/account/login-user';
import { SecureStorage } from '@app/phone/secure-storage';
import { Session } from './session';

/** The forms that are kept by themselves when the phone puts the application away. */
const inHand = ['contractData:new', 'contractData:open', 'followUp:open'] as const;
/** 'contractData' is the draft of a contract that the user has saved himself, to go on with it later. */
export type DraftPlace = 'contractData' | (typeof inHand)[number];

interface Kept {
  keptAt: number;
  owner: string;
}

/** In milliseconds. Nobody goes on with an older draft, and its customer data shouldn't stay on the phone. */
const longest = 7 * 86_400_000;

/**
 * Unfinished forms, one in each place. A draft only comes back to the user who wrote it. It may hold a customer's
 * certificate number, so it is kept where passwords are.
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

  /** Called at a logout. The draft that the user has saved himself stays. */
  async forgetInHand(): Promise<void> {
    await Promise.all(inHand.map((place) => this.forget(place)));
  }

  /**
   * Gives the draft and deletes it, if `fits` gives true. Otherwise it stays for its own form. If `isDone` finds out that
   * the server has stored it after all, it is only deleted.
   */
  async take<Draft extends object>(
    place: DraftPlace,
    fits: (draft: Draft) => boolean,
    isDone: (draft: Draft) => Promise<boolean>,
  ): Promise<Draft | undefined> {
    const text = await this.secrets.get(place).catch(() => null);
    if (!text) return undefined;
    try {
      const draft = JSON.parse(text) as Draft & Kept;
      const isOutdated = Date.now() - draft.keptAt > longest;
      const isMeant = draft.owner === this.owner() && fits(draft);
      const isWanted = isMeant && !isOutdated && !(await isDone(draft).catch(() => false));
      if (isOutdated || isMeant) await this.forget(place);
      return isWanted ? draft : undefined;
    } catch {
      // Nobody can read it any more.
      await this.forget(place);
      return undefined;
    }
  }

  /** Names the company and the user. Unlike the session's `owner`, this stays the same after a restart. */
  owner(): string {
    const user = this.session.user();
    return `${String(this.session.companyServer()?.companyNo)} ${user ? userNumberOf(user) : ''}`;
  }
}
