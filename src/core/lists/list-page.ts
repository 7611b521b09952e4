import { readRows } from '@app/domain/server/records';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';

/** What one request of a list brings. */
export interface ListPage<Row> {
  rows: readonly Row[];
  /** Rows over all pages, where the server tells. */
  total?: number;
}

export function readPage<Row>({ data, totalSize }: ReplyEnvelope = {}): ListPage<Row> {
  const isKnown = Number(totalSize ?? NaN) >= 0;
  return { rows: readRows(data), total: isKnown ? Number(totalSize) : undefined };
}
