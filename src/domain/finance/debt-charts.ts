/*
 * Builds plain option objects for two charts of open and overdue amounts: stacked bars for each
 * business line, and lines for each month. Both share their margins, their quiet axes and the
 * tooltip, which is added only where the chart is whole. Names and data are matched by position
 * alone, so a caller must pass the names in the order of the series.
 */
import { roundTo } from '../number/amounts';
import type { DebtTrend } from './receivables';

interface ChartLook {
  /** The chart has a page of its own, and shows its amounts when touched. */
  isWhole?: boolean;
}

const inView = { left: '5%', right: '5%', bottom: 20 };
const quietAxis = { axisLine: { show: false }, axisTick: { show: false } };

interface TouchedPoint {
  marker: string;
  seriesName: string;
  value: number;
}

const tooltip = {
  backgroundColor: '#fff',
  textStyle: { color: '#1c222b' },
  trigger: 'axis',
  // Gets one point for each series at the touched place and writes each on a line of its own: 12.3
  // of the series 今年应收 reads "今年应收:12.30万元" after its marker.
  formatter: (points: readonly TouchedPoint[]) =>
    points
      .map(({ marker, seriesName, value }) => `${marker}${seriesName}:${roundTo(2, value).toFixed(2)}万元`)
      .join('<br/>'),
};

/** Stacked bars: the open amount of each business line, and its overdue amount on top. */
export function debtBars(
  lines: readonly string[],
  normal: readonly number[],
  overdue: readonly number[],
  names: readonly string[],
  { isWhole }: ChartLook = {},
) {
  const size = isWhole ? 12 : 9;
  return {
    grid: { ...inView, top: isWhole ? 60 : 40 },
    legend: { icon: 'rect', data: names, itemWidth: size, itemHeight: size },
    xAxis: { type: 'category', data: lines, ...quietAxis, axisLabel: { interval: 0 } },
    yAxis: { type: 'value', ...quietAxis },
    color: ['#ff2323', '#ffff21'],
    series: [normal, overdue].map((data, index) => ({
      type: 'bar',
      name: names[index],
      stack: 'debt',
      barWidth: 25,
      data,
    })),
    ...(isWhole && { tooltip: { ...tooltip, axisPointer: { type: 'shadow' } } }),
  };
}

const monthNames = Array.from({ length: 12 }, (_, index) => `${index + 1}月`);

/** One line for the months of this year, one for those of last year. */
export function debtLines(trend: DebtTrend, names: readonly string[], { isWhole }: ChartLook = {}) {
  // The series run from last year's open and overdue amounts to this year's, so `names` needs that
  // order too, as `trend` in `debtNames` has it. The first two names go into the first legend, and
  // their lines get the triangles.
  return {
    grid: { ...inView, ...(isWhole ? { top: 100 } : { top: 64, left: 25, right: 25 }) },
    legend: [{ data: names.slice(0, 2) }, { top: isWhole ? '5%' : 22, data: names.slice(2) }],
    xAxis: { type: 'category', data: monthNames, ...quietAxis },
    yAxis: { type: 'value', ...quietAxis },
    color: ['#05adee', '#00ff00', '#f50304', '#ffff00'],
    series: [trend.lastYearReceivable, trend.lastYearOverdue, trend.yearReceivable, trend.yearOverdue].map(
      (data, index) => ({
        type: 'line',
        name: names[index],
        lineStyle: { width: 0.55 },
        ...(index < 2 && { symbol: 'emptyTriangle' }),
        data,
      }),
    ),
    ...(isWhole && { tooltip }),
  };
}
