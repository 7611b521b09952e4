/** A theme for the chart library with the application's colours and fonts. */
export function chartTheme(element: HTMLElement): object {
  const style = getComputedStyle(element);
  const colour = (name: string) => style.getPropertyValue(name).trim();
  // Follows the text size that the user has set on the phone.
  const fontSize = 0.75 * parseFloat(getComputedStyle(document.documentElement).fontSize);
  const text = { color: colour('--ion-text-color'), fontFamily: style.fontFamily, fontSize };
  const quiet = { color: colour('--ion-color-medium'), fontSize };
  const line = { lineStyle: { color: colour('--ion-border-color') } };
  const axis = { axisLabel: quiet, nameTextStyle: quiet, axisLine: line, axisTick: line, splitLine: line };
  const label = { label: text };
  return {
    color: ['--ion-color-primary', '--status-good', '--status-warning', '--status-bad', '--status-over'].map(
      colour,
    ),
    textStyle: text,
    categoryAxis: axis,
    valueAxis: axis,
    // The legend stands above the chart, and the axes' labels stay within the frame.
    legend: { textStyle: text, top: 0, selectedMode: false },
    grid: {
      top: 48,
      right: 12,
      bottom: 4,
      left: 4,
      outerBoundsMode: 'same',
      outerBoundsContain: 'axisLabel',
    },
    tooltip: { textStyle: text, confine: true },
    visualMap: { textStyle: text },
    map: label,
    scatter: label,
  };
}
