/** One column of a table, as data. */
export interface TableColumn<Row> {
  title: string;
  cell: (row: Row) => string;
  /**
   * The cell in the row of totals: a fixed text, or one made from all rows. That row is shown if any column has this.
   */
  total?: string | ((rows: readonly Row[]) => string);
  /** Aligned left. Figures are aligned right, so that their digits stand below each other. */
  isText?: boolean;
  /** Its texts are percentages: each is drawn as a bar. */
  isBar?: boolean;
  isMarked?: (row: Row) => boolean;
  /** Whether a tap on the cell leads somewhere. Without a row, this is about the column's title and total. */
  opens?: (row?: Row) => boolean;
  /**
   * The least width, in percent of the visible table. Where each row takes one line, longer texts are cut. The columns
   * of long tables need this, since they would otherwise change their width with the rows that are drawn.
   */
  width?: number;
}

/** The label of a "section" folds the rows below it, up to the next section. A "total" sums up other rows. */
export type RowKind = 'section' | 'total' | undefined;

/** What was tapped; without a row, a column's title or total. */
export interface TableTap<Row, Column extends TableColumn<Row> = TableColumn<Row>> {
  column: Column;
  row?: Row;
}
