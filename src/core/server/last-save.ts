import { concernsLogin } from './api';
import { TransportFailure } from './transport';

/**
 * Whether a failed save may be stored all the same. A refused login counts too, since it says nothing about an earlier
 * attempt.
 */
export function mayBeStored(failure: unknown): boolean {
  return failure instanceof TransportFailure || concernsLogin(failure);
}

/** Gives undefined if the server refuses the request. Other failures are thrown. */
export async function unlessRefused<Reply>(answer: Promise<Reply>): Promise<Reply | undefined> {
  try {
    return await answer;
  } catch (failure) {
    if (mayBeStored(failure)) throw failure;
    return undefined;
  }
}

/**
 * Saves records that only the server can name, such as new documents. After a save without an answer, the record may be
 * stored or not. So the next save first sends the same request again, letter for letter, by which the server recognises
 * it. Changes that the user has made since are then saved as changes of the stored record.
 */
export class LastSave<Request, Reply> {
  private unanswered?: Request;

  constructor(private readonly send: (request: Request) => Promise<Reply>) {}

  /** After a restart of the application: an earlier save sent this request, and its answer is unknown. */
  goOnAfter(request: Request): void {
    this.unanswered ??= request;
  }

  /**
   * `build` makes the request from the form's current values. If an earlier request turns out to be stored, and the
   * form has changed since, `takeOver` gets the stored record before the next request is built.
   */
  async save(build: () => Request, takeOver?: (stored: Reply, request: Request) => unknown): Promise<Reply> {
    const former = this.unanswered;
    // If the server refuses the earlier request now, it wasn't stored or is outdated. The next one then fails with the
    // reason, if that still holds.
    const stored = former && (await unlessRefused(this.send(former).then((reply) => ({ reply }))));
    if (stored) {
      if (JSON.stringify(build()) === JSON.stringify(former)) {
        this.unanswered = undefined;
        return stored.reply;
      }
      await takeOver?.(stored.reply, former);
    }
    return this.begin(build());
  }

  private async begin(request: Request): Promise<Reply> {
    this.unanswered = undefined;
    try {
      return await this.send(request);
    } catch (failure) {
      if (mayBeStored(failure)) this.unanswered = request;
      throw failure;
    }
  }
}
