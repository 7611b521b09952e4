/** One column of a table, as data. */
export interface TableColumn<Row> {
  title: string;
  cell: (row: Row) => string;
  /** What the row of totals says here: a text of its own, or what all rows come to. Any column may bring that row. */
  total?: string | ((rows: readonly Row[]) => string);
  /** Begins at the left; figures stand below each other by their last digits. */
  isText?: boolean;
  isMarked?: (row: Row) => boolean;
  /** In hundredths of what is in sight, where it is to have more room than its texts need. */
  width?: number;
}
