import { Emitter } from './events';
import { LatLng, LatLngBounds, type Position, Point, toLiteral, project, unproject } from './geometry';
import { type Ground, drawGround } from './ground';

interface MapOptions extends Omit<google.maps.MapOptions, 'center'> {
  center?: Position;
}

/** Object on the map that is drawn again whenever the map moves. */
export interface Layer {
  draw(): void;
  remove(): void;
}

const appendElement = (tag: string, style: string, parent: Element) => {
  const element = document.createElement(tag);
  element.style.cssText = style;
  parent.append(element);
  return element;
};

const coverStyle = 'position:absolute;inset:0;width:100%;height:100%;';
const buttonStyle =
  'display:block;width:40px;height:40px;border:0;background:#fff;color:#666;font:600 22px system-ui;cursor:pointer';

/** Map of an invented town, which needs no external service. */
export class TownMap extends Emitter {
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
  private animationFrame = 0;
  private idleTimer = 0;

  constructor(element: HTMLElement, options: MapOptions = {}) {
    super();
    element.replaceChildren();
    this.root = appendElement(
      'div',
      `${coverStyle}overflow:hidden;touch-action:none;user-select:none;cursor:grab`,
      element,
    );
    if (getComputedStyle(element).position === 'static') element.style.position = 'relative';
    this.root.tabIndex = 0;
    this.root.setAttribute('role', 'region');
    this.root.setAttribute('aria-label', 'Map');
    this.canvas = appendElement('canvas', coverStyle, this.root) as HTMLCanvasElement;
    this.shapes = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
    this.shapes.style.cssText = `${coverStyle}pointer-events:none`;
    this.root.append(this.shapes);
    this.pins = appendElement('div', `${coverStyle}pointer-events:none`, this.root);
    this.buttons = appendElement('div', 'position:absolute;right:10px;top:10px;box-shadow:0 1px 4px #0004', this.root);
    for (const [name, text, step] of [
      ['Zoom in', '+', 1],
      ['Zoom out', '−', -1],
    ] as const) {
      const zoomButton = appendElement('button', buttonStyle, this.buttons) as HTMLButtonElement;
      Object.assign(zoomButton, { type: 'button', textContent: text, ariaLabel: name });
      zoomButton.onclick = () => this.setZoom(this.zoom + step);
    }
    this.addListeners();
    this.setOptions(options);
    new ResizeObserver(() => this.redraw()).observe(element);
  }

  getCenter = () => new LatLng(this.center);
  getZoom = () => this.zoom;

  getBounds() {
    const { clientWidth, clientHeight } = this.root;
    return new LatLngBounds(
      ...[new Point(0, clientHeight), new Point(clientWidth, 0)].map(point => this.positionAt(point)),
    );
  }

  setOptions(options: MapOptions) {
    this.options = { ...this.options, ...options };
    this.buttons.hidden = !this.options.zoomControl;
    if (options.center) this.center = toLiteral(options.center);
    if (typeof options.zoom === 'number') this.setZoom(options.zoom);
    this.redraw();
  }

  setCenter(position: Position) {
    this.center = toLiteral(position);
    this.emit('center_changed');
    this.redraw();
  }

  panTo = (position: Position) => this.setCenter(position);

  setZoom(zoom: number) {
    const newZoom = Math.min(21, Math.max(9, Math.round(zoom)));
    if (newZoom === this.zoom) return;
    this.zoom = newZoom;
    this.emit('zoom_changed');
    this.redraw();
  }

  fitBounds(bounds: LatLngBounds) {
    this.center = bounds.getCenter().toJSON();
    const [a, b] = [bounds.getSouthWest(), bounds.getNorthEast()].map(corner => project(corner.toJSON(), 0));
    const { clientWidth, clientHeight } = this.root;
    const scale = Math.min(clientWidth / Math.abs(b.x - a.x), clientHeight / Math.abs(b.y - a.y));
    this.setZoom(Math.floor(Math.log2(scale)));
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
  pixelOf = (position: google.maps.LatLngLiteral) => {
    const [middle, point] = [project(this.center, this.zoom), project(position, this.zoom)];
    const { clientWidth, clientHeight } = this.root;
    return new Point(point.x - middle.x + clientWidth / 2, point.y - middle.y + clientHeight / 2);
  };

  positionAt({ x, y }: Point) {
    const middle = project(this.center, this.zoom);
    const { clientWidth, clientHeight } = this.root;
    return unproject(new Point(middle.x + x - clientWidth / 2, middle.y + y - clientHeight / 2), this.zoom);
  }

  positionUnder({ clientX, clientY }: { clientX: number; clientY: number }) {
    const { left, top } = this.root.getBoundingClientRect();
    return this.positionAt(new Point(clientX - left, clientY - top));
  }

  private redraw() {
    cancelAnimationFrame(this.animationFrame);
    this.animationFrame = requestAnimationFrame(() => this.draw());
    clearTimeout(this.idleTimer);
    this.idleTimer = window.setTimeout(() => this.emit('idle'), 100);
  }

  private draw() {
    const { clientWidth: width, clientHeight: height } = this.root;
    const { canvas, options, zoom } = this;
    const context = canvas.getContext('2d');
    if (!context || !width) return;
    Object.assign(canvas, { width: width * devicePixelRatio, height: height * devicePixelRatio });
    context.scale(devicePixelRatio, devicePixelRatio);
    const isDark = JSON.stringify(options.styles ?? '').includes('#212121');
    const view = { zoom, width, height, toPixel: this.pixelOf, corner: this.positionAt(new Point(0, 0)) };
    drawGround(context, TownMap.ground, view, isDark);
    this.layers.forEach(layer => layer.draw());
    this.emit('bounds_changed');
  }

  private addListeners() {
    const { root } = this;
    let lastEvent: PointerEvent | undefined;
    let isDragging = false;
    root.addEventListener('pointerdown', event => {
      if (this.options.draggable !== false && !(event.target as Element).closest('button')) lastEvent = event;
    });
    root.addEventListener('pointermove', event => {
      if (
        !lastEvent ||
        (!isDragging && Math.hypot(event.clientX - lastEvent.clientX, event.clientY - lastEvent.clientY) < 4)
      )
        return;
      if (!isDragging) {
        root.setPointerCapture(event.pointerId);
        this.emit('dragstart');
      }
      isDragging = true;
      const middle = this.pixelOf(this.center);
      const newMiddle = new Point(
        middle.x - event.clientX + lastEvent.clientX,
        middle.y - event.clientY + lastEvent.clientY,
      );
      this.setCenter(this.positionAt(newMiddle));
      this.emit('drag');
      lastEvent = event;
    });
    const endDrag = () => {
      if (isDragging) this.emit('dragend');
      isDragging = false;
      lastEvent = undefined;
    };
    root.addEventListener('pointerup', endDrag);
    root.addEventListener('pointercancel', endDrag);
    root.addEventListener('click', event => this.emit('click', { latLng: new LatLng(this.positionUnder(event)) }));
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
      const direction = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] }[event.key];
      if (event.target !== root || !direction) return;
      event.preventDefault();
      const middle = this.pixelOf(this.center);
      this.emit('dragstart');
      this.setCenter(this.positionAt(new Point(middle.x + direction[0] * 80, middle.y + direction[1] * 80)));
      this.emit('dragend');
    });
  }
}
