import { groupDigits, roundTo } from '../number/amounts';

/** "receivable" is what others owe the company, "payable" what it owes them. */
export type DebtKind = 'receivable' | 'payable';

/** Amounts of one business line in 万元, under the server's own column names. In a trend, each row is one month. */
export interface DebtRow {
  业务名称?: string | null;
  月份?: string | null;
  [column: string]: string | number | null | undefined;
}

interface DebtNames {
  title: string;
  /** The names of columns, which are also shown as labels. */
  normal: string;
  overdue: string;
  total: string;
  lines: readonly string[];
  trend: readonly string[];
}

const lines = ['车辆', '保险', '配件', '维修', '消贷'];

export const debtNames: Record<DebtKind, DebtNames> = {
  receivable: {
    title: '应收款',
    normal: '正常应收',
    overdue: '逾期应收',
    total: '应收总额',
    lines: [...lines, '待收', '其他'],
    trend: ['去年应收', '去年逾期', '今年应收', '今年逾期'],
  },
  payable: {
    title: '应付款',
    normal: '正常应付',
    overdue: '逾期应付',
    total: '应付总额',
    lines: [...lines, '其他'],
    trend: ['去年应付', '去年逾期', '今年应付', '今年逾期'],
  },
};

export const allLines = '全部业务';
/** The business lines that a trend can be filtered by. */
export const businessLines = [
  allLines,
  ...lines.map((line) => `${line}业务`),
  '车辆销售待收',
  '其他业务',
] as const;

const businessOf = (line: string) => (line === '待收' ? '车辆销售待收' : `${line}业务`);

/** A text that is no number gives NaN, so that no sum is shown in place of a wrong one. */
const amountIn = (row: DebtRow, column: string) => (row[column] ? Number(row[column]) : 0);

/** Sums amounts in 万元 to six decimals, which is a cent. */
const add = (amounts: readonly number[]) =>
  roundTo(
    6,
    amounts.reduce((sum, amount) => sum + amount, 0),
  );

/** One amount for each business line of a kind, in the order in which they are drawn. */
export function sumByLine(rows: readonly DebtRow[], kind: DebtKind, column: string): number[] {
  return debtNames[kind].lines.map((line) => {
    const own = rows.filter((row) => row['业务名称'] === businessOf(line));
    return add(own.map((row) => amountIn(row, column)));
  });
}

/** The open amount of all business lines of this kind; other rows are left out. */
export function totalOf(rows: readonly DebtRow[], kind: DebtKind): number {
  return add(sumByLine(rows, kind, debtNames[kind].total));
}

/** Monthly amounts of this year and the last, twelve each: all open ones, and the overdue ones. */
export interface DebtTrend {
  yearReceivable: number[];
  yearOverdue: number[];
  lastYearReceivable: number[];
  lastYearOverdue: number[];
}

const months = Array.from({ length: 12 }, (_, index) => index + 1);

/** Rows of any other year count as last year's. */
export function sumByMonth(
  rows: readonly DebtRow[],
  line: string,
  [normal, overdue]: readonly string[],
): DebtTrend {
  const thisYear = new Date().getFullYear();
  const own = rows.filter((row) => line === allLines || row['业务名称'] === line);
  const monthly = (isThisYear: boolean, ...columns: string[]) =>
    months.map((month) => {
      const meant = own.filter((row) => {
        const [year, number] = (row['月份'] ?? '').split('-').map(Number);
        return number === month && (year === thisYear) === isThisYear;
      });
      return add(meant.flatMap((row) => columns.map((column) => amountIn(row, column))));
    });
  return {
    yearReceivable: monthly(true, normal, overdue),
    yearOverdue: monthly(true, overdue),
    lastYearReceivable: monthly(false, normal, overdue),
    lastYearOverdue: monthly(false, overdue),
  };
}

/** An amount in 万元 in the unit that suits it: "5,000元", "2.5万元", "2.5亿元". */
export function scaleAmount(amount: number | undefined): string {
  if (amount === undefined || Number.isNaN(amount)) return '';
  const [value, unit] =
    amount <= 1 ? [amount * 1e4, '元'] : amount < 1e4 ? [amount, '万元'] : [amount / 1e4, '亿元'];
  return groupDigits(roundTo(2, value), 2, 0) + unit;
}
