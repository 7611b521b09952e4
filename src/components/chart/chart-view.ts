import {
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import type { ECharts, EChartsCoreOption, init } from 'echarts/core';
import { Latest } from '@app/core/server/latest';
import { AnswerView } from '../page/answer-view';
import { chartTheme } from './chart-theme';

/**
 * Draws a chart from the chart library's options, in the application's look. The page's styles have to set its size.
 */
@Component({
  selector: 'chart-view',
  imports: [AnswerView],
  template: `
    <div #canvas></div>
    <answer-view [state]="library" [isPart]="true" />
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }

    div {
      position: absolute;
      inset: 0;
    }
  `,
})
export class ChartView {
  private readonly canvas = viewChild.required<ElementRef<HTMLElement>>('canvas');

  readonly option = input.required<EChartsCoreOption>();
  /** The outlines of maps, by the names that the option uses for them. */
  readonly maps = input<Readonly<Record<string, object>>>({});
  /** The tapped item of the option's data. */
  readonly picked = output<unknown>();

  protected readonly library = new Latest(() => import('./chart-library'));
  /** False while the page is still opening or lies beneath another one. Nothing can be drawn then. */
  private readonly hasSize = signal(false);
  private chart?: ECharts;
  private drawnMaps?: object;

  constructor() {
    const observer = new ResizeObserver(([{ contentRect }]) => {
      this.hasSize.set(!!contentRect.width);
      if (contentRect.width) this.chart?.resize();
    });
    observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => {
      observer.disconnect();
      this.chart?.dispose();
    });
    this.library.retry();
    effect(() => this.draw());
  }

  private draw(): void {
    const [library, option, maps] = [this.library.value(), this.option(), this.maps()];
    if (!library || !this.hasSize()) return;
    this.chart ??= this.begin(library.init);
    const section = maps === this.drawnMaps ? mapSection(this.chart) : undefined;
    this.drawnMaps = maps;
    if (!section) {
      // Passed as text, because the library would change an object in place, and its owner may need it again.
      for (const [name, map] of Object.entries(maps)) library.registerMap(name, JSON.stringify(map));
    }
    this.chart.setOption(option, { notMerge: true });
    if (section) this.chart.setOption({ geo: section });
  }

  private begin(create: typeof init): ECharts {
    const canvas = this.canvas().nativeElement;
    const chart = create(canvas, chartTheme(canvas));
    chart.on('click', ({ data }) => {
      if (data) this.picked.emit(data);
    });
    return chart;
  }
}

interface MapPart {
  center?: unknown;
  zoom?: number;
}

/** The part of a map that the user has moved to or enlarged. It stays in sight when new figures are drawn. */
function mapSection(chart: ECharts): MapPart | undefined {
  const { geo: [map] = [] } = chart.getOption() as { geo?: MapPart[] };
  return map && { center: map.center, zoom: map.zoom };
}
