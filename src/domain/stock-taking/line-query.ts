import { isCounted, surplusOf, type PartCheckStockDetail } from './part-check-stock';

type Choice = 'ALL' | '1' | '0';

/** Which lines of a document are looked at, and in which order. */
export interface LineQuery {
  /** Part of a part's number or name. */
  part: string;
  /** Part of a storage position. */
  position: string;
  orderBy: 'depositPosition ASC' | 'depositPosition DESC';
  /**
   * Only lines with a surplus ("1"), or only those with a shortage ("0"). An uncounted line counts as 0 parts found.
   */
  profitLossState?: Choice;
  checkStatus?: Choice;
}

export const allLines: LineQuery = { part: '', position: '', orderBy: 'depositPosition ASC' };

/** Positions are ordered as texts: A10 stands before A9. Lines without one come last, whatever the order. */
export function findLines<Line extends PartCheckStockDetail>(
  lines: readonly Line[],
  { part, position, orderBy, profitLossState, checkStatus }: LineQuery,
): Line[] {
  const [partText, positionText] = [part.trim(), position.trim()];
  const found = lines.filter(
    (line) =>
      [line.partNo, line.partName].some((text) => (text ?? '').includes(partText)) &&
      (line.depositPosition ?? '').includes(positionText) &&
      (profitLossState !== '1' || surplusOf(line) > 0) &&
      (profitLossState !== '0' || surplusOf(line) < 0) &&
      (checkStatus !== '1' || isCounted(line)) &&
      (checkStatus !== '0' || !isCounted(line)),
  );
  const sign = orderBy.endsWith('ASC') ? 1 : -1;
  return found.sort(({ depositPosition: a }, { depositPosition: b }) => {
    if (!a || !b) return Number(!a) - Number(!b);
    return a === b ? 0 : a < b ? -sign : sign;
  });
}
