import { readRows } from '@app/domain/server/records';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';

/** What one request of a list brings. */
export interface ListPage<Row> {
  rows: readonly Row[];
  /** The number of rows on all pages, if the server tells it. */
  total?: number;
}

/** As with `readRows`, the caller names the columns that hold numbers. */
export function readPage<Row>(
  { data, totalSize }: ReplyEnvelope,
  numbers?: readonly (keyof Row & string)[],
): ListPage<Row> {
  const isKnown = Number(totalSize ?? NaN) >= 0;
  return { rows: readRows(data, numbers), total: isKnown ? Number(totalSize) : undefined };
}
