import type { EChartsCoreOption } from 'echarts/core';
import type { CountedRegions, RegionChartItem } from '@app/domain/map/region-counts';

/**
 * The outlines' name for the chart library. Under the name "china" it would draw the islands of the South China Sea a second
 * time.
 */
export const mapName = 'CHINA';

/** Leaves so much room on each side that the zoom fills the screen. */
const margin = '17%';
const outlines = {
  map: mapName,
  zoom: 1.5,
  left: margin,
  right: margin,
  top: margin,
  bottom: margin,
  preserveAspect: 'contain',
  roam: true,
  scaleLimit: { min: 1 },
  selectedMode: false,
  emphasis: { disabled: true },
  itemStyle: { areaColor: 'lightskyblue', borderColor: '#666' },
};

/** Regions by their counts: coloured, with their numbers, or else with a bubble in each. */
export function regionChart({ items, max }: CountedRegions, showNumber: boolean): EChartsCoreOption {
  const counted = items.filter(({ value: [, , count] }) => count);
  return {
    animationDurationUpdate: 1000,
    animationEasingUpdate: 'cubicInOut',
    visualMap: {
      min: 0,
      max,
      dimension: 2,
      calculable: true,
      left: 0,
      top: 'middle',
      inRange: { color: [...(showNumber ? ['lightskyblue'] : []), 'yellow', 'orangered'] },
    },
    ...(showNumber ? colouredRegions(items) : bubbles(counted, max)),
  };
}

function colouredRegions(items: readonly RegionChartItem[]): EChartsCoreOption {
  const text = ({ name, data }: { name: string; data?: Partial<RegionChartItem> }) =>
    data?.value?.[2] ? `${name} : ${data.value[2]}` : '';
  const label = { show: true, verticalAlign: 'top', formatter: text };
  const labelLayout = { hideOverlap: true };
  return { series: { ...outlines, type: 'map', data: items, label, labelLayout } };
}

function bubbles(items: readonly RegionChartItem[], max: number): EChartsCoreOption {
  return {
    geo: { ...outlines, label: { show: false } },
    tooltip: {
      formatter: ({ name, value }: { name: string; value: number[] }) => `${name}:${value[2]}`,
    },
    series: {
      type: 'scatter',
      coordinateSystem: 'geo',
      data: items,
      symbolSize: ([, , count]: number[]) => 30 * Math.sqrt(count / max),
      label: { show: true, position: 'bottom', formatter: '{b}' },
      labelLayout: { hideOverlap: true },
    },
  };
}
