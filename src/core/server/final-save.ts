import { typedText } from '@app/domain/form/changes';
import { notSent } from '../ui/work';
import { concernsLogin } from './api';
import { mayBeStored, unlessRefused } from './last-save';
import { isUnreached } from './transport';

/** How records of one kind are sent, and how one of them is found again. */
interface Kind<Request, Row, Stored> {
  send: (request: Request) => Promise<Stored>;
  /** The user's own records on the server. If the request is stored, it is among them. */
  own: (request: Request) => Promise<readonly Row[]>;
  idOf: (row: Row) => unknown;
  /** The record behind a row, if it says the same as the request. */
  read: (row: Row, request: Request) => Promise<Stored | undefined>;
  /** The name of the list in which the user finds these records. */
  place: string;
  /** Tells the user which record has arrived already, and where it can be changed. */
  explain: (stored: NonNullable<Stored>) => string;
}

/**
 * Saves what can't be changed afterwards, such as a payment request. A save without an answer may be stored all the
 * same, and if it were sent again, the server would pay twice. So the next save first looks among the user's own
 * records for one that is new since then. Each form needs a `FinalSave` of its own.
 */
export class FinalSave<Request extends object, Row, Stored = Row> {
  /** `before` holds the ids of the records that are older than the request, if the server has listed them. */
  private unanswered?: { request: Request; before?: ReadonlySet<unknown> };

  constructor(private readonly kind: Kind<Request, Row, Stored>) {}

  /** What the user reads if he gives up a save before it is sent: a text for `Work.run`. */
  get whenGivenUp(): string {
    return this.unanswered ? this.doubt() : notSent;
  }

  /** `sending` is that of `Work.run`. */
  async save(request: Request, sending?: () => void): Promise<Stored> {
    const former = this.unanswered;
    const stored = former && (await this.find(former.request, former.before));
    if (!stored) return this.begin(request, sending);
    if (typedText(request) !== typedText(former.request)) throw this.kind.explain(stored);
    sending?.();
    this.unanswered = undefined;
    return stored;
  }

  private async find(request: Request, before?: ReadonlySet<unknown>): Promise<Stored | undefined> {
    const own = await unlessRefused(this.kind.own(request));
    for (const row of own ?? []) {
      const stored = before?.has(this.kind.idOf(row)) ? undefined : await this.kind.read(row, request);
      // If the older records aren't known, this may be one of them, and the new one would never be sent.
      if (stored && !before) throw this.doubt();
      if (stored) return stored;
    }
    if (!own) throw this.doubt();
    return undefined;
  }

  private doubt(): string {
    return `无法确认上次是否成功，这次没有发送；请先查看“${this.kind.place}”，若没有，再重新进入本页填写`;
  }

  private async begin(request: Request, sending?: () => void): Promise<Stored> {
    // Whoever may not see these records may still create one, and so may everybody while the list is out of order.
    const own = await this.kind
      .own(request)
      .catch((failure) =>
        isUnreached(failure) || concernsLogin(failure) ? Promise.reject(failure) : undefined,
      );
    const before = own && new Set(own.map(this.kind.idOf));
    sending?.();
    this.unanswered = undefined;
    try {
      return await this.kind.send(request);
    } catch (failure) {
      if (mayBeStored(failure)) this.unanswered = { request, before };
      throw failure;
    }
  }
}
