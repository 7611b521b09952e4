import { readRecord, readRows, recordsIn } from '../server/records';

/** One part to count, in one warehouse. */
export interface PartCheckStockDetail {
  pcsDetailId: string;
  partNo?: string;
  partName?: string;
  producingArea?: string | null;
  warehouseName?: string | null;
  /** Where in the warehouse it lies. */
  depositPosition?: string | null;
  /** The book stock that the count is compared with. */
  quantityStock?: number | null;
  /** The book stock as the server last reported it. */
  quantityStockNow?: number | null;
  /** What was counted, once `checkStatus` is 1. */
  quantityFact?: number | null;
  cost?: number | null;
  checkStatus?: number | null;
  checkTime?: string | null;
  checkUserNo?: string | null;
  checkUserName?: string | null;
  /** Why there is more or less than in the books; null where there is as much. */
  remark?: string | null;
  /** 1 when the stock has changed since the line was counted. */
  flag?: number | null;
}

/** A stock-taking document. Lists know it without its lines. */
export interface PartCheckStock {
  documentNo: string;
  /** An `ApprovalStatusCode`. */
  status?: number | null;
  stationId?: string | null;
  stationName?: string | null;
  /** Name and number, such as "王强(1001)". */
  creator?: string | null;
  userId?: string | null;
  /** Who submitted the document. Only approvers are shown this. */
  userName?: string | null;
  createTime?: string | null;
  planCheckQuantity?: number | null;
  checkQuantity?: number | null;
  profitAmount?: number | null;
  lossesAmount?: number | null;
  /** The value of the surplus minus that of the shortage. */
  pcsPrice?: number | null;
  remark?: string | null;
  departmentId?: string | null;
  departmentName?: string | null;
  /** The server's own notes on the last change, which are sent back unchanged. */
  modifier?: unknown;
  modifyTime?: unknown;
  partCheckStockDetails?: readonly PartCheckStockDetail[];
}

const documentNumbers = [
  'status',
  'planCheckQuantity',
  'checkQuantity',
  'profitAmount',
  'lossesAmount',
  'pcsPrice',
] as const;

const lineNumbers = [
  'quantityStock',
  'quantityStockNow',
  'quantityFact',
  'cost',
  'checkStatus',
  'flag',
] as const;

/** Reads one document from any reply that holds one. */
export function readStockTaking(data: object): PartCheckStock {
  const { modifier, modifyTime } = data as PartCheckStock;
  return { ...readRecord<PartCheckStock>(data, documentNumbers), modifier, modifyTime };
}

export function readStockTakings(data: unknown): PartCheckStock[] {
  return recordsIn<object>(data).map(readStockTaking);
}

export function readLines(data: unknown): PartCheckStockDetail[] {
  return readRows<PartCheckStockDetail>(data, lineNumbers);
}

export function linesOf({ partCheckStockDetails }: PartCheckStock): readonly PartCheckStockDetail[] {
  return partCheckStockDetails ?? [];
}

export function isCounted({ checkStatus }: PartCheckStockDetail): boolean {
  return checkStatus === 1;
}

/** How much more was counted than there is in the books; below zero where it was less. */
export function surplusOf({ quantityFact, quantityStock }: PartCheckStockDetail): number {
  return (quantityFact ?? 0) - (quantityStock ?? 0);
}

/** Unlike `roundTo`, this rounds the exact binary value: 1.005 is stored as slightly less and gives 1. */
function toMoney(amount: number): number {
  return Number(amount.toFixed(2));
}

/** Completes the document from its lines: how many are counted, and what surplus and shortage are worth. */
export function calAmount(stockTaking: PartCheckStock): PartCheckStock {
  let [profit, losses] = [0, 0];
  const counted = linesOf(stockTaking).filter(isCounted);
  for (const line of counted) {
    const amount = surplusOf(line) * (line.cost ?? 0);
    if (surplusOf(line) > 0) profit += amount;
    else losses -= amount;
  }
  const [profitAmount, lossesAmount] = [toMoney(profit), toMoney(losses)];
  const pcsPrice = toMoney(profitAmount - lossesAmount);
  return { ...stockTaking, checkQuantity: counted.length, profitAmount, lossesAmount, pcsPrice };
}
