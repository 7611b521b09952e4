/** What we use of the map vendor's web script. */
export interface MapPoint {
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
  };
}

export interface MapBoundary {
  boundaries: string[];
}

export interface MapScript {
  version?: string;
  Point: new (longitude: number, latitude: number) => MapPoint;
  Geolocation: new () => {
    getCurrentPosition(
      callback: (result: { point: MapPoint }) => void,
      options: { enableHighAccuracy: boolean },
    ): void;
    getStatus(): number;
  };
  Geocoder: new () => {
    getLocation(point: MapPoint, callback: (address: MapAddress | null) => void): void;
    getPoint(address: string, callback: (point: MapPoint | null) => void, city?: string): void;
  };
  Boundary: new () => { get(name: string, callback: (boundary: MapBoundary) => void): void };
}

declare global {
  interface Window {
    BMap?: MapScript;
  }
}
