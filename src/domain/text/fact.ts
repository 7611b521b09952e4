/** One value of a record, with its label. */
export interface Fact {
  label: string;
  value?: string | null;
  /** Has a line of its own; others share one with their neighbour. */
  isWide?: boolean;
  isMoney?: boolean;
  /** A number to call. */
  mobile?: string | null;
  /** A name for what a tap opens. Each page has its own names. */
  opens?: string;
}
