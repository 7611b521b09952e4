/*
 * Describes the sales counts of the current day, week and month, and turns the rows of their trend
 * into the options of a stacked line chart. Several lists are tied together by position alone:
 * `trendChart` derives the type of its rows from the place of a unit in `trendUnits`, and takes
 * the name of each line from the same place in `countTitles`. Reordering just one of these lists
 * would pick the wrong rows or mislabel the lines.
 */
import { toNumber } from '../number/amounts';

/** Both are always sent; an empty text asks for all. */
export interface RealTimeQuestion {
  department_id: string;
  vehicle_strain_type: string;
}

export const countNames = ['intent', 'order', 'delivery', 'defeat'] as const;
export const countTitles = ['意向', '订车', '交车', '战败'];

export type BattleCounts = Partial<Record<(typeof countNames)[number], number | string | null>>;

export type TargetPeriod = 'month' | 'year';

/** What was done today, in this week and in this month, and how far the targets are reached. */
export interface RealTimeReport {
  day?: BattleCounts | null;
  week?: BattleCounts | null;
  month?: BattleCounts | null;
  summary?: Partial<
    Record<`${TargetPeriod}${'TargetQuantity' | 'SaleQuantity' | 'CompletionRate'}`, number | string | null>
  > | null;
}

export const battlePeriods = [
  { key: 'day', title: '当天' },
  { key: 'week', title: '当周' },
  { key: 'month', title: '当月' },
] as const;

export function targetOf({ summary }: RealTimeReport, period: TargetPeriod) {
  // The period is the start of each field's name, so "month" reads `monthCompletionRate`. The
  // summary itself may be missing or null.
  return {
    rate: toNumber(summary?.[`${period}CompletionRate`]),
    sold: toNumber(summary?.[`${period}SaleQuantity`]),
    target: toNumber(summary?.[`${period}TargetQuantity`]),
  };
}

export const strainTypes = [
  { key: '', title: '全品系' },
  { key: '1', title: '牵引' },
  { key: '2', title: '载货' },
  { key: '3', title: '工程' },
  { key: '4', title: '专用' },
  { key: '20', title: '其他' },
];

/** The server numbers these units from 1, in this order. */
export const trendUnits = [
  { key: 'day', title: '日' },
  { key: 'week', title: '周' },
  { key: 'month', title: '月' },
];

/**
 * `trendChart` drops the first entry and pairs the others with `countTitles` by index, so
 * "data_type" has to stay in front.
 */
export const trendFigures = [
  'data_type',
  'purpose_quantity',
  'order_quantity',
  'delivery_quantity',
  'defeat_quantity',
] as const;

export type RealTimeTrendRow = Partial<Record<(typeof trendFigures)[number], number>> & {
  create_time?: string;
};

/** The lines are stacked. Without any rows, the chart shows zeros for `today`. */
export function trendChart(
  rows: readonly RealTimeTrendRow[],
  unit: string,
  today: string,
): Record<string, unknown> {
  // "week" has index 1 and thus type 2. An unknown unit becomes 0.
  const type = trendUnits.findIndex(({ key }) => key === unit) + 1;
  const own = rows.filter(({ data_type }) => data_type === type);
  // The substitute row has nothing but a time, so every line falls back to 0. For a month,
  // "2026-03-05" is shortened to "2026-03".
  const shown = own.length ? own : [{ create_time: today.slice(0, unit === 'month' ? 7 : 10) }];
  return {
    tooltip: { trigger: 'axis' },
    legend: {},
    xAxis: { type: 'category', axisLine: { show: false }, data: shown.map(({ create_time }) => create_time) },
    yAxis: { type: 'value' },
    series: trendFigures.slice(1).map((figure, index) => ({
      type: 'line',
      name: countTitles[index],
      stack: '总量',
      lineStyle: { width: 1 },
      data: shown.map((row: RealTimeTrendRow) => row[figure] ?? 0),
    })),
  };
}
