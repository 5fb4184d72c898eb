import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { delay, minBy } from 'es-toolkit';
import { injectState } from '../../core/store/state';
import { MarkerPinComponent } from '../../ordering/address/address-pin';
import { storeLatLng } from '../../ordering/address/areas';
import { metresBetween } from '../../ordering/address/distance';
import { injectFetchDeliveryAreas } from '../../ordering/address/fetch-delivery-areas';
import { injectLocate } from '../../ordering/address/locate';
import { MapComponent } from '../../ordering/address/map';
import { type MapPlace, latLngBeside, mapPlacesOf } from '../../ordering/address/map-places';
import { PlaceMarkersComponent } from '../../ordering/address/place-markers';
import { nativePlatform } from '../../platform/native-platform';
import type { LatLng } from '../../platform/position';
import { WeekHoursComponent } from '../../ui/dates/week-hours';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { SelectComponent } from '../../ui/select';
import { storeName } from '../../ui/texts/store-name';

/** Shows the stores' hours and a map, and lets the customer choose a store. Resolves with its `store_id`. */
@Component({
  selector: 'app-select-store-modal',
  imports: [
    IconComponent,
    IonButton,
    MapComponent,
    MarkerPinComponent,
    PlaceMarkersComponent,
    PopupShellComponent,
    SelectComponent,
    TranslatePipe,
    WeekHoursComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './select-store.html',
  styleUrl: './select-store.scss',
})
export class SelectStoreModalComponent {
  readonly popup = injectPopup<string>();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly destroyRef = inject(DestroyRef);
  private readonly locate = injectLocate();
  private readonly fetchDeliveryAreas = injectFetchDeliveryAreas();

  protected readonly isNativeApp = !!nativePlatform();
  protected readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  protected readonly storeOptions = computed(() =>
    this.stores().map(store => ({
      value: store.store_id,
      name: storeName(store, this.state.language(), 'chooser') ?? '',
    })),
  );
  protected readonly store_id = linkedSignal<string | null>(() => this.state.currentStore()?.store_id ?? null);
  protected readonly selectedStore = computed(() => this.stores().find(({ store_id }) => store_id === this.store_id()));

  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  protected readonly places = computed(() => mapPlacesOf(this.stores(), false, this.state.language()));
  /** Ids of the stores whose info bubbles are open. */
  protected readonly openBubbles = signal<string[]>([]);
  /** Position of the pin that the customer moves to check whether a store delivers there. */
  protected readonly markerPosition = signal<LatLng | undefined>(undefined);
  protected readonly checking = signal(false);

  protected checkDeliveryBeside(store: MapPlace) {
    if (!this.isNativeApp) void this.checkDelivery(latLngBeside(store));
  }

  /** Asks the server whether a store delivers to `latLng`. Shows a message only if no store does. */
  protected async checkDelivery(latLng: LatLng) {
    this.markerPosition.set(latLng);
    this.checking.set(true);
    await this.fetchDeliveryAreas(latLng);
    this.checking.set(false);
  }

  protected async findClosest() {
    const { latLng: position } = await this.locate();
    if (!position) return;
    this.map()?.setOptions({ center: position });
    // Waits, so that the customer sees their position on the map before an alert covers it.
    await delay(1500);
    const locatedStores = this.stores().filter(storeLatLng);
    const closestStore = minBy(locatedStores, store => metresBetween(position, storeLatLng(store)!));
    if (!closestStore || this.destroyRef.destroyed) return;
    const isConfirmed = await this.dialogs.confirm('loyaltySystem.confirm-closest-store-message', {
      header: 'loyaltySystem.confirm-closest-store',
      subHeader: storeName(closestStore, this.state.language(), 'chooser'),
      no: 'popups.logout-alert-popup.cancel',
      yes: 'popups.logout-alert-popup.yes',
    });
    if (isConfirmed) this.store_id.set(closestStore.store_id);
  }
}
