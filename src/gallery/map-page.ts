/*
 * Fetches the map data and draws one region chart from it, with a single sample region. The chart
 * is created only once the resource holds a value, so it never has to start without its map.
 */
import { Component, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ChartView } from '@app/components/chart/chart-view';
import { PageHeader } from '@app/components/page/page-header';
import { mapName, regionChart } from '@app/pages/customer/map/region-chart';

/** Only the chart of the customer map. How long the whole page takes is compared with it. */
@Component({
  selector: 'app-map-page',
  imports: [ChartView, IonContent, PageHeader],
  template: `
    <page-header title="地图" />
    <ion-content [scrollY]="false">
      @if (maps.value(); as maps) {
        <chart-view [option]="option" [maps]="maps" />
      }
    </ion-content>
  `,
  styles: `
    chart-view {
      height: 100%;
    }
  `,
})
export class MapPage {
  protected readonly maps = resource({
    // The loaded data is keyed by the same mapName that the chart code exports, so the two stay in
    // step.
    loader: async () => ({ [mapName]: await (await fetch('assets/map/china.json')).json() }),
  });
  protected readonly option = regionChart(
    { items: [{ name: '江苏', displayName: '江苏省', value: [118.76, 32.04, 39] }], max: 39 },
    true,
  );
}
