import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import type { Address, DeliveryArea } from '../../core/records/address';
import { selectLanguage } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { AreaCardsComponent } from './area-cards';
import { addressLatLng } from './areas';
import { injectFetchDeliveryAreas } from './fetch-delivery-areas';
import { MapComponent } from './map';
import { MapKit } from './map-kit';

/** Shows an address outside all delivery areas on a map, together with the areas. */
@Component({
  selector: 'app-not-valid-address-modal',
  imports: [AreaCardsComponent, MapComponent, PopupShellComponent, Spinner],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="not-valid-address-modal.title" filled>
      @if (deliveryAreas(); as areas) {
        <app-map light [stores]="stores()" (ready)="markAddress($event)" />
        <app-area-cards tinted [areas]="areas" />
      } @else if (loading()) {
        <ion-spinner />
      }
    </app-popup-shell>
  `,
  styles: `
    app-map {
      flex: 1;
    }

    ion-spinner {
      margin: auto;
    }
  `,
})
export class NotValidAddressModalComponent {
  readonly address = input.required<Address>();

  private readonly state = injectState();
  private readonly mapKit = inject(MapKit);
  private readonly fetchDeliveryAreas = injectFetchDeliveryAreas();
  protected readonly stores = this.state.select(state => state.stores.stores);
  protected readonly deliveryAreas = signal<DeliveryArea[] | undefined>(undefined);
  protected readonly loading = signal(true);

  constructor() {
    // Loads the areas again when the language changes, because the response contains translated texts.
    this.state.watch(selectLanguage).subscribe(() => this.loadAreas());
  }

  protected markAddress(map: google.maps.Map) {
    const position = addressLatLng(this.address());
    this.mapKit.createMarker(map, 'home', { position });
    if (position) map.setOptions({ center: position, zoom: 13 });
  }

  private async loadAreas() {
    this.loading.set(true);
    this.deliveryAreas.set(await this.fetchDeliveryAreas(addressLatLng(this.address())));
    this.loading.set(false);
  }
}
