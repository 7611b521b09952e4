import type { EChartsCoreOption } from 'echarts/core';
import type { CountedRegions } from '@app/domain/map/region-counts';

/**
 * The outlines' name for the chart library. Under the name "china" it would draw the islands of the South China Sea a
 * second time.
 */
export const mapName = 'CHINA';

/** Just enough on each side for the zoomed map to fill the width of the screen. */
const margin = '17%';
const outlines = {
  map: mapName,
  zoom: 1.5,
  left: margin,
  right: margin,
  // The larger margin at the bottom leaves room for the colour scale.
  top: '14%',
  bottom: '28%',
  preserveAspect: 'contain',
  roam: true,
  scaleLimit: { min: 1 },
  selectedMode: false,
  label: { show: false },
  emphasis: { disabled: true },
  itemStyle: { areaColor: 'lightskyblue', borderColor: '#666' },
};

/** Shows regions by their counts: coloured and with their numbers, or with a bubble in each. */
export function regionChart({ items, max }: CountedRegions, showNumber: boolean): EChartsCoreOption {
  const regions = { type: 'map', geoIndex: 0, data: items };
  // Where labels overlap, that of the larger symbol stays, so the highest count always shows.
  const symbols = {
    type: 'scatter',
    coordinateSystem: 'geo',
    data: items.filter(({ value: [, , count] }) => count),
    symbolSize: ([, , count]: number[]) => (showNumber ? 1 : 30) * Math.sqrt(count / max),
    itemStyle: { opacity: showNumber ? 0 : undefined },
    label: showNumber
      ? { show: true, opacity: 1, position: 'inside', verticalAlign: 'top', formatter: describe(' : ') }
      : { show: true, position: 'bottom', formatter: '{b}' },
    labelLayout: { hideOverlap: true },
  };
  return {
    animationDurationUpdate: 1000,
    animationEasingUpdate: 'cubicInOut',
    visualMap: {
      min: 0,
      max,
      dimension: 2,
      calculable: true,
      orient: 'horizontal',
      left: 'center',
      bottom: 4,
      inRange: { color: [...(showNumber ? ['lightskyblue'] : []), 'yellow', 'orangered'] },
    },
    geo: outlines,
    tooltip: { show: !showNumber, formatter: describe(':') },
    series: [...(showNumber ? [regions] : []), symbols],
  };
}

function describe(separator: string) {
  return ({ name, value }: { name: string; value: number[] }) => name + separator + value[2];
}
