import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Address, DeliveryArea } from '../core/records/address';
import type { Product } from '../core/records/product';
import { selectLanguage } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { addressLatLng } from '../ordering/address/areas';
import { injectFetchDeliveryAreas } from '../ordering/address/fetch-delivery-areas';
import { MapComponent } from '../ordering/address/map';
import { MapKit } from '../ordering/address/map-kit';
import { PopupShellComponent } from '../ui/popup-shell';
import { Spinner } from '../ui/spinner';

/** Shows the areas of a product that isn't delivered everywhere, and whether the chosen address is in one of them. */
@Component({
  selector: 'app-product-valid-delivery-areas-popup',
  imports: [MapComponent, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.product-valid-delivery-areas-popup.title" filled>
      @if (servingAreas(); as areas) {
        <app-map light [stores]="stores()" [options]="{ zoom: 10 }" (ready)="markAddress($event)" />
        @if (!address()) {
          <p>{{ 'popups.product-valid-delivery-areas-popup.product-is-valid-only-for-delivery-areas' | translate }}</p>
        } @else if (!areas.length) {
          <p>
            {{ 'popups.product-valid-delivery-areas-popup.product-is-valid-only-for-these-delivery-areas' | translate }}
          </p>
        }
      } @else if (isLoading()) {
        <ion-spinner />
      }
    </app-popup-shell>
  `,
  styles: `
    app-map {
      flex: 1;
    }

    p {
      order: -1;
      padding: var(--space-3) var(--space-4);
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
      font-size: var(--type-s);
      font-weight: 600;
    }

    ion-spinner {
      margin: auto;
    }
  `,
})
export class ProductValidDeliveryAreasPopupComponent {
  readonly cartProduct = input.required<Pick<Product, 'validProductDeliveryAreas'>>();
  readonly address = input<Address | null>(null);

  private readonly state = injectState();
  private readonly mapKit = inject(MapKit);
  private readonly fetchDeliveryAreas = injectFetchDeliveryAreas();
  private readonly translateService = inject(TranslateService);
  private readonly allStores = this.state.select(state => state.stores.stores);
  protected readonly stores = computed(
    () =>
      this.allStores()?.map(store => ({
        ...store,
        deliveryAreas: this.areasOfProduct(store.deliveryAreas),
        // Some stores have one boundary for all products. It says nothing about this product, so it isn't shown.
        boundaryCoordinates1: undefined,
      })) ?? null,
  );
  /**
   * Areas of the product that contain the address; empty without an address, `undefined` until loaded or after a
   * failure.
   */
  protected readonly servingAreas = signal<DeliveryArea[] | undefined>(undefined);
  protected readonly isLoading = signal(true);

  constructor() {
    // The response contains texts in the display language, so each change of language repeats the request.
    this.state.watch(selectLanguage).subscribe(() => this.checkAddress());
  }

  protected markAddress(map: google.maps.Map) {
    const position = addressLatLng(this.address() ?? {});
    if (!position) return;
    const marker = this.mapKit.createMarker(map, 'home', { position });
    const content: string = this.translateService.instant('popups.product-valid-delivery-areas-popup.your-location');
    new google.maps.InfoWindow({ content }).open(map, marker);
    map.setOptions({ center: position });
  }

  private async checkAddress() {
    const address = this.address();
    this.isLoading.set(true);
    const areas = address ? await this.fetchDeliveryAreas(addressLatLng(address)) : [];
    this.servingAreas.set(areas && this.areasOfProduct(areas));
    this.isLoading.set(false);
  }

  private areasOfProduct(areas: DeliveryArea[] = []) {
    const productAreas = this.cartProduct().validProductDeliveryAreas?.map(({ timestamp }) => `${timestamp}`);
    return areas.filter(({ timestamp }) => productAreas?.includes(`${timestamp}`));
  }
}
