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

/** Refuses a request. The message is for the user. */
export class Refusal extends Error {}

/** The message about a record that a colleague has deleted. */
export const goneText = '该记录已被删除，请返回列表刷新';

export class Envelope {
  constructor(readonly members: { data?: unknown; totalSize?: number; [member: string]: unknown }) {}
}
