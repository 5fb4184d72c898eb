import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  afterRenderEffect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { Address, AddressComponents } from '../../core/records/address';
import { injectState } from '../../core/store/state';
import type { LatLng } from '../../platform/position';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs } from '../../ui/dialogs';
import { Spinner } from '../../ui/spinner';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { AddressDraft, requiredFields } from './address-draft';
import { injectLocate } from './locate';
import { LocateButtonComponent } from './locate-button';
import { MapKit } from './map-kit';

/** Locates the customer and lets them complete and save the address found there. */
@Component({
  selector: 'app-gps-address',
  imports: [AnimationComponent, IonButton, LocateButtonComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isLocating()) {
      <div class="veil">
        <app-animation name="location-animation" [speed]="1.5" [width]="240" />
      </div>
    } @else {
      <button
        appLocate
        [disabled]="isLoading()"
        [attr.aria-label]="'new-address-modal.locate-again' | translate"
        (click)="findMe()"
      ></button>
    }
    @if (!isLocating() && addressFromGps(); as address) {
      <section>
        @if (isLoading()) {
          <ion-spinner />
        } @else {
          <p>{{ address.street }} {{ address.street_number }}, {{ address.postal_code }}</p>
        }
        <ion-button expand="block" [disabled]="isLoading()" (click)="completeAddress()">
          {{ 'new-address-modal.fix-address' | translate }}
        </ion-button>
      </section>
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    .veil {
      display: grid;
      position: absolute;
      inset: 0;
      z-index: 3;
      place-items: center;
      background: color-mix(in srgb, var(--page) 70%, transparent);
    }

    section {
      display: grid;
      position: absolute;
      inset: var(--space-3) var(--space-3) auto;
      gap: var(--space-3);
      justify-items: center;
      padding: var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      font-weight: 600;
    }

    ion-button {
      width: 100%;
    }
  `,
})
export class GpsAddressComponent {
  readonly map = input<google.maps.Map>();

  readonly locateFailed = output();
  readonly saved = output();

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly dialogs = injectDialogs();
  private readonly locate = injectLocate();
  private readonly mapKit = inject(MapKit);
  private readonly draft = inject(AddressDraft);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly isLocating = signal(false);
  protected readonly isLoading = signal(false);
  protected readonly addressFromGps = signal<AddressComponents | undefined>(undefined);
  private readonly gpsLocation = signal<LatLng | undefined>(undefined);

  constructor() {
    afterRenderEffect(onCleanup => {
      const [map, position] = [this.map(), this.gpsLocation()];
      if (!map || !position) return;
      map.setOptions({ center: position, zoom: 19 });
      const marker = this.mapKit.createMarker(map, 'gps', { position });
      onCleanup(() => marker.setMap(null));
    });
    void this.findMe();
  }

  protected async findMe() {
    this.gpsLocation.set(undefined);
    this.addressFromGps.set(undefined);
    const { latLng } = await this.locate({ exact: true, onBusyChange: busy => this.isLocating.set(busy) });
    if (this.destroyRef.destroyed) return;
    if (!latLng) return this.locateFailed.emit();
    this.gpsLocation.set(latLng);
    this.isLocating.set(true);
    // Waits, so that the customer sees the position on the map before the address appears.
    await delay(1000);
    const result = await this.getAddressFromCoordinates(latLng);
    this.isLocating.set(false);
    this.addressFromGps.set(result?.address);
  }

  /** Lets the customer complete and save the address. A changed postal code is checked against the position first. */
  protected async completeAddress() {
    const [address, latLng] = [this.addressFromGps(), this.gpsLocation()];
    if (!latLng || !requiredFields.some(field => address?.[field])) return;
    const typedAddress = await this.promptForAddress(address);
    if (!typedAddress) return;
    const changedPostCode = typedAddress.postal_code === address?.postal_code ? null : typedAddress.postal_code;
    if (!(await this.getAddressFromCoordinates(latLng, changedPostCode))) return;
    const saved = await this.draft.save(createAddress(latLng, { ...address, ...typedAddress }), { withSpinner: true });
    if (saved && !this.destroyRef.destroyed) this.saved.emit();
  }

  private async promptForAddress(address: AddressComponents = {}): Promise<AddressComponents | undefined> {
    const labels = { street: 'street', street_number: 'street-number', postal_code: 'post-code' };
    const { role, values } = await this.dialogs.alert('', {
      id: 'gps-address',
      header: 'new-address-modal.address',
      backdropDismiss: false,
      inputs: requiredFields.map(name => ({
        name,
        value: address[name] ?? '',
        placeholder: `new-address-modal.${labels[name]}`,
      })),
      buttons: [
        { text: 'cancel', role: 'cancel' },
        { text: 'new-address-modal.save-address', role: 'confirm', handler: typed => this.isFilled(typed) },
      ],
    });
    return role === 'confirm' ? values : undefined;
  }

  private isFilled(typed: AddressComponents): boolean {
    const filled = requiredFields.every(field => typed[field]?.trim());
    if (!filled) void this.dialogs.toast('new-address-modal.please-fill-all-the-address-fields', { header: 'alert' });
    return filled;
  }

  private async getAddressFromCoordinates({ lat, lng }: LatLng, postCodeForCheck: string | null = null) {
    if (this.destroyRef.destroyed) return undefined;
    const { group = '', googleMapsCountryCode } = this.state.group() ?? {};
    const languageCode = this.state.language();
    const query = { gpsLat: lat, gpsLng: lng, languageCode, googleMapsCountryCode, group, postCodeForCheck };
    this.isLoading.set(true);
    const result = await this.withErrorAlert(this.data.getAddressFromCoordinates(query));
    this.isLoading.set(false);
    if (!result || this.destroyRef.destroyed) return undefined;
    if (result.deliveryAreas) this.draft.deliveryAreas.set(result.deliveryAreas);
    return result;
  }
}

function createAddress({ lat, lng }: LatLng, fields: AddressComponents): Address {
  const { street, street_number, postal_code, region = null, state = null, city = null } = fields;
  return {
    googleLat: lat,
    googleLng: lng,
    userLat: lat,
    userLng: lng,
    formatted_address: `${street} ${street_number}, ${city ? `${city} ` : ''}${postal_code}`,
    address_components: { street, street_number, postal_code, region, state, city },
  };
}
