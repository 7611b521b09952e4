/** One column of a table, as data. */
export interface TableColumn<Row> {
  title: string;
  cell: (row: Row) => string;
  /** What the row of totals says here: a text of its own, or what all rows come to. Any column may bring that row. */
  total?: string | ((rows: readonly Row[]) => string);
  /** Begins at the left; figures stand below each other by their last digits. */
  isText?: boolean;
  /** Its texts are percentages: each is drawn as a bar. */
  isBar?: boolean;
  isMarked?: (row: Row) => boolean;
  /** Whether a tap on the cell leads somewhere; without a row, on the title or the total. */
  opens?: (row?: Row) => boolean;
  /**
   * In hundredths of what is in sight: at least that much, however short the texts. Where each row takes one line, longer
   * ones are cut there. Columns of long tables need it, or their width would follow the rows that are drawn.
   */
  width?: number;
}

/** A row whose label folds those below it, up to the next one, or one that sums up others. */
export type RowKind = 'section' | 'total' | undefined;

/** What was tapped; without a row, a column's title or total. */
export interface TableTap<Row, Column extends TableColumn<Row> = TableColumn<Row>> {
  column: Column;
  row?: Row;
}
