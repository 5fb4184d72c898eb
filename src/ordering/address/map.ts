import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import lightStyle from '../../../public/assets/mapStyle/mapStyle.json';
import darkStyle from '../../../public/assets/mapStyle/mapStyleDark.json';
import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { EmptyComponent } from '../../ui/empty';
import { Spinner } from '../../ui/spinner';
import { areaShapes } from './areas';
import { MapKit } from './map-kit';

/** Map with the delivery areas of stores. Emits `ready` with the map object once it has loaded. */
@Component({
  selector: 'app-map',
  imports: [EmptyComponent, Spinner],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div #mapElement></div>
    @if (hasFailed()) {
      <app-empty
        text="errorMessages.problem_reaching_server"
        icon="assets/icons/wifi.svg"
        button="refresh"
        (pressed)="createMap()"
      />
    } @else if (!map()) {
      <ion-spinner />
    }
  `,
  styles: `
    :host {
      display: grid;
      position: relative;
      place-items: center;
      overflow: hidden;
      background: var(--soft);
    }

    div {
      position: absolute;
      inset: 0;
    }

    /* Shows the error at the top, since other elements cover the lower end of the map. */
    app-empty {
      align-self: start;
    }
  `,
})
export class MapComponent {
  /** Stores whose delivery areas are drawn. */
  readonly stores = input<Store[] | null>(null);
  /** Uses the light map style in dark mode, too. */
  readonly light = input(false, { transform: booleanAttribute });
  readonly options = input<google.maps.MapOptions>({});

  readonly ready = output<google.maps.Map>();
  /** Emits the clicked position within a delivery area. */
  readonly areaPressed = output<google.maps.LatLng>();

  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  protected readonly hasFailed = signal(false);

  private readonly mapElement = viewChild.required<ElementRef<HTMLElement>>('mapElement');
  private readonly mapKit = inject(MapKit);
  private readonly destroyRef = inject(DestroyRef);
  private readonly state = injectState();

  constructor() {
    afterNextRender(() => this.createMap());
    afterRenderEffect(() => {
      const styles = this.state.isDark() && !this.light() ? darkStyle : lightStyle;
      this.map()?.setOptions({ styles });
    });
    afterRenderEffect(onCleanup => {
      const map = this.map();
      if (!map) return;
      const polygons = areaShapes(this.stores()).map(({ area, path, ...colours }) => {
        const options = { strokeOpacity: 0.8, strokeWeight: 2, zIndex: 10, clickable: !!area };
        const polygon = new google.maps.Polygon({ map, paths: path, ...colours, ...options });
        if (area)
          polygon.addListener('click', ({ latLng }: google.maps.PolyMouseEvent) => this.emitPressedPosition(latLng));
        return polygon;
      });
      onCleanup(() => polygons.forEach(polygon => polygon.setMap(null)));
    });
  }

  protected async createMap() {
    this.hasFailed.set(false);
    try {
      await this.mapKit.load();
    } catch (error) {
      console.error(error);
      this.hasFailed.set(true);
      return;
    }
    if (this.destroyRef.destroyed) return;
    const { groupMapZoom, groupMapCenterLat, groupMapCenterLng } = this.state.group() ?? {};
    const map = new google.maps.Map(this.mapElement().nativeElement, {
      zoom: Number(groupMapZoom) || 12,
      center: { lat: Number(groupMapCenterLat) || 0, lng: Number(groupMapCenterLng) || 0 },
      gestureHandling: 'greedy',
      disableDefaultUI: true,
      mapTypeControl: false,
      scaleControl: false,
      zoomControl: true,
      zoomControlOptions: { position: google.maps.ControlPosition.RIGHT_TOP },
      mapTypeId: google.maps.MapTypeId.ROADMAP,
      ...this.options(),
    });
    this.map.set(map);
    this.ready.emit(map);
  }

  private emitPressedPosition(latLng: google.maps.LatLng | null) {
    if (latLng) this.areaPressed.emit(latLng);
  }
}
