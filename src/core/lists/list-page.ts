import { readRows } from '@app/domain/server/records';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import { answered } from '../server/transport';

/** What one request of a list brings. */
export interface ListPage<Row> {
  rows: readonly Row[];
  /** The number of rows on all pages, if the server tells it. */
  total?: number;
}

/**
 * As with `readRows`, the caller names the columns that hold numbers. An empty answer, which some gateways send, fails:
 * otherwise it would look like an empty list, or like the end of one.
 */
export function readPage<Row>(
  reply: ReplyEnvelope,
  numbers?: readonly (keyof Row & string)[],
): ListPage<Row> {
  const { data, totalSize } = answered(reply);
  const isKnown = Number(totalSize ?? NaN) >= 0;
  return { rows: readRows(data, numbers), total: isKnown ? Number(totalSize) : undefined };
}
