/*
 * Draws a street map around `section`, with a marker for each customer who has coordinates and one
 * for the user's own position. One effect moves the map, the other draws the markers, and both do
 * nothing until the map is ready. They are separate so that moving the map doesn't draw the
 * markers again. Taps on markers, drags and the locate button go to the parent through outputs.
 */
import { Component, effect, inject, input, output, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { locate } from 'ionicons/icons';
import { MapViewComponent, type MapMarker } from '@app/components/map/map-view';
import { MapProvider } from '@app/core/map/map-provider';
import { Api } from '@app/core/server/api';
import type { CustomerMapRow } from '@app/domain/customer/customer-map';
import type { Position } from '@app/domain/map/position';

export interface MapSection extends Position {
  zoom: number;
}

/** The streets of a county with its customers on them. */
@Component({
  selector: 'county-map',
  imports: [IonIcon, MapViewComponent],
  template: `
    @let start = section();
    <map-view
      [center]="[start.longitude, start.latitude]"
      [zoom]="start.zoom"
      (dragStart)="picked.emit(undefined)"
    />
    <button type="button" aria-label="定位" (click)="locate.emit()">
      <ion-icon [icon]="locateIcon" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }

    button {
      position: absolute;
      bottom: 12px;
      left: 12px;
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: #fff;
      box-shadow: 0 1px 6px rgba(0, 0, 0, 0.3);
      color: var(--ion-color-primary);
      font-size: 1.5rem;
    }
  `,
})
export class CountyMap {
  private readonly api = inject(Api);
  private readonly provider = inject(MapProvider);
  protected readonly locateIcon = locate;

  /**
   * A new object moves the map even if its numbers are the same, which brings a map that the user
   * has dragged back to its start.
   */
  readonly section = input.required<MapSection>();
  /** Undefined while the customers are still loading. */
  readonly customers = input<readonly CustomerMapRow[]>();
  /** The customer whose marker was tapped; undefined when the user drags the map. */
  readonly picked = output<CustomerMapRow | undefined>();
  readonly locate = output();

  private readonly map = viewChild.required(MapViewComponent);

  constructor() {
    effect(() => {
      // Read before the check for readiness, so that the effect depends on `section` even while
      // the map isn't ready.
      const { longitude, latitude, zoom } = this.section();
      if (this.map().isReady()) this.map().moveTo({ lng: longitude, lat: latitude }, zoom);
    });
    effect((onCleanup) => {
      const customers = this.customers();
      // An empty list passes this check: there are no customers to mark then, but the user's own
      // position is still drawn.
      if (!customers || !this.map().isReady()) return;
      const drawing = new AbortController();
      // Runs before the next drawing and when the component goes away. Aborting first tells a
      // drawing still under way to stop, so that it doesn't add old markers to the cleared map.
      onCleanup(() => {
        drawing.abort();
        this.map().clear();
      });
      void this.mark(customers, drawing.signal);
    });
  }

  private async mark(customers: readonly CustomerMapRow[], drawing: AbortSignal): Promise<void> {
    const markers = customers.map((customer): MapMarker => ({
      longitude: Number(customer.longitude),
      latitude: Number(customer.latitude),
      picture: 'assets/imgs/marker_customer.png',
      size: [30, 30],
      anchor: [15, 29],
      onTap: () => this.picked.emit(customer),
    }));
    // Drops customers without usable coordinates: a missing value becomes NaN and an empty text
    // becomes 0, and both count as false. A customer at "118.8" and "32.1" stays.
    const located = markers.filter(({ longitude, latitude }) => longitude && latitude);
    // The customers come first, so they needn't wait until the phone has found its position.
    await this.map().addMarkers(located, drawing);
    try {
      const position = await this.provider.getCurrentPosition();
      const own: MapMarker = { ...position, picture: 'assets/imgs/own-position.png', size: [20, 20] };
      await this.map().addMarkers([own], drawing);
    } catch (failure) {
      // The customers' markers remain if the position can't be found. A drawing that has been
      // replaced reports nothing, as the newer one asks for the position itself.
      if (!drawing.aborted) await this.api.defaultCatchHandler(failure);
    }
  }
}
