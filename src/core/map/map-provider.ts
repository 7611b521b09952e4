import { inject, Injectable } from '@angular/core';
import { fromSatellite, type Position } from '@app/domain/map/position';
import { trimBoundary } from '@app/domain/map/boundary';
import { Location } from '@app/phone/location';
import { AppConfig } from '../config/app-config';
import { KeyValueStorage } from '../storage/key-value-storage';
import type { MapAddress, MapBoundary, MapPoint, MapScript, MapView } from './map-script';

const scriptGrace = 2000;
/** In milliseconds. The map vendor's script never reports a lost request. */
const patience = 15_000;
const boundaryStoreKey = 'MAP:BOUNDARY_STORE';
const boundarySavePause = 30_000;

function inTime<Value>(answer: Promise<Value>, failure: string): Promise<Value> {
  const late = new Promise<never>((_, reject) => setTimeout(() => reject(failure), patience));
  return Promise.race([answer, late]);
}

/** Finds positions, addresses and outlines. It draws nothing itself. */
@Injectable({ providedIn: 'root' })
export class MapProvider {
  private readonly location = inject(Location);
  private readonly storage = inject(KeyValueStorage);

  private readonly missing: string[] = [];
  private boundaryStore?: Promise<Record<string, MapBoundary>>;
  private saveBoundaryTimer?: ReturnType<typeof setTimeout>;

  /** Adds the map vendor's script to the page and doesn't wait for it. */
  load(): void {
    const baidu = AppConfig.get('location').baidu;
    if (baidu) this.fetch([baidu.web.script, ...baidu.plugins]);
  }

  private fetch(scripts: readonly string[]): void {
    for (const src of scripts) {
      const script = Object.assign(document.createElement('script'), { src });
      script.onerror = () => {
        script.remove();
        this.missing.push(src);
      };
      document.body.append(script);
    }
  }

  /** Gives the map vendor's script. Waits a moment if it is still loading, and loads it again if that has failed. */
  async getBMap(): Promise<MapScript> {
    this.fetch(this.missing.splice(0));
    if (!window.BMap?.version) await new Promise((resolve) => setTimeout(resolve, scriptGrace));
    return window.BMap?.version ? window.BMap : Promise.reject('百度地图初始化失败');
  }

  /** The phone's position in the map's coordinates, whether the phone or the map vendor's script finds it. */
  getCurrentPosition(): Promise<Position> {
    return inTime(this.locatePhone(), '定位失败');
  }

  private async locatePhone(): Promise<Position> {
    if (this.location.isPresent) return fromSatellite(await this.location.getCurrentPosition());
    const map = await this.getBMap();
    return new Promise((resolve, reject) => {
      const geolocation = new map.Geolocation();
      geolocation.getCurrentPosition(
        (result) => {
          if (geolocation.getStatus() === 0)
            resolve({ longitude: result.point.lng, latitude: result.point.lat });
          else reject('定位失败');
        },
        { enableHighAccuracy: true },
      );
    });
  }

  async getLocation(longitude: number, latitude: number): Promise<MapAddress | null> {
    const map = await this.getBMap();
    const address = new Promise<MapAddress | null>((resolve) =>
      new map.Geocoder().getLocation(new map.Point(longitude, latitude), resolve),
    );
    return inTime(address, '地址查询失败');
  }

  async getPoint(address: string, city?: string): Promise<Position> {
    const map = await this.getBMap();
    const answer = new Promise<MapPoint | null>((resolve) =>
      new map.Geocoder().getPoint(address, resolve, city),
    );
    const point = await inTime(answer, '地址查询失败');
    return point ? { longitude: point.lng, latitude: point.lat } : Promise.reject('地址查询失败');
  }

  /** The first place that the map's search finds for a text. */
  async findPlace(map: MapView, text: string): Promise<MapPoint | undefined> {
    const script = await this.getBMap();
    const place = new Promise<MapPoint | undefined>((resolve) => {
      const search = new script.LocalSearch(map, {
        onSearchComplete: () => resolve(search.getResults()?.getPoi(0)?.point),
      });
      search.search(text);
    });
    return inTime(place, '地址查询失败');
  }

  /** A province's outline. Each is fetched once and kept across restarts. */
  async getBoundary(province: string): Promise<MapBoundary> {
    this.boundaryStore ??= this.storage
      .getItem<Record<string, MapBoundary>>(boundaryStoreKey)
      .catch(() => ({}));
    const store = await this.boundaryStore;
    if (!store[province]) {
      const map = await this.getBMap();
      const outline = await new Promise<MapBoundary>((resolve) => new map.Boundary().get(province, resolve));
      store[province] = { boundaries: trimBoundary(province, outline.boundaries) };
      clearTimeout(this.saveBoundaryTimer);
      this.saveBoundaryTimer = setTimeout(
        () => void this.storage.setItem(boundaryStoreKey, store).catch(() => undefined),
        boundarySavePause,
      );
    }
    return store[province];
  }
}
