import { Emitter } from './events';
import { LatLng, type Position, type Point, toLiteral } from './geometry';
import type { Layer, TownMap } from './town-map';

abstract class MapLayer extends Emitter implements Layer {
  protected map?: TownMap;

  getMap = () => this.map ?? null;

  setMap(map?: TownMap | null) {
    this.map?.delete(this);
    this.map = map ?? undefined;
    map?.add(this);
  }

  abstract draw(): void;
  abstract remove(): void;
}

interface MarkerOptions {
  map?: TownMap | null;
  position?: Position | null;
  icon?: string | { url: string; scaledSize?: google.maps.Size; anchor?: google.maps.Point } | null;
  title?: string | null;
  /** Text that is drawn over the icon. */
  label?: { text: string; color?: string } | null;
  draggable?: boolean | null;
  visible?: boolean;
  animation?: number | null;
  zIndex?: number | null;
}

export class Marker extends MapLayer {
  private readonly element = document.createElement('button');
  private readonly picture = document.createElement('img');
  private readonly label = document.createElement('b');
  private options: MarkerOptions = {};

  constructor(options: MarkerOptions = {}) {
    super();
    this.element.type = 'button';
    this.element.append(this.picture, this.label);
    this.picture.draggable = false;
    this.element.onclick = event => {
      event.stopPropagation();
      this.emit('click', { latLng: this.getPosition() });
    };
    this.addDragListeners();
    this.setOptions(options);
  }

  setOptions({ map, ...options }: MarkerOptions) {
    this.options = { ...this.options, ...options };
    if (map !== undefined) this.setMap(map);
    else this.draw();
  }

  setPosition = (position: Position | null) => this.setOptions({ position });
  getPosition = () => (this.options.position ? new LatLng(toLiteral(this.options.position)) : undefined);

  /** Height of the marker in pixels. An info window opens above the marker. */
  get height() {
    return this.element.getBoundingClientRect().height;
  }

  draw() {
    const { position, icon, title, label, draggable, visible, zIndex } = this.options;
    if (!this.map || !position || visible === false) return this.remove();
    const { url, scaledSize, anchor } = typeof icon === 'string' || !icon ? { url: icon ?? defaultIcon } : icon;
    const { x, y } = this.map.pixelOf(toLiteral(position));
    this.picture.src = url;
    if (scaledSize) Object.assign(this.picture, { width: scaledSize.width, height: scaledSize.height });
    const offset = anchor ? `${-anchor.x}px, ${-anchor.y}px` : '-50%, -100%';
    this.label.textContent = label?.text ?? '';
    this.label.style.cssText = `position:absolute;inset:0;display:grid;place-items:center;font:700 14px system-ui;color:${label?.color}`;
    this.element.title = this.picture.alt = title ?? '';
    this.element.style.cssText = `position:absolute;left:${x}px;top:${y}px;transform:translate(${offset});border:0;padding:0;
      background:none;line-height:0;pointer-events:auto;z-index:${zIndex ?? 0};cursor:${draggable ? 'grab' : 'pointer'}`;
    if (!this.element.isConnected) this.map.pins.append(this.element);
    this.emit('drawn');
  }

  remove() {
    this.element.remove();
  }

  private addDragListeners() {
    const { element } = this;
    let grabOffset: Point | undefined;
    let isDragging = false;
    element.addEventListener('pointerdown', event => {
      const position = this.getPosition();
      if (!this.options.draggable || !this.map || !position) return;
      event.stopPropagation();
      element.setPointerCapture(event.pointerId);
      const { x, y } = this.map.pixelOf(position.toJSON());
      grabOffset = { x: event.clientX - x, y: event.clientY - y };
    });
    element.addEventListener('pointermove', event => {
      if (!grabOffset || !this.map) return;
      if (!isDragging) this.emit('dragstart');
      isDragging = true;
      this.setPosition(this.map.positionAt({ x: event.clientX - grabOffset.x, y: event.clientY - grabOffset.y }));
      this.emit('drag');
    });
    const endDrag = () => {
      grabOffset = undefined;
      if (isDragging) this.emit('dragend', { latLng: this.getPosition() });
      isDragging = false;
    };
    element.addEventListener('pointerup', endDrag);
    element.addEventListener('pointercancel', endDrag);
  }
}

const defaultIcon = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="27" height="43" viewBox="0 0 27 43"><path fill="#ea4335" stroke="#b31412" d="M13.500 42C13 30 1 24 1 13.500a12.500 12.500 0 0 1 25 0C26 24 14 30 13.500 42z"/><circle cx="13.500" cy="13.500" r="4.500" fill="#b31412"/></svg>',
)}`;

interface PolygonOptions extends Omit<google.maps.PolygonOptions, 'map' | 'paths'> {
  map?: TownMap | null;
  paths?: google.maps.LatLngLiteral[];
}

export class Polygon extends MapLayer {
  private readonly element = document.createElementNS('http://www.w3.org/2000/svg', 'polygon');
  private options: PolygonOptions = {};

  constructor(options: PolygonOptions = {}) {
    super();
    this.element.onclick = event => {
      if (this.map) this.emit('click', { latLng: new LatLng(this.map.positionUnder(event)) });
    };
    this.setOptions(options);
  }

  setOptions({ map, ...options }: PolygonOptions) {
    this.options = { ...this.options, ...options };
    if (map !== undefined) this.setMap(map);
    else this.draw();
  }

  draw() {
    const { map, options } = this;
    if (!map) return;
    const points = (options.paths ?? []).map(map.pixelOf).map(({ x, y }) => `${x},${y}`);
    const attributes = {
      points: points.join(' '),
      fill: options.fillColor,
      'fill-opacity': options.fillOpacity,
      stroke: options.strokeColor,
      'stroke-opacity': options.strokeOpacity,
      'stroke-width': options.strokeWeight,
      'pointer-events': options.clickable === false ? 'none' : 'auto',
    };
    Object.entries(attributes).forEach(([name, value]) => this.element.setAttribute(name, `${value ?? ''}`));
    if (!this.element.isConnected) map.shapes.append(this.element);
  }

  remove() {
    this.element.remove();
  }
}

interface InfoWindowOptions {
  content?: string | Element | null;
  position?: Position | null;
  headerDisabled?: boolean | null;
}

/** Popup above a marker or a position. */
export class InfoWindow extends MapLayer {
  private readonly element = document.createElement('div');
  private readonly closeButton = document.createElement('button');
  private anchor?: Marker;
  private anchorListener?: { remove(): void };

  constructor(private options: InfoWindowOptions = {}) {
    super();
    this.element.className = 'gm-style-iw';
    this.closeButton.type = 'button';
    this.closeButton.textContent = '×';
    this.closeButton.ariaLabel = 'Close';
    this.closeButton.style.cssText =
      'float:right;border:0;background:none;color:#666;font:20px/1 system-ui;cursor:pointer';
    this.closeButton.onclick = () => {
      this.close();
      this.emit('closeclick');
    };
  }

  setContent = (content: InfoWindowOptions['content']) => this.setOptions({ content });

  setOptions(options: InfoWindowOptions) {
    this.options = { ...this.options, ...options };
    this.draw();
  }

  open(mapOrOptions: TownMap | { map?: TownMap | null; anchor?: Marker | null }, anchor?: Marker) {
    const options = 'pixelOf' in mapOrOptions ? { map: mapOrOptions, anchor } : mapOrOptions;
    this.anchor = options.anchor ?? undefined;
    this.anchorListener?.remove();
    this.anchorListener = this.anchor?.addListener('drawn', () => this.draw());
    this.setMap(options.map ?? this.anchor?.getMap());
  }

  close() {
    this.setMap(null);
  }

  draw() {
    const position = this.anchor?.getPosition() ?? this.options.position;
    if (!this.map || !position) return this.remove();
    const { x, y } = this.map.pixelOf(toLiteral(position));
    const { content, headerDisabled } = this.options;
    const contentNode =
      typeof content === 'string' ? document.createRange().createContextualFragment(content) : content;
    this.element.replaceChildren(...(headerDisabled ? [] : [this.closeButton]), ...(contentNode ? [contentNode] : []));
    this.element.style.cssText = `position:absolute;left:${x}px;top:${y - (this.anchor?.height ?? 0) - 8}px;max-width:260px;
      transform:translate(-50%,-100%);padding:12px;border-radius:8px;background:#fff;color:#222;font:14px/1.4 system-ui;
      box-shadow:0 2px 7px 1px #0003;pointer-events:auto;z-index:10;width:max-content`;
    if (!this.element.isConnected) this.map.pins.append(this.element);
  }

  remove() {
    this.element.remove();
  }
}
