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
  /** The pixel of the picture that marks the place. Without it, the middle does. */
  anchor?: readonly [number, number];
  onTap?: () => void;
}

/** Milliseconds for which markers are added without a pause. The phone can react to the user in between. */
const sliceTime = 8;

/** The map vendor's map. It waits for the vendor's script as long as the page is open. */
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

  /** The longitude and latitude at which the map opens. */
  readonly center = input.required<readonly [number, number]>();
  readonly zoom = input(18);
  /** The user has begun to move the map. */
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

  /**
   * Only to be called once `isReady`. If the user has just chosen a suggestion, this waits for its place, and fails if
   * that can't be found.
   */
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

  /** Adds thousands of markers in small groups. Stops when the signal is aborted. */
  async addMarkers(markers: readonly MapMarker[], signal?: AbortSignal): Promise<void> {
    // With 0, the first marker waits for the next frame, so that the map itself is drawn before.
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

  /** Lets the map suggest places for the typed text, and shows the place that the user chooses. */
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
    // Asks for suggestions for what was typed before the map had loaded.
    if (input.value) input.dispatchEvent(new Event('input'));
  }

  private async show(map: MapView, text: string): Promise<void> {
    const arrival = this.provider.findPlace(map, text).then((point) => {
      if (point) map.centerAndZoom(point, 20);
    });
    this.arrival = arrival;
    // `getCenter` reports a failure if it waits for this place. Later calls use the middle of the map again.
    await arrival.catch(() => undefined);
    if (this.arrival === arrival) this.arrival = undefined;
  }
}

/** The vendor's map computes its middle when it is created, but a page that is still opening has no size. */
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
