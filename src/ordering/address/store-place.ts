import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { openOnMap } from '../../platform/browser';
import { EmptyComponent } from '../../ui/empty';
import { PopupShellComponent } from '../../ui/popup-shell';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { storeLatLng } from './areas';
import { MapComponent } from './map';
import { PlaceMarkerComponent } from './place-marker';

/** Small map with a store's marker; empty if the store has no coordinates. */
@Component({
  selector: 'app-store-place',
  imports: [MapComponent, PlaceMarkerComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (latLng(); as latLng) {
      <app-map
        light
        [options]="{ zoom: 18, center: { lat: latLng.lat + 0.00008, lng: latLng.lng } }"
        (ready)="map.set($event)"
      />
      @if (map(); as map) {
        <app-place-marker
          picture="store"
          [map]="map"
          [latLng]="latLng"
          [name]="name()"
          [text]="address() ?? ''"
          [open]="isInfoOpen()"
          (pressed)="isInfoOpen.set(true)"
          (closed)="isInfoOpen.set(false)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
    }
  `,
})
export class StorePlaceComponent {
  readonly store = input.required<Store>();

  private readonly language = injectState().language;
  protected readonly latLng = computed(() => storeLatLng(this.store()));
  protected readonly name = computed(() => storeName(this.store(), this.language(), 'panel'));
  protected readonly address = computed(() => storeAddress(this.store(), this.language()));
  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  protected readonly isInfoOpen = signal(false);
}

/** Full-screen map of a store with a link to directions. */
@Component({
  selector: 'app-reservation-location-preview',
  imports: [EmptyComponent, IonButton, PopupShellComponent, StorePlaceComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell back title="reservation-app.map" filled>
      @if (latLng(); as latLng) {
        <app-store-place [store]="selectedStore()" />
        <ion-button (click)="openOnMap(latLng)">{{ 'reservation-app.directionsStore' | translate }}</ion-button>
      } @else {
        <app-empty icon="assets/icons/pin.svg" [text]="selectedStore().address ?? ''" />
      }
    </app-popup-shell>
  `,
  styles: `
    app-store-place {
      flex: 1;
    }

    ion-button {
      position: absolute;
      bottom: calc(10px + var(--ion-safe-area-bottom, 0px));
      left: 50%;
      width: min(70%, 500px);
      translate: -50%;
    }
  `,
})
export class ReservationLocationPreviewComponent {
  readonly selectedStore = input.required<Store>();

  protected readonly openOnMap = openOnMap;
  protected readonly latLng = computed(() => storeLatLng(this.selectedStore()));
}
