import { concernsLogin } from './api';
import { TransportFailure } from './transport';

/** Whether a save that failed may be stored all the same. A refused login says nothing about what was sent before it. */
export function mayBeStored(failure: unknown): boolean {
  return failure instanceof TransportFailure || concernsLogin(failure);
}

/** Nothing for a request that is refused. */
export async function unlessRefused<Reply>(answer: Promise<Reply>): Promise<Reply | undefined> {
  try {
    return await answer;
  } catch (failure) {
    if (mayBeStored(failure)) throw failure;
    return undefined;
  }
}

/**
 * Saves what the server alone can name, such as a new document. After a save without an answer nobody knows whether it is
 * stored: the same request goes again first, letter for letter, for by that the server knows it. Only then is what was
 * changed since saved, as a change of what is stored.
 */
export class LastSave<Request, Reply> {
  private unanswered?: Request;

  constructor(private readonly send: (request: Request) => Promise<Reply>) {}

  /**
   * `build` makes the request of the form as it stands. If an earlier one turns out to be stored, and the form says
   * something else by now, `takeOver` hears of it before the next one is built.
   */
  async save(build: () => Request, takeOver?: (stored: Reply, request: Request) => unknown): Promise<Reply> {
    const former = this.unanswered;
    // Refused, it never got there or was overtaken, and the next save hears why.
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
