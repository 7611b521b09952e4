/*
 * Shows a chart of twelve months with made-up figures. The button changes the year, from which the
 * chart's option is computed anew, and a tap on the chart puts what was picked into the line
 * below.
 */
import { Component, computed, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ChartView } from '@app/components/chart/chart-view';

const months = Array.from({ length: 12 }, (_, month) => `${month + 1}月`);

@Component({
  selector: 'gallery-charts',
  imports: [ChartView, IonButton],
  template: `
    <section>
      <h2>图表</h2>
      <ion-button fill="clear" (click)="year.set(2051 - year())">{{ year() }}年</ion-button>
      <chart-view [option]="option()" (picked)="picked.set($event)" />
      <output>{{ picked() ?? '点击柱形查看数量' }}</output>
    </section>
  `,
  styles: `
    chart-view {
      height: 260px;
    }
  `,
  styleUrl: './section.scss',
})
export class GalleryCharts {
  /**
   * The button sets 2051 minus the year, so it goes back and forth between 2026 and 2025.
   */
  protected readonly year = signal(2026);
  protected readonly picked = signal<unknown>(undefined);
  protected readonly option = computed(() => {
    // Figures from 0 to 16 that depend only on month and year: February has 3 in 2026 and 2 in
    // 2025.
    const sales = months.map((_, month) => (month * this.year()) % 17);
    return {
      legend: {},
      tooltip: { trigger: 'axis' },
      xAxis: { type: 'category', data: months },
      yAxis: { type: 'value', name: '台' },
      series: [
        { type: 'bar', name: '交车', data: sales },
        { type: 'line', name: '订车', data: sales.map((count) => count + 3) },
      ],
    };
  });
}
