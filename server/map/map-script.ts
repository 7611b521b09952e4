/* Runs in the browser in place of the map vendor's script, and offers what the application uses of it. */
export {};

interface MapPoint {
  lng: number;
  lat: number;
}

interface Region {
  name: string;
  center: [number, number];
  rings: [number, number][][];
}

interface Place {
  province: string;
  city: string;
  district: string;
  center: [number, number];
}

const service = new URL('.', (document.querySelector('script[src*="/map/script"]') as HTMLScriptElement).src);

async function ask<Answer>(name: string, parameters: Record<string, string>): Promise<Answer> {
  return (await fetch(`${new URL(name, service)}?${new URLSearchParams(parameters)}`)).json();
}

class Point implements MapPoint {
  constructor(
    readonly lng: number,
    readonly lat: number,
  ) {}
}

class Size {
  constructor(
    readonly width: number,
    readonly height: number,
  ) {}
}

class Icon {
  constructor(
    readonly url: string,
    readonly size: Size,
  ) {}
}

class Marker {
  constructor(
    readonly point: MapPoint,
    readonly options: { icon: Icon },
  ) {}
}

/** A canvas that can be dragged and zoomed. */
class Map {
  private readonly canvas = document.createElement('canvas');
  private readonly listeners: Record<string, (() => void)[]> = {};
  private center: MapPoint = new Point(116.404, 39.915);
  private zoom = 18;
  private regions: Region[] = [];
  private markers: { marker: Marker; picture: HTMLImageElement }[] = [];

  constructor(private readonly container: HTMLElement) {
    this.canvas.style.cssText = 'display:block;width:100%;height:100%;touch-action:none;cursor:grab';
    container.replaceChildren(this.canvas);
    new ResizeObserver(() => this.draw()).observe(container);
    this.canvas.onpointerdown = (event) => {
      this.canvas.setPointerCapture(event.pointerId);
      this.canvas.onpointermove = (move) => this.shift(-move.movementX, -move.movementY);
    };
    this.canvas.onpointerup = () => {
      this.canvas.onpointermove = null;
      void this.load();
      for (const listener of this.listeners['dragend'] ?? []) listener();
    };
  }

  addEventListener(name: string, listener: () => void): void {
    (this.listeners[name] ??= []).push(listener);
  }

  centerAndZoom(point: MapPoint, zoom: number): void {
    this.center = point;
    this.zoom = zoom;
    this.draw();
    void this.load();
  }

  getCenter(): MapPoint {
    return this.center;
  }

  enableScrollWheelZoom(): void {
    this.canvas.onwheel = (event) => {
      event.preventDefault();
      this.centerAndZoom(this.center, Math.min(20, Math.max(4, this.zoom - Math.sign(event.deltaY))));
    };
  }

  addOverlay(marker: Marker): void {
    const picture = new Image();
    picture.onload = () => this.draw();
    picture.src = marker.options.icon.url;
    this.markers.push({ marker, picture });
  }

  clearOverlays(): void {
    this.markers = [];
    this.draw();
  }

  /** Degrees for each pixel; zoom 18 shows a metre in each. */
  private get scale(): { x: number; y: number } {
    const y = 2 ** (18 - this.zoom) / 111_000;
    return { x: y / Math.cos((this.center.lat * Math.PI) / 180), y };
  }

  private shift(x: number, y: number): void {
    const { scale, center } = this;
    this.center = new Point(center.lng + x * scale.x, center.lat - y * scale.y);
    this.draw();
  }

  private async load(): Promise<void> {
    const { center, scale, container } = this;
    const [width, height] = [container.clientWidth * scale.x, container.clientHeight * scale.y];
    const section = [center.lng - width, center.lat - height, center.lng + width, center.lat + height];
    this.regions = await ask<Region[]>('outlines', { section: section.join(',') });
    this.draw();
  }

  private draw(): void {
    const { canvas, container, center, scale, regions } = this;
    const [width, height] = [container.clientWidth, container.clientHeight];
    canvas.width = width * devicePixelRatio;
    canvas.height = height * devicePixelRatio;
    const paint = canvas.getContext('2d')!;
    paint.scale(devicePixelRatio, devicePixelRatio);
    const place = ([lng, lat]: [number, number]): [number, number] => [
      width / 2 + (lng - center.lng) / scale.x,
      height / 2 - (lat - center.lat) / scale.y,
    ];

    paint.fillStyle = '#eef1f4';
    paint.fillRect(0, 0, width, height);
    this.drawStreets(paint, width, height);
    paint.strokeStyle = '#7f93ab';
    paint.fillStyle = '#445266';
    paint.font = '14px sans-serif';
    paint.textAlign = 'center';
    for (const { name, rings, center } of regions) {
      paint.beginPath();
      for (const ring of rings) {
        ring.forEach((point, index) => paint[index ? 'lineTo' : 'moveTo'](...place(point)));
        paint.closePath();
      }
      paint.stroke();
      paint.fillText(name, ...place(center));
    }
    for (const { marker, picture } of this.markers) {
      const [x, y] = place([marker.point.lng, marker.point.lat]);
      const { width, height } = marker.options.icon.size;
      if (picture.complete) paint.drawImage(picture, x - width / 2, y - height, width, height);
    }
  }

  /** A grid that moves with the map, where the outlines are too far apart to show that it does. */
  private drawStreets(paint: CanvasRenderingContext2D, width: number, height: number): void {
    const { center, scale, zoom } = this;
    if (zoom < 14) return;
    const [columns, rows] = [0.002 / scale.x, 0.002 / scale.y];
    paint.strokeStyle = '#fff';
    paint.lineWidth = 6;
    paint.beginPath();
    for (let x = rest(width / 2 - center.lng / scale.x, columns); x < width; x += columns) {
      paint.moveTo(x, 0);
      paint.lineTo(x, height);
    }
    for (let y = rest(height / 2 + center.lat / scale.y, rows); y < height; y += rows) {
      paint.moveTo(0, y);
      paint.lineTo(width, y);
    }
    paint.stroke();
    paint.lineWidth = 1;
  }
}

function rest(value: number, step: number): number {
  return ((value % step) + step) % step;
}

/** The phone always stands at the same place. */
class Geolocation {
  getCurrentPosition(callback: (result: { point: MapPoint }) => void): void {
    setTimeout(() => callback({ point: new Point(117.184, 34.262) }), 1000);
  }

  getStatus(): number {
    return 0;
  }
}

class Geocoder {
  getLocation({ lng, lat }: MapPoint, callback: (address: unknown) => void): void {
    void ask('address', { point: `${lng},${lat}` }).then(callback);
  }

  getPoint(address: string, callback: (point: MapPoint | null) => void, city = ''): void {
    void findPoint(address.startsWith(city) ? address : `${city} ${address}`).then(callback);
  }
}

async function findPoint(text: string): Promise<MapPoint | null> {
  const [place] = await ask<Place[]>('search', { text });
  return place ? new Point(...place.center) : null;
}

class LocalSearch {
  private point: MapPoint | null = null;

  constructor(
    _map: Map,
    private readonly options: { onSearchComplete: () => void },
  ) {}

  search(text: string): void {
    void findPoint(text).then((point) => {
      this.point = point;
      this.options.onSearchComplete();
    });
  }

  getResults() {
    return { getPoi: () => (this.point ? { point: this.point } : undefined) };
  }
}

/** Suggestions beneath a text input. */
class Autocomplete {
  private readonly list = document.createElement('div');
  private confirm?: (event: unknown) => void;

  constructor({ input }: { input: HTMLInputElement }) {
    this.list.className = 'tangram-suggestion-main';
    this.list.style.cssText = 'position:fixed;overflow:auto;max-height:50vh;background:#fff;font-size:15px';
    document.body.append(this.list);
    input.addEventListener('input', () => void this.suggest(input));
  }

  addEventListener(_name: 'onconfirm', listener: (event: unknown) => void): void {
    this.confirm = listener;
  }

  dispose(): void {
    this.list.remove();
  }

  private async suggest(input: HTMLInputElement): Promise<void> {
    const { left, bottom, width } = input.getBoundingClientRect();
    Object.assign(this.list.style, { left: `${left}px`, top: `${bottom}px`, width: `${width}px` });
    const places = input.value ? await ask<Place[]>('search', { text: input.value }) : [];
    this.list.replaceChildren(
      ...places.map(({ province, city, district }) => {
        const row = document.createElement('button');
        row.textContent = province + city + district;
        row.style.cssText = 'display:block;width:100%;padding:12px;background:none;text-align:start';
        row.onclick = () => {
          this.list.replaceChildren();
          input.value = row.textContent ?? '';
          this.confirm?.({ item: { value: { province, city, district, street: '', business: '' } } });
        };
        return row;
      }),
    );
  }
}

class Boundary {
  get(name: string, callback: (boundary: { boundaries: string[] }) => void): void {
    void ask<string[]>('boundary', { text: name }).then((boundaries) => callback({ boundaries }));
  }
}

Object.assign(window, {
  BMap: {
    version: 'stand-in',
    Autocomplete,
    Boundary,
    Geocoder,
    Geolocation,
    Icon,
    LocalSearch,
    Map,
    Marker,
    Point,
    Size,
  },
});
