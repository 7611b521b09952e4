import { afterNextRender, Component, DestroyRef, ElementRef, inject, input, signal } from '@angular/core';
import { MapProvider } from '@app/core/map/map-provider';
import type { MapPoint, MapScript, MapView } from '@app/core/map/map-script';

/** The map vendor's map, once its script has come. Without the script it stays empty and `isReady` false. */
@Component({
  selector: 'map-view',
  template: '',
  styles: `
    :host {
      display: block;
      width: 100%;
      height: 100%;
      background: var(--ion-color-light);
    }
  `,
})
export class MapViewComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly provider = inject(MapProvider);
  private readonly destroyRef = inject(DestroyRef);

  /** Where it opens: longitude and latitude. */
  readonly center = input.required<readonly [number, number]>();
  readonly zoom = input(18);
  /** Marks the place where it opens. */
  readonly hasMarker = input(false);
  readonly isReady = signal(false);
  private script?: MapScript;
  private map?: MapView;

  constructor() {
    afterNextRender(() => void this.build().catch(() => undefined));
  }

  private async build(): Promise<void> {
    const script = (this.script = await this.provider.getBMap());
    await this.whenSized();
    const map = (this.map = new script.Map(this.element));
    const center = new script.Point(...this.center());
    map.centerAndZoom(center, this.zoom());
    map.enableScrollWheelZoom(true);
    if (this.hasMarker()) {
      const size = new script.Size(30, 25);
      const look = { imageSize: size, anchor: new script.Size(15, 25) };
      const icon = new script.Icon('assets/imgs/marker_red_sprite.png', size, look);
      map.addOverlay(new script.Marker(center, { icon }));
    }
    this.isReady.set(true);
  }

  /** The vendor's map finds its middle when it is made, and a page that is still opening has no size. */
  private whenSized(): Promise<void> {
    return new Promise((resolve) => {
      const observer = new ResizeObserver(([{ contentRect }]) => {
        if (!contentRect.width) return;
        observer.disconnect();
        resolve();
      });
      observer.observe(this.element);
    });
  }

  getCenter(): MapPoint | undefined {
    return this.map?.getCenter();
  }

  moveTo({ lng, lat }: MapPoint, zoom = 18): void {
    if (this.script) this.map?.centerAndZoom(new this.script.Point(lng, lat), zoom);
  }

  /** Lets the map propose places for what is typed, and shows the confirmed one. */
  suggestIn(input: HTMLInputElement): void {
    const { script, map } = this;
    if (!script || !map) return;
    const suggestions = new script.Autocomplete({ input, location: map });
    suggestions.addEventListener('onconfirm', ({ item: { value } }) => {
      map.clearOverlays();
      const search = new script.LocalSearch(map, {
        onSearchComplete: () => {
          const point = search.getResults()?.getPoi(0)?.point;
          if (point) map.centerAndZoom(point, 20);
        },
      });
      search.search(value.province + value.city + value.district + value.street + value.business);
    });
    this.destroyRef.onDestroy(() => suggestions.dispose?.());
    // What was typed while the map was still on its way.
    if (input.value) input.dispatchEvent(new Event('input'));
  }
}
