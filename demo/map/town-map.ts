import { Watched } from './events';
import { LatLng, LatLngBounds, type Place, Point, literal, project, unproject } from './geometry';
import { type Ground, drawGround } from './ground';

interface MapOptions extends Omit<google.maps.MapOptions, 'center'> {
  center?: Place;
}

/** Object on the map that is drawn again whenever the map moves. */
export interface Layer {
  draw(): void;
  remove(): void;
}

const html = (tag: string, style: string, parent: Element) => {
  const element = document.createElement(tag);
  element.style.cssText = style;
  parent.append(element);
  return element;
};

const cover = 'position:absolute;inset:0;width:100%;height:100%;';
const button =
  'display:block;width:40px;height:40px;border:0;background:#fff;color:#666;font:600 22px system-ui;cursor:pointer';

/** Map of an invented town, which needs no external service. */
export class TownMap extends Watched {
  static ground: Ground;

  readonly shapes: SVGSVGElement;
  readonly pins: HTMLElement;
  private readonly root: HTMLElement;
  private readonly canvas: HTMLCanvasElement;
  private readonly buttons: HTMLElement;
  private readonly layers = new Set<Layer>();
  private options: MapOptions = {};
  private center = { lat: 0, lng: 0 };
  private zoom = 12;
  private frame = 0;
  private idle = 0;

  constructor(
    private readonly element: HTMLElement,
    options: MapOptions = {},
  ) {
    super();
    element.replaceChildren();
    this.root = html('div', `${cover}overflow:hidden;touch-action:none;user-select:none;cursor:grab`, element);
    if (getComputedStyle(element).position === 'static') element.style.position = 'relative';
    this.root.tabIndex = 0;
    this.root.setAttribute('role', 'region');
    this.root.setAttribute('aria-label', 'Map');
    this.canvas = html('canvas', cover, this.root) as HTMLCanvasElement;
    this.shapes = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
    this.shapes.style.cssText = `${cover}pointer-events:none`;
    this.root.append(this.shapes);
    this.pins = html('div', `${cover}pointer-events:none`, this.root);
    this.buttons = html('div', 'position:absolute;right:10px;top:10px;box-shadow:0 1px 4px #0004', this.root);
    for (const [name, text, step] of [
      ['Zoom in', '+', 1],
      ['Zoom out', '−', -1],
    ] as const) {
      const one = html('button', button, this.buttons) as HTMLButtonElement;
      Object.assign(one, { type: 'button', textContent: text, ariaLabel: name });
      one.onclick = () => this.setZoom(this.zoom + step);
    }
    this.listen();
    this.setOptions(options);
    new ResizeObserver(() => this.redraw()).observe(element);
  }

  getDiv = () => this.element;
  getCenter = () => new LatLng(this.center);
  getZoom = () => this.zoom;

  getBounds() {
    const { clientWidth, clientHeight } = this.root;
    return new LatLngBounds(
      ...[new Point(0, clientHeight), new Point(clientWidth, 0)].map(point => this.placeAt(point)),
    );
  }

  setOptions(options: MapOptions) {
    this.options = { ...this.options, ...options };
    this.buttons.hidden = !this.options.zoomControl;
    if (options.center) this.center = literal(options.center);
    if (typeof options.zoom === 'number') this.setZoom(options.zoom);
    this.redraw();
  }

  setCenter(place: Place) {
    this.center = literal(place);
    this.emit('center_changed');
    this.redraw();
  }

  panTo = (place: Place) => this.setCenter(place);

  setZoom(zoom: number) {
    const next = Math.min(21, Math.max(9, Math.round(zoom)));
    if (next === this.zoom) return;
    this.zoom = next;
    this.emit('zoom_changed');
    this.redraw();
  }

  fitBounds(bounds: LatLngBounds) {
    this.center = bounds.getCenter().toJSON();
    const [a, b] = [bounds.getSouthWest(), bounds.getNorthEast()].map(corner => project(corner.toJSON(), 0));
    const { clientWidth, clientHeight } = this.root;
    const room = Math.min(clientWidth / Math.abs(b.x - a.x), clientHeight / Math.abs(b.y - a.y));
    this.setZoom(Math.floor(Math.log2(room)));
    this.redraw();
  }

  add(layer: Layer) {
    this.layers.add(layer);
    this.redraw();
  }

  delete(layer: Layer) {
    this.layers.delete(layer);
    layer.remove();
  }

  /** Returns the pixel of a position, relative to the map's upper left corner. */
  pixelOf = (place: google.maps.LatLngLiteral) => {
    const [middle, point] = [project(this.center, this.zoom), project(place, this.zoom)];
    const { clientWidth, clientHeight } = this.root;
    return new Point(point.x - middle.x + clientWidth / 2, point.y - middle.y + clientHeight / 2);
  };

  placeAt({ x, y }: Point) {
    const middle = project(this.center, this.zoom);
    const { clientWidth, clientHeight } = this.root;
    return unproject(new Point(middle.x + x - clientWidth / 2, middle.y + y - clientHeight / 2), this.zoom);
  }

  /** Returns the position under the pointer. */
  placeUnder({ clientX, clientY }: { clientX: number; clientY: number }) {
    const { left, top } = this.root.getBoundingClientRect();
    return this.placeAt(new Point(clientX - left, clientY - top));
  }

  private redraw() {
    cancelAnimationFrame(this.frame);
    this.frame = requestAnimationFrame(() => this.draw());
    clearTimeout(this.idle);
    this.idle = window.setTimeout(() => this.emit('idle'), 100);
  }

  private draw() {
    const { clientWidth: width, clientHeight: height } = this.root;
    const { canvas, options, zoom } = this;
    const pen = canvas.getContext('2d');
    if (!pen || !width) return;
    Object.assign(canvas, { width: width * devicePixelRatio, height: height * devicePixelRatio });
    pen.scale(devicePixelRatio, devicePixelRatio);
    const dark = JSON.stringify(options.styles ?? '').includes('#212121');
    const view = { zoom, width, height, at: this.pixelOf, corner: this.placeAt(new Point(0, 0)) };
    drawGround(pen, TownMap.ground, view, dark);
    this.layers.forEach(layer => layer.draw());
    this.emit('bounds_changed');
  }

  private listen() {
    const { root } = this;
    let last: PointerEvent | undefined;
    let moving = false;
    root.addEventListener('pointerdown', event => {
      if (this.options.draggable !== false && !(event.target as Element).closest('button')) last = event;
    });
    root.addEventListener('pointermove', event => {
      if (!last || (!moving && Math.hypot(event.clientX - last.clientX, event.clientY - last.clientY) < 4)) return;
      if (!moving) {
        root.setPointerCapture(event.pointerId);
        this.emit('dragstart');
      }
      moving = true;
      const middle = this.pixelOf(this.center);
      const move = new Point(middle.x - event.clientX + last.clientX, middle.y - event.clientY + last.clientY);
      this.setCenter(this.placeAt(move));
      this.emit('drag');
      last = event;
    });
    const end = () => {
      if (moving) this.emit('dragend');
      moving = false;
      last = undefined;
    };
    root.addEventListener('pointerup', end);
    root.addEventListener('pointercancel', end);
    root.addEventListener('click', event => this.emit('click', { latLng: new LatLng(this.placeUnder(event)) }));
    root.addEventListener('dblclick', () => {
      if (!this.options.disableDoubleClickZoom) this.setZoom(this.zoom + 1);
    });
    root.addEventListener(
      'wheel',
      event => {
        if (this.options.scrollwheel === false) return;
        event.preventDefault();
        this.setZoom(this.zoom - Math.sign(event.deltaY));
      },
      { passive: false },
    );
    root.addEventListener('keydown', event => {
      const move = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] }[event.key];
      if (event.target !== root || !move) return;
      event.preventDefault();
      const middle = this.pixelOf(this.center);
      this.emit('dragstart');
      this.setCenter(this.placeAt(new Point(middle.x + move[0] * 80, middle.y + move[1] * 80)));
      this.emit('dragend');
    });
  }
}
