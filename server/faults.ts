/** Failures of a request or of its answer. */
export type Fault = {
  /** Requests whose path contains this text fail; without it, all requests. */
  path?: string;
  /** How many requests fail; without it, all until `clear`. */
  times?: number;
} & (
  | { kind: 'slow'; ms: number }
  /** The connection is dropped without an answer. */
  | { kind: 'refused' }
  /** The request is carried out, and the connection is dropped in the middle of the answer. */
  | { kind: 'cut off' }
  | { kind: 'not json'; body?: string }
  | { kind: 'empty' }
  | { kind: 'status'; status: number }
  /** A regular answer that refuses the request, for instance because the login has expired. */
  | { kind: 'refusal'; msg: string }
);

/** Switches for tests. */
export class Faults {
  private faults: Fault[] = [];

  set(...faults: Fault[]): void {
    this.faults = faults.map((fault) => ({ ...fault }));
  }

  clear(): void {
    this.faults = [];
  }

  /** The fault for a request, if any. Each call counts towards its `times`. */
  take(path: string): Fault | undefined {
    const fault = this.faults.find((other) => path.includes(other.path ?? '') && other.times !== 0);
    if (fault?.times) fault.times--;
    return fault;
  }
}
