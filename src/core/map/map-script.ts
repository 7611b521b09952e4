/** What we use of the map vendor's web script. */
export interface MapPoint {
  /**
   * `MapProvider` turns these short names into the `longitude` and `latitude` of a `Position`.
   */
  lng: number;
  lat: number;
}

export interface MapAddress {
  addressComponents: {
    province: string;
    city: string;
    district: string;
    street: string;
    streetNumber: string;
    business?: string;
  };
  surroundingPois?: { title: string; point: MapPoint }[];
}

/** The place that a suggestion of the search names. */
export interface MapSuggestion {
  province: string;
  city: string;
  district: string;
  street: string;
  business: string;
}

export interface MapView {
  centerAndZoom(point: MapPoint, zoom: number): void;
  getCenter(): MapPoint;
  enableScrollWheelZoom(isEnabled: boolean): void;
  addEventListener(name: 'dragstart', listener: () => void): void;
  addOverlay(overlay: unknown): void;
  clearOverlays(): void;
}

/**
 * `MapProvider` keeps outlines in this shape in the storage too, so a change here also concerns
 * those saved earlier.
 */
export interface MapBoundary {
  boundaries: string[];
}

export interface MapScript {
  /**
   * `getBMap` takes the script as loaded only when this is set, not as soon as `BMap` exists.
   */
  version?: string;
  Point: new (longitude: number, latitude: number) => MapPoint;
  Geolocation: new () => {
    /**
     * There is no callback for failures. The caller has to read `getStatus()` inside this one, and
     * takes the point only if it is 0.
     */
    getCurrentPosition(
      callback: (result: { point: MapPoint }) => void,
      options: { enableHighAccuracy: boolean },
    ): void;
    getStatus(): number;
  };
  Geocoder: new () => {
    /**
     * `MapProvider` passes a null address on to its caller, but turns a null point from `getPoint`
     * into a rejection.
     */
    getLocation(point: MapPoint, callback: (address: MapAddress | null) => void): void;
    getPoint(address: string, callback: (point: MapPoint | null) => void, city?: string): void;
  };
  Map: new (container: HTMLElement) => MapView;
  Size: new (width: number, height: number) => unknown;
  Icon: new (picture: string, size: unknown, look: { imageSize: unknown; anchor: unknown }) => unknown;
  Marker: new (
    point: MapPoint,
    options: { icon: unknown },
  ) => { addEventListener(name: 'click', listener: () => void): void };
  LocalSearch: new (
    map: MapView,
    options: { onSearchComplete: () => void },
  ) => {
    search(text: string): void;
    getResults(): { getPoi(index: number): { point: MapPoint } | undefined };
  };
  Autocomplete: new (options: { input: HTMLInputElement; location: MapView }) => {
    addEventListener(name: 'onconfirm', listener: (event: { item: { value: MapSuggestion } }) => void): void;
    dispose?(): void;
  };
  Boundary: new () => { get(name: string, callback: (boundary: MapBoundary) => void): void };
}

declare global {
  interface Window {
    /**
     * Optional, since it is undefined until the script has run. This also lets the tests delete
     * it.
     */
    BMap?: MapScript;
  }
}
