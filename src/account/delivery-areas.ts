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
interface Question {
  at: LatLng;
  /** The meeting point that is there. */
  fixed_address_id?: string;
}

/** From this zoom on the customer sees where a mark stands, and names fit beside their stores. */
const [marked, named] = [12, 14];
/** In degrees: so far below the middle a meeting point has its bubble in view. */
const below = 0.0001;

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
  private readonly checkPoint = injectFetchDeliveryAreas();
  private readonly locate = injectLocate();

  protected readonly mobilePlatform = !!nativePlatform();
  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  private readonly zoom = signal(0);
  protected readonly near = computed(() => this.zoom() >= marked);
  protected readonly stores = this.state.select(state => state.stores.stores);
  protected readonly fixedPoints = computed(() => !!this.state.group()?.fixedPointsAddressSystemActive);
  protected readonly showInfoFixedPointsAddresses = signal(true);
  protected readonly places = computed(() => placesOf(this.stores(), this.fixedPoints(), this.state.language()));
  /** Whose bubbles are open. */
  protected readonly open = signal<string[]>([]);

  /** Where the customer's mark stands, also while it is out of sight. */
  protected readonly mark = signal<LatLng | undefined>(undefined);
  protected readonly locating = signal(false);
  protected readonly checking = signal(false);
  /** Those that serve the place; null while no answer is known. */
  protected readonly deliverAreas = signal<DeliveryArea[] | null>(null);
  private readonly questions = new Subject<Question | null>();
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
    this.questions
      .pipe(
        tap(question => this.checking.set(!!question)),
        switchMap(question => (question ? this.answer(question) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe(question => {
        this.checking.set(false);
        if (question.areas) this.show(question);
      });
    this.zooms.pipe(debounceTime(300), takeUntilDestroyed()).subscribe(() => this.zoomed());
  }

  protected start(map: google.maps.Map) {
    map.addListener('zoom_changed', () => this.zooms.next());
    this.map.set(map);
    this.zoomed();
    if (this.mobilePlatform) this.markCentre();
  }

  protected markCentre() {
    const middle = this.map()?.getCenter();
    if (middle) this.placeMark(middle.toJSON());
  }

  /** A meeting point is asked about, a store's mark is set beside it. */
  protected press(place: MapPlace) {
    if (place.kind === 'point') this.check(place.at, place.id);
    else if (!this.mobilePlatform) this.placeMark(beside(place));
  }

  protected moved(at: LatLng) {
    this.mark.set(at);
    this.check(at);
  }

  protected check(at: LatLng, fixed_address_id?: string) {
    const points = this.places().filter(({ kind }) => kind === 'point');
    this.open.update(open => without(open, ...points.map(({ id }) => id)));
    this.questions.next({ at, fixed_address_id });
  }

  /** The mark is on its way, so what is known of its former place goes. */
  protected release() {
    this.questions.next(null);
    this.hints.next('');
    this.deliverAreas.set(null);
    if (!this.mobilePlatform) this.open.set([]);
  }

  protected async findMe() {
    const { place } = await this.locate({ busy: busy => this.locating.set(busy) });
    if (!place) return;
    this.map()?.setOptions({ center: place, zoom: 19 });
    this.moved(place);
  }

  /** Has the mark stand there, and asks about the place. */
  protected placeMark(at: LatLng) {
    // The map may have been zoomed this very moment.
    this.zoomed();
    const move = this.mobilePlatform ? 'move-the-map' : 'move-the-pin';
    this.hints.next(`delivery-areas.${move}-to-get-info-about-delivery-areas`);
    if (this.mobilePlatform || this.near()) return this.moved(at);
    // Asked from far away: the map comes near enough to see the mark, and then asks.
    this.mark.set(at);
    this.map()?.setOptions({ center: at, zoom: marked });
  }

  private async answer(question: Question) {
    const areas = await this.checkPoint(question.at, question.fixed_address_id);
    return { ...question, areas: areas && pickAreaCards(areas, this.stores()) };
  }

  private show({ at, fixed_address_id: id, areas = [] }: Question & { areas?: DeliveryArea[] }) {
    this.deliverAreas.set(areas);
    if (!id || !areas.some(({ fixed_address_id }) => fixed_address_id === id)) return;
    const center = { lat: at.lat + below, lng: at.lng };
    this.showInfoFixedPointsAddresses.set(false);
    this.open.update(open => union(open, [id]));
    this.map()?.setOptions({ center, zoom: 20 });
    // There the mark stands in the middle, whatever moves the map.
    if (this.mobilePlatform) this.mark.set(center);
  }

  private zoomed() {
    const zoom = this.map()?.getZoom() ?? 0;
    const before = this.zoom();
    const passed = (limit: number) => zoom >= limit !== before >= limit;
    this.zoom.set(zoom);

    const mark = this.mark();
    if (mark && !this.mobilePlatform && passed(marked)) {
      if (zoom < marked) this.release();
      else this.check(mark);
    }
    if (!passed(named)) return;
    const stores = this.places().flatMap(({ kind, id }) => (kind === 'store' ? [id] : []));
    this.open.update(open => (zoom < named ? without(open, ...stores) : union(open, stores)));
  }
}
