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
import { type MapPlace, beside, placesOf } from '../ordering/address/map-places';
import { PlaceMarkersComponent } from '../ordering/address/place-markers';
import { nativePlatform } from '../platform/native-platform';
import type { LatLng } from '../platform/position';
import { AnimationComponent } from '../ui/animation';
import { IconComponent } from '../ui/icon';

/** A place for which the customer wants to know which stores deliver there. */
interface AreasRequest {
  latLng: LatLng;
  /** The meeting point that is there. */
  fixed_address_id?: string;
}

/** From this zoom on the customer sees where a mark stands, and names fit beside their stores. */
const [markerZoom, nameZoom] = [12, 14];
/** In degrees: so far below the middle a meeting point has its bubble in view. */
const bubbleOffset = 0.0001;

/** Where the group delivers. In a browser the customer moves a marker, on a phone the map under a fixed mark. */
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

  protected readonly mobilePlatform = !!nativePlatform();
  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  private readonly zoom = signal(0);
  protected readonly showsMarker = computed(() => this.zoom() >= markerZoom);
  protected readonly stores = this.state.select(state => state.stores.stores);
  protected readonly fixedPoints = computed(() => !!this.state.group()?.fixedPointsAddressSystemActive);
  protected readonly showInfoFixedPointsAddresses = signal(true);
  protected readonly places = computed(() => placesOf(this.stores(), this.fixedPoints(), this.state.language()));
  /** Whose bubbles are open. */
  protected readonly openBubbles = signal<string[]>([]);

  /** Where the customer's mark stands, also while it is out of sight. */
  protected readonly marker = signal<LatLng | undefined>(undefined);
  protected readonly locating = signal(false);
  protected readonly checking = signal(false);
  /** Those that serve the place; null while no answer is known. */
  protected readonly deliverAreas = signal<DeliveryArea[] | null>(null);
  private readonly requests = new Subject<AreasRequest | null>();
  private readonly zooms = new Subject<void>();

  /** Explains for some seconds how a place on the map is asked about. */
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
    // The newest question counts.
    this.requests
      .pipe(
        tap(request => this.checking.set(!!request)),
        switchMap(request => (request ? this.fetchAreas(request) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe(result => {
        this.checking.set(false);
        if (result.areas) this.show(result);
      });
    this.zooms.pipe(debounceTime(300), takeUntilDestroyed()).subscribe(() => this.zoomed());
  }

  protected start(map: google.maps.Map) {
    map.addListener('zoom_changed', () => this.zooms.next());
    this.map.set(map);
    this.zoomed();
    if (this.mobilePlatform) this.placeMarkerInCentre();
  }

  protected placeMarkerInCentre() {
    const centre = this.map()?.getCenter();
    if (centre) this.placeMarker(centre.toJSON());
  }

  /** A meeting point is asked about, a store's mark is set beside it. */
  protected press(place: MapPlace) {
    if (place.kind === 'point') this.check(place.at, place.id);
    else if (!this.mobilePlatform) this.placeMarker(beside(place));
  }

  protected moved(latLng: LatLng) {
    this.marker.set(latLng);
    this.check(latLng);
  }

  protected check(latLng: LatLng, fixed_address_id?: string) {
    const points = this.places().filter(({ kind }) => kind === 'point');
    this.openBubbles.update(open => without(open, ...points.map(({ id }) => id)));
    this.requests.next({ latLng, fixed_address_id });
  }

  /** The mark is on its way, so what is known of its former place goes. */
  protected release() {
    this.requests.next(null);
    this.hints.next('');
    this.deliverAreas.set(null);
    if (!this.mobilePlatform) this.openBubbles.set([]);
  }

  protected async findMe() {
    const { place: latLng } = await this.locate({ busy: busy => this.locating.set(busy) });
    if (!latLng) return;
    this.map()?.setOptions({ center: latLng, zoom: 19 });
    this.moved(latLng);
  }

  /** Has the mark stand there, and asks about the place. */
  protected placeMarker(latLng: LatLng) {
    // The map may have been zoomed this very moment.
    this.zoomed();
    const move = this.mobilePlatform ? 'move-the-map' : 'move-the-pin';
    this.hints.next(`delivery-areas.${move}-to-get-info-about-delivery-areas`);
    if (this.mobilePlatform || this.showsMarker()) return this.moved(latLng);
    // Asked from far away: the map comes near enough to see the mark, and then asks.
    this.marker.set(latLng);
    this.map()?.setOptions({ center: latLng, zoom: markerZoom });
  }

  private async fetchAreas(request: AreasRequest) {
    const areas = await this.fetchDeliveryAreas(request.latLng, request.fixed_address_id);
    return { ...request, areas: areas && pickAreaCards(areas, this.stores()) };
  }

  private show({ latLng, fixed_address_id: id, areas = [] }: AreasRequest & { areas?: DeliveryArea[] }) {
    this.deliverAreas.set(areas);
    if (!id || !areas.some(({ fixed_address_id }) => fixed_address_id === id)) return;
    const center = { lat: latLng.lat + bubbleOffset, lng: latLng.lng };
    this.showInfoFixedPointsAddresses.set(false);
    this.openBubbles.update(open => union(open, [id]));
    this.map()?.setOptions({ center, zoom: 20 });
    // There the mark stands in the middle, whatever moves the map.
    if (this.mobilePlatform) this.marker.set(center);
  }

  private zoomed() {
    const zoom = this.map()?.getZoom() ?? 0;
    const before = this.zoom();
    const hasCrossed = (limit: number) => zoom >= limit !== before >= limit;
    this.zoom.set(zoom);

    const marker = this.marker();
    if (marker && !this.mobilePlatform && hasCrossed(markerZoom)) {
      if (zoom < markerZoom) this.release();
      else this.check(marker);
    }
    if (!hasCrossed(nameZoom)) return;
    const stores = this.places().flatMap(({ kind, id }) => (kind === 'store' ? [id] : []));
    this.openBubbles.update(open => (zoom < nameZoom ? without(open, ...stores) : union(open, stores)));
  }
}
