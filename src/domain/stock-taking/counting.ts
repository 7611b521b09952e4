import {
  calAmount,
  isCounted,
  linesOf,
  type PartCheckStock,
  type PartCheckStockDetail,
} from './part-check-stock';

/** A line on the page for counting. */
export interface ShownLine extends PartCheckStockDetail {
  /** The line is being counted. */
  selected?: boolean;
  /** The count so far, until it is confirmed. */
  quantityCurrent?: number;
  /** The storage position, which can be corrected while counting. */
  positionCurrent?: string;
}

/** A part whose stock has changed since it was counted. */
export type StockChange = Pick<PartCheckStockDetail, 'pcsDetailId' | 'quantityStockNow'>;

/** The columns that a confirmed count changes. */
export type Confirmation = Pick<
  PartCheckStockDetail,
  | 'depositPosition'
  | 'quantityFact'
  /** What the count was compared with. */
  | 'quantityStock'
  | 'remark'
  | 'checkStatus'
  | 'checkTime'
  | 'checkUserNo'
  | 'checkUserName'
>;

/** Confirmations that the server doesn't have yet, by their lines, with the time when each line was counted before. */
export type UnsavedCounts = ReadonlyMap<
  string,
  { count: Confirmation; countedBefore: PartCheckStockDetail['checkTime'] }
>;

type Lines<Line> = readonly Line[];

function withLines(
  stockTaking: PartCheckStock,
  change: (line: PartCheckStockDetail) => PartCheckStockDetail,
): PartCheckStock {
  return calAmount({ ...stockTaking, partCheckStockDetails: linesOf(stockTaking).map(change) });
}

export function withCounts(stockTaking: PartCheckStock, counts: UnsavedCounts): PartCheckStock {
  return withLines(stockTaking, (line) => ({ ...line, ...counts.get(line.pcsDetailId)?.count }));
}

/** The unsaved counts that can still be sent. Where a colleague has counted a line meanwhile, his count stays. */
export function stillOpen({ partCheckStockDetails }: PartCheckStock, counts: UnsavedCounts): UnsavedCounts {
  const lines = new Map(partCheckStockDetails?.map((line) => [line.pcsDetailId, line]));
  return new Map(
    [...counts].filter(([id, { count, countedBefore }]) => {
      const line = lines.get(id);
      const isOwn = !!line?.checkUserNo && line.checkUserNo === count.checkUserNo;
      return line && (isOwn || (line.checkTime ?? '') === (countedBefore ?? ''));
    }),
  );
}

/** The stock has changed since the line was counted. */
export function hasMoved(line: PartCheckStockDetail): boolean {
  const { quantityStock, quantityStockNow } = line;
  return isCounted(line) && (quantityStockNow ?? quantityStock) !== quantityStock;
}

/** Compares counted lines with the present stock, and marks those whose stock has changed. */
export function withCurrentStocks(stockTaking: PartCheckStock): PartCheckStock {
  return withLines(stockTaking, (line) =>
    hasMoved(line) ? { ...line, quantityStock: line.quantityStockNow, flag: 1 } : line,
  );
}

function withoutMark<Line extends PartCheckStockDetail>(line: Line): Line {
  return line.flag ? { ...line, flag: 0 } : line;
}

/** Lines without a mark stay the same objects, so they aren't drawn again. */
export function withoutMarks<Line extends PartCheckStockDetail>(lines: Lines<Line>): Lines<Line> {
  return lines.map(withoutMark);
}

/** Takes over the changed stocks, and marks only their lines. */
export function withStocks<Line extends PartCheckStockDetail>(
  lines: Lines<Line>,
  changes: readonly StockChange[],
): Lines<Line> {
  const stocks = new Map(changes.map(({ pcsDetailId, quantityStockNow }) => [pcsDetailId, quantityStockNow]));
  return lines.map((line) => {
    if (!stocks.has(line.pcsDetailId)) return withoutMark(line);
    const quantityStock = stocks.get(line.pcsDetailId);
    return { ...line, quantityStock, quantityStockNow: quantityStock, flag: 1 };
  });
}

export function documentWithStocks(
  stockTaking: PartCheckStock,
  changes: readonly StockChange[],
): PartCheckStock {
  return calAmount({ ...stockTaking, partCheckStockDetails: withStocks(linesOf(stockTaking), changes) });
}

/** The document after the server has saved these lines. */
export function withSaved(stockTaking: PartCheckStock, saved: Lines<PartCheckStockDetail>): PartCheckStock {
  const known = new Map(saved.map((line) => [line.pcsDetailId, line]));
  return withLines(stockTaking, (line) => withoutMark(known.get(line.pcsDetailId) ?? line));
}
