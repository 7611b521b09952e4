/** One thing that a record tells of itself. */
export interface Fact {
  label: string;
  value?: string | null;
  /** Has a line of its own; others share one with their neighbour. */
  isWide?: boolean;
  isMoney?: boolean;
  /** A number to call. */
  mobile?: string | null;
  /** What a tap opens, in the page's own words. */
  opens?: string;
}
