import dayjs from 'dayjs/esm';
import { groupDigits, roundTo } from '../number/amounts';

/** Servers send amounts as numbers and as texts. */
export type Amount = string | number | null | undefined;

/** "Credit" is money that came in, "debit" money that went out. */
export interface FundsAccount {
  accountId?: string | number | null;
  accountName?: string | null;
  accountTypeMeaning?: string | null;
  accountKindMeaning?: string | null;
  accountNo?: string | number | null;
  bankAccountName?: string | null;
  bankName?: string | null;
  beginningBalance?: Amount;
  creditAmount?: Amount;
  debitAmount?: Amount;
  creditCount?: Amount;
  debitCount?: Amount;
}

/** Totals of all accounts. */
export interface FundsTotals {
  totalBeginningBalance?: Amount;
  totalEndingBalance?: Amount;
  totalCreditAmount?: Amount;
  totalCreditCount?: Amount;
  totalDebitAmount?: Amount;
  totalDebitCount?: Amount;
}

export interface FundsEntry {
  amountTypeMeaning?: string | null;
  documentType?: string | null;
  creditAmount?: Amount;
  debitAmount?: Amount;
  documentTime?: string | null;
  objectName?: string | null;
  accountBalance?: Amount;
  documentNo?: string | null;
  stationName?: string | null;
  accountName?: string | null;
  accountTypeMeaning?: string | null;
  accountNo?: string | number | null;
  summary?: string | null;
}

/** Totals of all entries that match a question, also of further pages. */
export interface FundsEntryTotals {
  totalDebitAmount?: Amount;
  totalCreditAmount?: Amount;
}

/** Days as "YYYY-MM-DD"; `endTime` is included. */
export interface Period {
  beginTime: string;
  endTime: string;
}

/** The current day, month or year from its first to its last day. */
export function currentPeriod(unit: 'date' | 'month' | 'year'): Period {
  const [beginTime, endTime] = [dayjs().startOf(unit), dayjs().endOf(unit)].map((day) =>
    day.format('YYYY-MM-DD'),
  );
  return { beginTime, endTime };
}

/** Undefined for a missing amount, which must not look like 0. */
function readAmount(value: Amount): number | undefined {
  const text = String(value ?? '').trim();
  return text && Number.isFinite(Number(text)) ? Number(text) : undefined;
}

/** "-¥1,234.5" */
export function formatFunds(value: Amount): string {
  const amount = readAmount(value);
  if (amount === undefined) return '';
  const rounded = roundTo(2, amount);
  return `${rounded < 0 ? '-' : ''}¥${groupDigits(Math.abs(rounded), 2, 0)}`;
}

/** The closing balance, or undefined where one of its amounts is missing. */
export function endingBalance({
  beginningBalance,
  creditAmount,
  debitAmount,
}: FundsAccount): number | undefined {
  const amounts = [beginningBalance, creditAmount, debitAmount].map(readAmount);
  const [before, credit, debit] = amounts as number[];
  return amounts.includes(undefined) ? undefined : roundTo(2, before + credit - debit);
}

export interface SignedAmount {
  text: string;
  /** Whether the money came in. */
  isIn: boolean;
}

/**
 * The amount of an entry, with the server's own digits. A negative expense counts as income, since that money came
 * back.
 */
export function signedAmount({ creditAmount, debitAmount }: FundsEntry): SignedAmount | undefined {
  const [credit, debit] = [creditAmount, debitAmount].map(readAmount);
  if (credit === undefined && debit === undefined) return undefined;
  const [sent, change] = credit ? [creditAmount, credit] : [debitAmount ?? 0, -(debit ?? 0)];
  const size = String(sent).trim().replace(/^[+-]/, '');
  return { text: `${change > 0 ? '+' : '-'}${size}`, isIn: change > 0 };
}

/** A kind of payment shortened to two lines of two characters, which is the room in its box. */
export function boxLines(kind: string | null | undefined): string[] {
  const characters = [...(kind ?? '')];
  if (characters.length <= 3) return [characters.join('')];
  return [characters.slice(0, 2).join(''), characters.slice(2, 4).join('')];
}

/** Cuts the seconds off a time. */
export function toMinute(time: string | null | undefined): string {
  return (time ?? '').replace(/:[^:]*$/, '');
}
