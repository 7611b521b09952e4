/* Runs in the browser in place of the map vendor's script, and offers what the application uses of it. */
export {};

interface MapPoint {
  lng: number;
  lat: number;
}

/**
 * An outline as the server sends it. Points are pairs of longitude and latitude, and one region
 * can have several rings.
 */
interface Region {
  name: string;
  center: [number, number];
  rings: [number, number][][];
}

/**
 * The district is empty for a county that stands as its own city.
 */
interface Place {
  province: string;
  city: string;
  district: string;
  center: [number, number];
}

/**
 * Requests go to the folder that this script came from: a source ending in /map/script gives
 * /map/, so a search asks /map/search. The script element must be in the document when this line
 * runs.
 */
const service = new URL('.', (document.querySelector('script[src*="/map/script"]') as HTMLScriptElement).src);

/**
 * The answer is cast to the expected type without a check. An answer without JSON, such as the
 * empty 404, rejects the promise.
 */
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
  readonly anchor: Size;

  /**
   * The anchor is the spot of the picture, counted from its top left corner, that lies on the
   * marker's point. By default it is the middle: 10, 15 for a picture of 20 by 30.
   */
  constructor(
    readonly url: string,
    readonly size: Size,
    { anchor = new Size(size.width / 2, size.height / 2) }: { anchor?: Size } = {},
  ) {
    this.anchor = anchor;
  }
}

class Marker {
  readonly icon: Icon;
  private readonly listeners: (() => void)[] = [];

  constructor(
    readonly point: MapPoint,
    { icon }: { icon: Icon },
  ) {
    this.icon = icon;
  }

  addEventListener(_name: 'click', listener: () => void): void {
    this.listeners.push(listener);
  }

  /**
   * Called by the map when a finger is lifted from the marker without a drag.
   */
  tap(): void {
    for (const listener of this.listeners) listener();
  }
}

type Placer = (point: [number, number]) => [number, number];

/** Pixels that a finger may move during a tap. */
const tapTolerance = 6;

/** A map on a canvas that can be dragged and zoomed, with markers that can be tapped. */
class Map {
  private readonly canvas = document.createElement('canvas');
  private readonly listeners: Record<string, (() => void)[]> = {};
  private readonly pictures: Record<string, HTMLImageElement> = {};
  /**
   * The latest event of each pointer that is down, by pointer id. The next movement is measured
   * from it.
   */
  private readonly fingers: Record<number, PointerEvent> = {};
  private center: MapPoint = new Point(116.404, 39.915);
  private zoom = 18;
  private regions: Region[] = [];
  private markers: Marker[] = [];
  /**
   * The id of the requested animation frame, or 0 while none is pending.
   */
  private nextFrame = 0;
  /** How many markers the canvas shows already; undefined when all must be drawn again. */
  private drawnMarkers?: number;
  /**
   * Spots covered since the ground was last drawn. They must be cleared together with the ground,
   * or markers would be missing from the new picture.
   */
  private readonly takenSpots = new Set<number>();
  private isDragged = false;

  constructor(private readonly container: HTMLElement) {
    const { canvas } = this;
    canvas.style.cssText = 'display:block;width:100%;height:100%;touch-action:none;cursor:grab';
    container.replaceChildren(canvas);
    // The observer also reports once when it starts, which brings about the first drawing.
    new ResizeObserver(() => this.redraw()).observe(container);
    canvas.onpointerdown = (event) => {
      // With the capture, the canvas still gets the events of a finger that leaves it, so its
      // entry in the fingers is removed at the end.
      canvas.setPointerCapture(event.pointerId);
      // Only the first finger starts a new gesture. A second one must not turn a drag that is
      // under way back into a possible tap.
      if (!Object.keys(this.fingers).length) this.isDragged = false;
      this.fingers[event.pointerId] = event;
    };
    canvas.onpointermove = (event) => this.drag(event);
    canvas.onpointerup = canvas.onpointercancel = (event) => this.release(event);
  }

  addEventListener(name: string, listener: () => void): void {
    (this.listeners[name] ??= []).push(listener);
  }

  private report(name: 'dragstart' | 'dragend'): void {
    for (const listener of this.listeners[name] ?? []) listener();
  }

  /**
   * Draws at once with the outlines already there, and again when those for the new section have
   * arrived.
   */
  centerAndZoom(point: MapPoint, zoom: number): void {
    this.center = point;
    this.setZoom(zoom);
    this.redraw();
    void this.load();
  }

  private setZoom(zoom: number): void {
    this.zoom = Math.min(20, Math.max(4, zoom));
  }

  getCenter(): MapPoint {
    return this.center;
  }

  enableScrollWheelZoom(): void {
    this.canvas.onwheel = (event) => {
      event.preventDefault();
      // Each wheel event changes the zoom by one level around the centre of the map, not around
      // the mouse pointer. Scrolling down zooms out.
      this.centerAndZoom(this.center, this.zoom - Math.sign(event.deltaY));
    };
  }

  addOverlay(marker: Marker): void {
    const { url } = marker.icon;
    // Markers with the same address share one picture. Those added before it has loaded are
    // skipped by the drawing, so its arrival must cause a whole redraw.
    if (!this.pictures[url]) {
      const picture = (this.pictures[url] = new Image());
      picture.onload = () => this.redraw();
      picture.src = url;
    }
    this.markers.push(marker);
    this.redraw(false);
  }

  clearOverlays(): void {
    this.markers = [];
    this.redraw();
  }

  private drag(event: PointerEvent): void {
    // A mouse also moves without a pressed button; such events have no entry and are ignored.
    const before = this.fingers[event.pointerId];
    if (!before) return;
    const [x, y] = [event.offsetX - before.offsetX, event.offsetY - before.offsetY];
    if (!this.isDragged) {
      // Returns without storing the event, so slow movements add up from where the finger went
      // down until they reach the tolerance.
      if (Math.hypot(x, y) < tapTolerance) return;
      this.isDragged = true;
      this.report('dragstart');
    }
    const other = Object.values(this.fingers).find(({ pointerId }) => pointerId !== event.pointerId);
    // Twice the distance between two fingers is one zoom level more: from 100 to 200 pixels,
    // log2(2) = 1.
    if (other) this.setZoom(this.zoom + Math.log2(distance(event, other) / distance(before, other)));
    // Must be read after the zoom is set, because the scale depends on it.
    const { scale, center } = this;
    // The centre moves against the finger, so the ground follows it. Pixels count downwards but
    // latitudes upwards, hence the different signs.
    this.center = new Point(center.lng - x * scale.x, center.lat + y * scale.y);
    this.fingers[event.pointerId] = event;
    this.redraw();
  }

  private release(event: PointerEvent): void {
    delete this.fingers[event.pointerId];
    if (this.isDragged) {
      // Outlines are fetched when a finger is lifted, not on each movement; until then the old
      // ones are moved along.
      void this.load();
      this.report('dragend');
    } else if (event.type === 'pointerup') {
      this.markerAt(event.offsetX, event.offsetY)?.tap();
    }
  }

  /** The topmost marker at a point: the last one that was added. */
  private markerAt(x: number, y: number): Marker | undefined {
    const place = this.placer();
    const isHit = (marker: Marker) => {
      const [left, top, width, height] = boxOf(marker, place);
      return x >= left && x <= left + width && y >= top && y <= top + height;
    };
    return this.markers.filter(isHit).at(-1);
  }

  /** Degrees for each pixel; zoom 18 shows a metre in each. */
  private get scale(): { x: number; y: number } {
    // Each level less doubles the degrees: zoom 17 shows two metres in a pixel. Degrees of
    // longitude shrink towards the poles, so at latitude 60, where the cosine is 0.5, a pixel
    // spans twice as many of them.
    const y = 2 ** (18 - this.zoom) / 111_000;
    return { x: y / Math.cos((this.center.lat * Math.PI) / 180), y };
  }

  private async load(): Promise<void> {
    const { center, scale, container } = this;
    const [width, height] = [container.clientWidth * scale.x, container.clientHeight * scale.y];
    // Reaches a full width and height from the centre to each side, twice what is visible, so that
    // a drag by up to half a screen still finds outlines.
    const section = [center.lng - width, center.lat - height, center.lng + width, center.lat + height];
    this.regions = await ask<Region[]>('outlines', { section: section.join(',') });
    this.redraw();
  }

  /** Returns a function that converts points of the map into pixels of the canvas. */
  private placer(): Placer {
    // Centre and scale are fixed when the function is made, so a new one is needed after the map
    // has moved.
    const { center, scale, container } = this;
    const [x, y] = [container.clientWidth / 2, container.clientHeight / 2];
    return ([lng, lat]) => [x + (lng - center.lng) / scale.x, y - (lat - center.lat) / scale.y];
  }

  /**
   * Draws once in the next frame, however many markers are added until then. Without `isWhole`, only new markers are
   * drawn.
   */
  private redraw(isWhole = true): void {
    // A whole drawing that was asked for isn't lost if a marker is added before the frame, since
    // the field stays undefined until then.
    if (isWhole) this.drawnMarkers = undefined;
    this.nextFrame ||= requestAnimationFrame(() => {
      this.nextFrame = 0;
      this.draw();
    });
  }

  private draw(): void {
    const paint = this.canvas.getContext('2d')!;
    const place = this.placer();
    if (this.drawnMarkers === undefined) {
      this.drawGround(paint, place);
      this.takenSpots.clear();
    }
    // While the count is undefined, slice returns all markers; otherwise it returns those added
    // since the last drawing.
    for (const marker of this.markers.slice(this.drawnMarkers)) {
      const picture = this.pictures[marker.icon.url];
      const box = boxOf(marker, place);
      // Most of thousands of markers in a county would cover each other, so each spot is drawn once.
      const spot = (Math.round(box[1]) * 10_000 + Math.round(box[0])) * 100 + box[2];
      // The spot combines top, left and width: a box at 12, 30 with width 20 gives 30001220.
      // Pictures that are still loading or broken don't take a spot, so they can't hide a marker
      // that can be drawn.
      if (this.takenSpots.has(spot) || !picture.complete || !picture.naturalWidth) continue;
      this.takenSpots.add(spot);
      paint.drawImage(picture, ...box);
    }
    this.drawnMarkers = this.markers.length;
  }

  private drawGround(paint: CanvasRenderingContext2D, place: Placer): void {
    const { canvas, container } = this;
    const [width, height] = [container.clientWidth, container.clientHeight];
    const [columns, rows] = [width, height].map((length) => Math.round(length * devicePixelRatio));
    // Setting the size clears a canvas and allocates it anew, even when the size is the same.
    if (canvas.width !== columns || canvas.height !== rows)
      Object.assign(canvas, { width: columns, height: rows });
    // Lets the rest of the drawing count in CSS pixels on sharp screens too. It must follow the
    // change of size, which resets the transformation.
    paint.setTransform(devicePixelRatio, 0, 0, devicePixelRatio, 0, 0);
    paint.fillStyle = '#eef1f4';
    paint.fillRect(0, 0, width, height);
    this.drawStreets(paint, width, height);
    paint.strokeStyle = '#7f93ab';
    paint.fillStyle = '#445266';
    paint.font = '14px sans-serif';
    paint.textAlign = 'center';
    for (const { name, rings, center } of this.regions) {
      paint.beginPath();
      for (const ring of rings) {
        ring.forEach((point, index) => paint[index ? 'lineTo' : 'moveTo'](...place(point)));
        paint.closePath();
      }
      paint.stroke();
      paint.fillText(name, ...place(center));
    }
  }

  /** A grid of streets that moves with the map. Zoomed in, region outlines alone wouldn't show the movement. */
  private drawStreets(paint: CanvasRenderingContext2D, width: number, height: number): void {
    const { center, scale, zoom } = this;
    // Streets lie 0.002 degrees apart, about 222 metres. That is 222 pixels at zoom 18 but only 14
    // at zoom 14, hardly more than twice the width of a line.
    if (zoom < 14) return;
    const [columns, rows] = [0.002 / scale.x, 0.002 / scale.y];
    paint.strokeStyle = '#fff';
    paint.lineWidth = 6;
    paint.beginPath();
    // Starts from the pixel where longitude 0 would lie and reduces it to the first street within
    // the canvas. So streets keep their places on the ground while the map moves.
    for (let x = rest(width / 2 - center.lng / scale.x, columns); x < width; x += columns) {
      paint.moveTo(x, 0);
      paint.lineTo(x, height);
    }
    for (let y = rest(height / 2 + center.lat / scale.y, rows); y < height; y += rows) {
      paint.moveTo(0, y);
      paint.lineTo(width, y);
    }
    paint.stroke();
    // The region outlines are drawn next and need the thin line again.
    paint.lineWidth = 1;
  }
}

/**
 * Left, top, width and height in pixels. Drawing and tapping both use it, so a marker reacts
 * exactly where its picture lies.
 */
function boxOf({ point, icon: { size, anchor } }: Marker, place: Placer): [number, number, number, number] {
  const [x, y] = place([point.lng, point.lat]);
  return [x - anchor.width, y - anchor.height, size.width, size.height];
}

function distance(a: PointerEvent, b: PointerEvent): number {
  return Math.hypot(a.offsetX - b.offsetX, a.offsetY - b.offsetY);
}

/**
 * The remainder as a number from 0 up to the step, also for negative values, where % alone keeps
 * the sign: rest(-3, 10) is 7.
 */
function rest(value: number, step: number): number {
  return ((value % step) + step) % step;
}

/** The position of the browser, or a fixed one among the customers if it gives none. */
class Geolocation {
  getCurrentPosition(callback: (result: { point: MapPoint }) => void): void {
    // The callback gets a point in either case; after a refusal or a timeout it comes a second
    // later.
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => callback({ point: new Point(coords.longitude, coords.latitude) }),
      () => setTimeout(() => callback({ point: new Point(117.184, 34.262) }), 1000),
      { timeout: 5000 },
    );
  }

  getStatus(): number {
    return 0;
  }
}

class Geocoder {
  getLocation({ lng, lat }: MapPoint, callback: (address: unknown) => void): void {
    void ask('address', { point: `${lng},${lat}` }).then(callback);
  }

  /**
   * The city goes before an address that doesn't start with it, as a separate word that the search
   * must find too. This tells apart districts of the same name in different cities. The callback
   * gets null if nothing is found.
   */
  getPoint(address: string, callback: (point: MapPoint | null) => void, city = ''): void {
    void findPoint(address.startsWith(city) ? address : `${city} ${address}`).then(callback);
  }
}

async function findPoint(text: string): Promise<MapPoint | null> {
  // The server sorts the best match to the front, so the first place is enough.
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

  /**
   * The result is valid once onSearchComplete has been called. Without a match, getPoi returns
   * undefined.
   */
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
    // The list hangs on the body, not beside the input, so it outlives the input's page until
    // dispose is called.
    document.body.append(this.list);
    input.addEventListener('input', () => void this.suggest(input));
  }

  addEventListener(_name: 'onconfirm', listener: (event: unknown) => void): void {
    // Holds one listener; a later one replaces it.
    this.confirm = listener;
  }

  dispose(): void {
    this.list.remove();
  }

  private async suggest(input: HTMLInputElement): Promise<void> {
    // Measured at each input, since the list has a fixed position and doesn't follow the field by
    // itself.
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
          // Setting the value in code triggers no input event, so the emptied list isn't filled
          // again.
          input.value = row.textContent ?? '';
          this.confirm?.({ item: { value: { province, city, district, street: '', business: '' } } });
        };
        return row;
      }),
    );
  }
}

class Boundary {
  /**
   * Passes on one string for each ring, with points like "lng, lat" separated by semicolons, or an
   * empty list for an unknown name.
   */
  get(name: string, callback: (boundary: { boundaries: string[] }) => void): void {
    void ask<string[]>('boundary', { text: name }).then((boundaries) => callback({ boundaries }));
  }
}

// The script runs inside a function, so the page reaches these classes only through this global.
// Map is the class above, which hides the language's own Map in this script.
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
