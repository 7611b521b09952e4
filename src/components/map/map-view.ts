import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MapProvider } from '@app/core/map/map-provider';
import type { MapPoint, MapScript, MapView } from '@app/core/map/map-script';

export interface MapMarker {
  longitude: number;
  latitude: number;
  picture: string;
  /** Width and height on the screen. */
  size: readonly [number, number];
  /** The pixel of the picture that stands on the place; without it, the middle. */
  anchor?: readonly [number, number];
  onTap?: () => void;
}

/** Markers are added for so many milliseconds, then the phone may do something else. */
const sliceTime = 8;

/** The map vendor's map, once its script has come; it is waited for as long as the view stands. */
@Component({
  selector: 'map-view',
  template: `
    <div #container></div>
    @if (isMissing() && !isReady()) {
      <p role="status">百度地图初始化失败</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      width: 100%;
      height: 100%;
      background: var(--ion-color-light);
    }

    div,
    p {
      grid-area: 1 / 1;
    }

    p {
      place-self: center;
      color: var(--ion-color-medium);
    }
  `,
})
export class MapViewComponent {
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly provider = inject(MapProvider);
  private readonly destroyRef = inject(DestroyRef);

  /** Where it opens: longitude and latitude. */
  readonly center = input.required<readonly [number, number]>();
  readonly zoom = input(18);
  /** The user begins to move the map. */
  readonly dragStart = output();
  readonly isReady = signal(false);
  protected readonly isMissing = signal(false);
  private script?: MapScript;
  private map?: MapView;
  private arrival?: Promise<void>;

  constructor() {
    afterNextRender(() => void this.build());
  }

  private async build(): Promise<void> {
    const script = await this.awaitScript();
    const container = this.container().nativeElement;
    await whenSized(container);
    if (!script || this.destroyRef.destroyed) return;
    this.script = script;
    this.map = new script.Map(container);
    this.map.centerAndZoom(new script.Point(...this.center()), this.zoom());
    this.map.enableScrollWheelZoom(true);
    this.map.addEventListener('dragstart', () => this.dragStart.emit());
    this.isReady.set(true);
  }

  private async awaitScript(): Promise<MapScript | undefined> {
    while (!this.destroyRef.destroyed) {
      const script = await this.provider.getBMap().catch(() => undefined);
      if (script) return script;
      this.isMissing.set(true);
    }
    return undefined;
  }

  /** Once it is ready. A place that was chosen from the suggestions is waited for, and may fail to come. */
  async getCenter(): Promise<MapPoint> {
    await this.arrival;
    return this.map!.getCenter();
  }

  moveTo({ lng, lat }: MapPoint, zoom = 18): void {
    if (this.script) this.map?.centerAndZoom(new this.script.Point(lng, lat), zoom);
  }

  clear(): void {
    this.map?.clearOverlays();
  }

  /** Thousands of markers come slice by slice, until the signal says that nobody wants them any more. */
  async addMarkers(markers: readonly MapMarker[], signal?: AbortSignal): Promise<void> {
    // The map itself is drawn before the first of them.
    let sliceEnd = 0;
    for (const marker of markers) {
      if (performance.now() > sliceEnd) {
        await new Promise(requestAnimationFrame);
        sliceEnd = performance.now() + sliceTime;
      }
      if (signal?.aborted) return;
      this.addMarker(marker);
    }
  }

  private addMarker({ longitude, latitude, picture, size, anchor, onTap }: MapMarker): void {
    const { script, map } = this;
    if (!script || !map) return;
    const imageSize = new script.Size(...size);
    const middle = [size[0] / 2, size[1] / 2] as const;
    const icon = new script.Icon(picture, imageSize, {
      imageSize,
      anchor: new script.Size(...(anchor ?? middle)),
    });
    const marker = new script.Marker(new script.Point(longitude, latitude), { icon });
    if (onTap) marker.addEventListener('click', onTap);
    map.addOverlay(marker);
  }

  /** Lets the map propose places for what is typed, and shows the confirmed one. */
  suggestIn(input: HTMLInputElement): void {
    const { script, map } = this;
    if (!script || !map) return;
    const suggestions = new script.Autocomplete({ input, location: map });
    suggestions.addEventListener('onconfirm', ({ item: { value } }) => {
      map.clearOverlays();
      const { province, city, district, street, business } = value;
      void this.show(map, province + city + district + street + business);
    });
    this.destroyRef.onDestroy(() => suggestions.dispose?.());
    // What was typed while the map was still on its way.
    if (input.value) input.dispatchEvent(new Event('input'));
  }

  private async show(map: MapView, text: string): Promise<void> {
    const arrival = this.provider.findPlace(map, text).then((point) => {
      if (point) map.centerAndZoom(point, 20);
    });
    this.arrival = arrival;
    // Whoever waits for it learns that it has failed. After that, the map's middle counts again.
    await arrival.catch(() => undefined);
    if (this.arrival === arrival) this.arrival = undefined;
  }
}

/** The vendor's map finds its middle when it is made, and a page that is still opening has no size. */
function whenSized(element: HTMLElement): Promise<void> {
  return new Promise((resolve) => {
    const observer = new ResizeObserver(([{ contentRect }]) => {
      if (!contentRect.width) return;
      observer.disconnect();
      resolve();
    });
    observer.observe(element);
  });
}
