import type { Company, StaffMember } from './company';

/** One request, whatever way its parameters came. */
export interface Call {
  company: Company;
  /** A list comes as a repeated name. */
  params: URLSearchParams;
  headers: Headers;
  /** Who asks; null where an endpoint is open to everybody. */
  user: StaffMember | null;
  /** Answers with a cookie that stands for this user from now on. */
  startSession(member: StaffMember): void;
  /** The one file of an upload. */
  file?: File;
}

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
