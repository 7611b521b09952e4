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

/** A chart as its option tells, in the application's look. It takes the size that it is given. */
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
  /** Outlines that a map in the option names, by that name. */
  readonly maps = input<Readonly<Record<string, object>>>({});
  /** The tapped item of the option's data. */
  readonly picked = output<unknown>();

  protected readonly library = new Latest(() => import('./chart-library'));
  /** A page that is still opening, or lies beneath another, has no size. */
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
      // As a text: the library would decode the outlines in place, and their owner may need them again.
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

/** The part of a map that the user has moved to or enlarged: new figures leave it in sight. */
function mapSection(chart: ECharts): MapPart | undefined {
  const { geo: [map] = [] } = chart.getOption() as { geo?: MapPart[] };
  return map && { center: map.center, zoom: map.zoom };
}
