import type { Call } from './company';

export type { Call };

export interface Endpoint {
  path: string;
  /** Answers also without a login. */
  isOpen?: boolean;
  /** The permission code that the user needs. */
  popedom?: string;
  /** Gives the reply's `data`, an `Envelope` for more members than that, or a whole `Response`. */
  answer(call: Call): unknown;
}

/** The request can't be granted; the message is the user's. */
export class Refusal extends Error {}

export class Envelope {
  constructor(readonly members: { data?: unknown; totalSize?: number; [member: string]: unknown }) {}
}
