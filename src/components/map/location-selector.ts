/*
 * Shows a map around a given point and turns its middle into a province, city, district, address
 * line and point. Once the map is ready, an effect adds the marker for `readonly` and connects the
 * searchbar with the map's suggestions. `confirm` reads the middle, looks up its address and lets
 * `choose` settle the address line before it leaves with the pick. Without a usable `center`, the
 * map opens at a fixed point and `locate` follows after a second.
 */
import {
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  viewChild,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { navigate } from 'ionicons/icons';
import { PageHeader } from '../page/page-header';
import { SearchNames } from '../page/search-names';
import { Directions } from '@app/core/map/directions';
import { MapProvider } from '@app/core/map/map-provider';
import type { MapAddress, MapPoint } from '@app/core/map/map-script';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { usablePoint, type Destination, type LocationPick } from '@app/domain/map/location-pick';
import { MapViewComponent, type MapMarker } from './map-view';

/** The customer to whom the map can show the way. */
export interface MapCustomer extends Destination {
  mobile?: string | null;
  address?: string | null;
  location_address?: string | null;
}

/**
 * Longitude first, the order that `mark` and the map's `center` expect.
 */
const capital = [116.404, 39.915] as const;

/** Chooses a place on the map, or only shows one. Gives a `LocationPick`: [] for "清除". */
@Component({
  selector: 'location-selector',
  imports: [
    PageHeader,
    IonButton,
    IonContent,
    IonFab,
    IonFabButton,
    IonFooter,
    IonIcon,
    IonSearchbar,
    IonToolbar,
    MapViewComponent,
    SearchNames,
  ],
  templateUrl: './location-selector.html',
  styleUrl: './location-selector.scss',
})
export class LocationSelectorComponent implements OnInit {
  private readonly dialogs = inject(Dialogs);
  protected readonly directions = inject(Directions);
  private readonly provider = inject(MapProvider);
  private readonly toasts = inject(Toasts);
  protected readonly work = new Work();
  readonly leave = injectLeave<LocationPick>();
  protected readonly locateIcon = navigate;

  /** Longitude and latitude of the record. If they are missing, the map moves to the phone's own position. */
  readonly center = input<unknown>();
  readonly customer = input<MapCustomer>();
  readonly readonly = input(false);

  private readonly map = viewChild.required(MapViewComponent);
  private readonly givenCenter = computed(() => usablePoint(this.center()));
  /**
   * The fallback is kept apart from `givenCenter`, so that `ngOnInit` can still tell that no
   * usable point was given.
   */
  protected readonly originCenter = computed(() => this.givenCenter() ?? capital);

  /**
   * Reads the host element instead of the Angular component, because `getInputElement` is called
   * on the element.
   */
  private readonly searchbar = viewChild<IonSearchbar, ElementRef<HTMLIonSearchbarElement>>(IonSearchbar, {
    read: ElementRef,
  });
  private firstLocating?: ReturnType<typeof setTimeout>;

  constructor() {
    effect(async () => {
      // `isReady` is a signal, so the effect runs again when the map has been built. Before that,
      // `addMarkers` and `suggestIn` would return without having added anything.
      if (!this.map().isReady()) return;
      if (this.readonly()) void this.map().addMarkers([this.mark(this.originCenter())]);
      const input = await this.searchbar()?.nativeElement.getInputElement();
      if (input) this.map().suggestIn(input);
    });
    // Keeps a page that closes within the first second from still asking for the position.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.firstLocating));
  }

  ngOnInit(): void {
    if (!this.givenCenter()) this.firstLocating = setTimeout(() => void this.locate(), 1000);
  }

  private mark([longitude, latitude]: readonly [number, number]): MapMarker {
    const picture = 'assets/imgs/marker_red_sprite.png';
    // The anchor is the middle of the picture's bottom edge: half of the width 30 is 15, and 25 is
    // the full height. Without it, `addMarker` would use the centre, [15, 12.5].
    return { longitude, latitude, picture, size: [30, 25], anchor: [15, 25] };
  }

  protected async locate(): Promise<void> {
    const found = await this.work.ask(() => this.provider.getCurrentPosition(), '正在定位...');
    if (found) this.map().moveTo({ lng: found.result.longitude, lat: found.result.latitude });
  }

  /** Takes the middle of the map first, since the map may be moved while the address is looked up. */
  protected async confirm(): Promise<void> {
    // Otherwise the first locating could still start and move the map while the user is
    // confirming.
    clearTimeout(this.firstLocating);
    // `getCenter` needs a map that has been built.
    if (!this.map().isReady()) return this.toasts.show('百度地图加载失败');
    const place = (await this.work.ask(() => this.nameMiddle()))?.result;
    // Without an address or a pick the page stays open, and the user can try again.
    const pick = place?.address && (await this.choose(place.address, place.point));
    if (pick) await this.leave({ value: pick });
  }

  private async nameMiddle() {
    // If a suggestion was chosen just before, this waits until the map has moved to its place.
    const point = await this.map().getCenter();
    return { point, address: await this.provider.getLocation(point.lng, point.lat) };
  }

  /** For a place without a street, the user chooses a place nearby or types the address. */
  private async choose(address: MapAddress, point: MapPoint): Promise<LocationPick | undefined> {
    const { province, city, district, street, streetNumber, business } = address.addressComponents;
    // `at` is the middle of the map, unless a place nearby brings its own point.
    const pick = (line: string, at = point): LocationPick => [province, city, district, line, at];
    // Street "人民路" and number "8" give the line "人民路 8", without a question to the user.
    if (street) return pick(`${street} ${streetNumber}`);
    const places = address.surroundingPois ?? [];
    // With neither a street nor places nearby there is nothing to choose from, so no dialog opens.
    if (!places.length) return pick(business || '无名路');
    // Leaving the text dialog without a text comes back to the list of places.
    for (;;) {
      const titles = places.map(({ title }) => title);
      const { button, choice } = await this.dialogs.askForOne(
        { header: '选择具体地点' },
        titles,
        '手动填写',
        '确定',
      );
      // If no entry was selected, the first place counts. With `choice` 2, title and point both
      // come from `places[2]`.
      if (button === '确定') return pick(places[choice ?? 0].title, places[choice ?? 0].point);
      // Closing the list in another way gives up the pick, and `confirm` doesn't leave.
      if (button !== '手动填写') return undefined;
      const { text } = await this.dialogs.askForText(
        { header: '手动填写', placeholder: '详细地址' },
        '返回',
        '确定',
      );
      // A typed address keeps the middle of the map as its point.
      if (text) return pick(text);
    }
  }
}
