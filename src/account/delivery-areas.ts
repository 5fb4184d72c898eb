import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { union, without } from 'es-toolkit';
import { EMPTY, Subject, debounceTime, map, startWith, switchMap, tap, timer } from 'rxjs';
import type { DeliveryArea } from '../core/records/address';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { CentrePinComponent, MarkerPinComponent } from '../ordering/address/address-pin';
import { AreaCardsComponent } from '../ordering/address/area-cards';
import { pickAreaCards } from '../ordering/address/areas';
import { injectFetchDeliveryAreas } from '../ordering/address/fetch-delivery-areas';
import { injectLocate } from '../ordering/address/locate';
import { MapComponent } from '../ordering/address/map';
import { type MapPlace, latLngBeside, mapPlacesOf } from '../ordering/address/map-places';
import { PlaceMarkersComponent } from '../ordering/address/place-markers';
import { nativePlatform } from '../platform/native-platform';
import type { LatLng } from '../platform/position';
import { AnimationComponent } from '../ui/animation';
import { IconComponent } from '../ui/icon';

/** Position whose delivery areas are requested. */
interface AreasRequest {
  latLng: LatLng;
  /** Id of the meeting point at `latLng`, if there is one. */
  fixed_address_id?: string;
}

/** Lowest zoom levels at which the customer's marker and the names of the stores show. */
const [markerZoom, nameZoom] = [12, 14];
/** Degrees by which the map's centre is north of a selected meeting point, so that its info bubble is visible. */
const bubbleOffset = 0.0001;

/**
 * Map of the delivery areas. In a browser, the customer moves a marker. In the phone apps, the customer moves the map
 * under a fixed pin.
 */
@Component({
  selector: 'app-delivery-areas',
  imports: [
    AnimationComponent,
    AreaCardsComponent,
    CentrePinComponent,
    IconComponent,
    IonProgressBar,
    MapComponent,
    MarkerPinComponent,
    PageComponent,
    PlaceMarkersComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './delivery-areas.html',
  styleUrl: './delivery-areas.scss',
})
export class DeliveryAreasPage {
  private readonly state = injectState();
  private readonly fetchDeliveryAreas = injectFetchDeliveryAreas();
  private readonly locate = injectLocate();

  protected readonly isNativeApp = !!nativePlatform();
  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  private readonly zoom = signal(0);
  protected readonly showsMarker = computed(() => this.zoom() >= markerZoom);
  protected readonly stores = this.state.select(state => state.stores.stores);
  protected readonly usesMeetingPoints = computed(() => !!this.state.group()?.fixedPointsAddressSystemActive);
  protected readonly showsMeetingPointHint = signal(true);
  protected readonly places = computed(() =>
    mapPlacesOf(this.stores(), this.usesMeetingPoints(), this.state.language()),
  );
  /** Ids of the stores and meeting points whose info bubbles are open. */
  protected readonly openBubbleIds = signal<string[]>([]);

  /** Position that the customer has chosen. Kept while the map is zoomed out and the marker hidden. */
  protected readonly markerLatLng = signal<LatLng | undefined>(undefined);
  protected readonly locating = signal(false);
  protected readonly checking = signal(false);
  /** Areas that cover the marker's position; `null` until they are loaded. */
  protected readonly deliveryAreas = signal<DeliveryArea[] | null>(null);
  private readonly requests = new Subject<AreasRequest | null>();
  private readonly zoomChanges = new Subject<void>();

  /** Emits the translation key of a hint, which is displayed for ten seconds. An empty text hides the hint. */
  private readonly hints = new Subject<string>();
  protected readonly hint = toSignal(
    this.hints.pipe(
      switchMap(hint =>
        timer(10_000).pipe(
          map(() => ''),
          startWith(hint),
        ),
      ),
    ),
  );

  constructor() {
    this.requests
      .pipe(
        tap(request => this.checking.set(!!request)),
        // Ignores the response to the previous request, whose position is no longer selected.
        switchMap(request => (request ? this.fetchAreas(request) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe(result => {
        this.checking.set(false);
        if (result.areas) this.showAreas(result);
      });
    this.zoomChanges.pipe(debounceTime(300), takeUntilDestroyed()).subscribe(() => this.onZoom());
  }

  protected onMapReady(map: google.maps.Map) {
    map.addListener('zoom_changed', () => this.zoomChanges.next());
    this.map.set(map);
    this.onZoom();
    if (this.isNativeApp) this.placeMarkerInCentre();
  }

  protected placeMarkerInCentre() {
    const centre = this.map()?.getCenter();
    if (centre) this.placeMarker(centre.toJSON());
  }

  /**
   * Loads the areas of a meeting point. For a store, places the customer's marker beside it, except in the phone apps,
   * where the marker stays in the centre of the map.
   */
  protected onPlacePress(place: MapPlace) {
    if (place.type === 'point') this.loadAreas(place.latLng, place.id);
    else if (!this.isNativeApp) this.placeMarker(latLngBeside(place));
  }

  protected moveMarker(latLng: LatLng) {
    this.markerLatLng.set(latLng);
    this.loadAreas(latLng);
  }

  protected loadAreas(latLng: LatLng, fixed_address_id?: string) {
    const points = this.places().filter(({ type }) => type === 'point');
    this.openBubbleIds.update(ids => without(ids, ...points.map(({ id }) => id)));
    this.requests.next({ latLng, fixed_address_id });
  }

  /** Clears the areas of the former position while the customer moves the marker. */
  protected clearAreas() {
    this.requests.next(null);
    this.hints.next('');
    this.deliveryAreas.set(null);
    if (!this.isNativeApp) this.openBubbleIds.set([]);
  }

  protected async findMe() {
    const { latLng } = await this.locate({ onBusyChange: busy => this.locating.set(busy) });
    if (!latLng) return;
    this.map()?.setOptions({ center: latLng, zoom: 19 });
    this.moveMarker(latLng);
  }

  /** Places the marker and loads the areas of its position. */
  protected placeMarker(latLng: LatLng) {
    // Updates the zoom for `showsMarker()`, since the debounced event `zoom_changed` may still be pending.
    this.onZoom();
    const moveKey = this.isNativeApp ? 'move-the-map' : 'move-the-pin';
    this.hints.next(`delivery-areas.${moveKey}-to-get-info-about-delivery-areas`);
    if (this.isNativeApp || this.showsMarker()) return this.moveMarker(latLng);
    // At this zoom the marker would be hidden. Zooming in shows it, and `onZoom()` then loads the areas.
    this.markerLatLng.set(latLng);
    this.map()?.setOptions({ center: latLng, zoom: markerZoom });
  }

  private async fetchAreas(request: AreasRequest) {
    const areas = await this.fetchDeliveryAreas(request.latLng, request.fixed_address_id);
    return { ...request, areas: areas && pickAreaCards(areas, this.stores()) };
  }

  private showAreas({ latLng, fixed_address_id: id, areas = [] }: AreasRequest & { areas?: DeliveryArea[] }) {
    this.deliveryAreas.set(areas);
    if (!id || !areas.some(({ fixed_address_id }) => fixed_address_id === id)) return;
    const center = { lat: latLng.lat + bubbleOffset, lng: latLng.lng };
    this.showsMeetingPointHint.set(false);
    this.openBubbleIds.update(ids => union(ids, [id]));
    this.map()?.setOptions({ center, zoom: 20 });
    // In the phone apps, the pin always marks the centre of the map.
    if (this.isNativeApp) this.markerLatLng.set(center);
  }

  private onZoom() {
    const zoom = this.map()?.getZoom() ?? 0;
    const zoomBefore = this.zoom();
    const hasCrossed = (limit: number) => zoom >= limit !== zoomBefore >= limit;
    this.zoom.set(zoom);

    const marker = this.markerLatLng();
    if (marker && !this.isNativeApp && hasCrossed(markerZoom)) {
      if (zoom < markerZoom) this.clearAreas();
      else this.loadAreas(marker);
    }
    if (!hasCrossed(nameZoom)) return;
    const storeIds = this.places().flatMap(({ type, id }) => (type === 'store' ? [id] : []));
    this.openBubbleIds.update(ids => (zoom < nameZoom ? without(ids, ...storeIds) : union(ids, storeIds)));
  }
}
