/*
 * Checks which rows the trend chart picks for a unit, and what it draws if there are none.
 */
import { trendChart } from './real-time-report';

/**
 * Type 4 belongs to none of the units, so its 99 must not turn up in a chart.
 */
const rows = [
  { data_type: 1, create_time: '2026-03-04', purpose_quantity: 3, order_quantity: 1 },
  { data_type: 4, create_time: '2026', purpose_quantity: 99 },
];

test.each([
  ['day', ['2026-03-04'], [3, 1, 0, 0]],
  ['week', ['2026-03-05'], [0, 0, 0, 0]],
  ['month', ['2026-03'], [0, 0, 0, 0]],
])('the trend by %s has its own rows, or shows zeros for today', (unit, times, counts) => {
  const chart = trendChart(rows, unit, '2026-03-05') as {
    xAxis: { data: string[] };
    series: { data: number[] }[];
  };
  expect(chart.xAxis.data).toEqual(times);
  expect(chart.series.map(({ data: [count] }) => count)).toEqual(counts);
});
