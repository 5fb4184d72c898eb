import { ChangeDetectionStrategy, Component, afterRenderEffect, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { DeliveryArea } from '../../core/records/address';
import { SetFixedPointsAddresses } from '../../core/store/delivery';
import { injectState } from '../../core/store/state';
import type { LatLng } from '../../platform/position';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { AreaCardsComponent } from '../address/area-cards';
import { pickAreaCards, addressLatLng } from '../address/areas';
import { injectFetchDeliveryAreas } from '../address/fetch-delivery-areas';
import { MapComponent } from '../address/map';
import { MapKit } from '../address/map-kit';
import { fixedPointsListPopup } from '../popups';

/** Map of the group's meeting points with the delivery terms of the selected one. */
@Component({
  selector: 'app-selected-fixed-points-address-modal',
  imports: [AreaCardsComponent, IconComponent, IonButton, MapComponent, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="select-fixed-points-address-modal.title" filled>
      @if (isLoading()) {
        <ion-spinner />
      } @else if (points().length) {
        <button type="button" class="choice" (click)="choosePoint()">
          @if (selectedPoint(); as point) {
            <span>
              <b>{{ point.name }}</b>
              {{ point.address?.formatted_address }}
            </span>
          } @else {
            <span>{{ 'select-fixed-points-address-modal.please-select-fixed-address-point' | translate }}</span>
          }
          <app-icon src="assets/icons/chevron-down.svg" />
        </button>
        <app-map light [stores]="stores()" (ready)="map.set($event)" />
        <app-area-cards
          emptyText="select-fixed-points-address-modal.no-delivery-areas-that-serves-this-location"
          [areas]="areaCards()"
        />
      } @else {
        <p>{{ 'select-fixed-points-address-modal.there-are-no-fixed-address-points' | translate }}</p>
      }
      <ion-button
        slot="footer"
        [disabled]="!selectedPoint() || isNotServed()"
        (click)="popup.close(selectedPoint()?.fixed_address_id)"
      >
        {{ 'select-fixed-points-address-modal.continue' | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styleUrl: './selected-address.scss',
})
export class SelectedFixedPointsAddressModalComponent {
  readonly popup = injectPopup<string>();

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly mapKit = inject(MapKit);
  private readonly fetchDeliveryAreas = injectFetchDeliveryAreas();

  protected readonly stores = this.state.select(state => state.stores.stores);
  private readonly fixedPoints = this.state.select(state => state.deliveryMethodAddress.fixedPointsAddresses);
  protected readonly points = computed(() => this.fixedPoints() ?? []);
  protected readonly isLoading = signal(true);
  protected readonly map = signal<google.maps.Map | undefined>(undefined);

  private readonly selectedId = signal<string | undefined>(undefined);
  protected readonly selectedPoint = computed(() =>
    this.points().find(point => point.fixed_address_id === this.selectedId()),
  );
  /** Delivery areas at the selected point; undefined until loaded. */
  private readonly deliveryAreas = signal<DeliveryArea[] | undefined>(undefined);
  private readonly servingAreas = computed(() => {
    const areas = this.deliveryAreas();
    return areas && pickAreaCards(areas, this.stores());
  });
  protected readonly isNotServed = computed(() => this.servingAreas()?.length === 0);
  protected readonly areaCards = computed(() => {
    const pointAreas = this.servingAreas()?.filter(area => area.fixed_address_id);
    return pointAreas?.length || this.isNotServed() ? pointAreas : undefined;
  });

  constructor() {
    afterRenderEffect(onCleanup => {
      const [map, selectedId] = [this.map(), this.selectedId()];
      if (!map) return;
      const markers = this.points().flatMap(({ fixed_address_id, name, address = {} }) => {
        const position = addressLatLng(address);
        const colour = fixed_address_id === selectedId ? 'red' : 'blue';
        return position ? [this.mapKit.createMarker(map, colour, { position, title: name })] : [];
      });
      onCleanup(() => markers.forEach(marker => marker.setMap(null)));
    });
    void this.fetchPoints();
  }

  protected async choosePoint() {
    const id = await this.dialogs.open(fixedPointsListPopup);
    if (!id) return;
    this.selectedId.set(id);
    this.deliveryAreas.set(undefined);
    const latLng = addressLatLng(this.selectedPoint()?.address ?? {});
    void this.flyTo(latLng, id);
    const areas = latLng && (await this.fetchDeliveryAreas(latLng, id));
    if (this.selectedId() === id) this.deliveryAreas.set(areas);
  }

  private async fetchPoints() {
    const result = await this.data
      .fetchFixedPointsAddresses({ group: this.state.group()?.group ?? '' })
      .catch(() => undefined);
    if (result?.success) this.state.dispatch(new SetFixedPointsAddresses(result.fixedDeliveryAddresses));
    this.isLoading.set(false);
    if (result?.success && this.points().length) void this.choosePoint();
  }

  /** Zooms out, moves the map and zooms in again, so that the customer sees where the selected point is. */
  private async flyTo(latLng: LatLng | undefined, id: string) {
    const map = this.map();
    if (!map || !latLng) return;
    map.setZoom(12);
    await delay(450);
    map.panTo(latLng);
    await delay(1050);
    if (this.selectedId() === id) map.setZoom(19);
  }
}
