/** What can go wrong on the way to a server and back. */
export type Fault = {
  /** Part of the paths that it befalls; without it, all of them. */
  path?: string;
  /** How many requests it befalls; without it, all until `clear`. */
  times?: number;
} & (
  | { kind: 'slow'; ms: number }
  /** No answer at all. */
  | { kind: 'refused' }
  /** Half an answer. */
  | { kind: 'cut off' }
  | { kind: 'not json'; body?: string }
  | { kind: 'empty' }
  | { kind: 'status'; status: number }
  /** The server itself says no, for instance that the login has expired. */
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

  /** The fault that befalls a request, which counts as one of its times. */
  take(path: string): Fault | undefined {
    const fault = this.faults.find((other) => path.includes(other.path ?? '') && other.times !== 0);
    if (fault?.times) fault.times--;
    return fault;
  }
}
