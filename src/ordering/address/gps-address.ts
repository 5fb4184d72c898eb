import {
  ChangeDetectionStrategy,
  Component,
  afterRenderEffect,
  inject,
  input,
  model,
  output,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { AddressAtCoordinatesResponse } from '../../core/data/responses';
import type { Address, AddressComponents } from '../../core/records/address';
import { injectState } from '../../core/store/state';
import type { Point } from '../../platform/position';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';
import { AddressDraft, requiredParts } from './address-draft';
import { injectLocate } from './locate';
import { MapKit } from './map-kit';

/** Finds the address at which the customer stands, for those whose phone may tell. */
@Component({
  selector: 'app-gps-address',
  imports: [AnimationComponent, IconComponent, IonButton, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (locating()) {
      <div class="veil">
        <app-animation name="location-animation" [speed]="1.5" [width]="240" />
      </div>
    } @else if (!draft.newAddress()) {
      <button
        type="button"
        class="icon-button"
        [disabled]="asking()"
        [attr.aria-label]="'new-address-modal.locate-again' | translate"
        (click)="gpsMode() ? findMe() : offer()"
      >
        <app-icon src="assets/icons/gps.svg" />
      </button>
    }
    @if (gpsMode() && !locating() && addressFromGps(); as found) {
      <section>
        @if (asking()) {
          <ion-spinner />
        } @else {
          <p>{{ found.street }} {{ found.street_number }}, {{ found.postal_code }}</p>
        }
        <ion-button expand="block" [disabled]="asking()" (click)="complete()">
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

    button {
      position: absolute;
      right: var(--space-4);
      bottom: var(--space-4);
      z-index: 2;
      width: 56px;
      height: 56px;
      background: var(--accent);
      color: var(--accent-contrast);
      box-shadow: var(--shadow);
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
  /** The customer wants to be found; typing has to wait. */
  readonly gpsMode = model(false);

  readonly givenUp = output();
  readonly saved = output();

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly locate = injectLocate();
  private readonly kit = inject(MapKit);
  protected readonly draft = inject(AddressDraft);

  protected readonly locating = signal(false);
  protected readonly asking = signal(false);
  protected readonly addressFromGps = signal<AddressComponents | undefined>(undefined);
  private readonly gpsLocation = signal<Point | undefined>(undefined);

  constructor() {
    afterRenderEffect(onCleanup => {
      const [map, position] = [this.map(), this.gpsMode() && this.gpsLocation()];
      if (!map || !position) return;
      map.setOptions({ center: position, zoom: 19 });
      const marker = this.kit.marker(map, 'gps', { position });
      onCleanup(() => marker.setMap(null));
    });
    void this.offer();
  }

  protected async offer() {
    const wanted = await this.dialogs.confirm('new-address-modal.do-you-want-to-find-you-location-from-gps', {
      header: 'new-address-modal.location',
      no: 'no',
    });
    if (wanted) await this.findMe();
  }

  protected async findMe() {
    this.gpsMode.set(true);
    this.gpsLocation.set(undefined);
    this.addressFromGps.set(undefined);
    const { place } = await this.locate({ busy: busy => this.locating.set(busy) });
    if (!place) return this.givenUp.emit();
    this.gpsLocation.set(place);
    this.locating.set(true);
    // The customer sees the place on the map before its address is looked up.
    await delay(1000);
    const answer = await this.getAddressFromCoordinates(place);
    this.locating.set(false);
    this.addressFromGps.set(answer?.address);
  }

  /** The customer completes what was found; another post code has to fit the place. */
  protected async complete() {
    const [found, place] = [this.addressFromGps(), this.gpsLocation()];
    if (!place || !requiredParts.some(part => found?.[part])) return;
    const typed = await this.askParts(found);
    if (!typed) return;
    const postCode = typed.postal_code === found?.postal_code ? null : typed.postal_code;
    if (!(await this.getAddressFromCoordinates(place, postCode))) return;
    const done = this.dialogs.loading();
    const saved = await this.draft.save(addressAt(place, { ...found, ...typed }));
    done();
    if (saved) this.saved.emit();
  }

  private async askParts(found: AddressComponents = {}): Promise<AddressComponents | undefined> {
    const labels = { street: 'street', street_number: 'street-number', postal_code: 'post-code' };
    const { role, values } = await this.dialogs.alert('', {
      kind: 'gps-address',
      header: 'new-address-modal.address',
      backdropDismiss: false,
      inputs: requiredParts.map(name => ({
        name,
        value: found[name] ?? '',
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
    const filled = requiredParts.every(part => typed[part]?.trim());
    if (!filled) void this.dialogs.toast('new-address-modal.please-fill-all-the-address-fields', { header: 'alert' });
    return filled;
  }

  private async getAddressFromCoordinates(
    { lat, lng }: Point,
    postCodeForCheck: string | null = null,
  ): Promise<AddressAtCoordinatesResponse | undefined> {
    const { group = '', googleMapsCountryCode } = this.state.group() ?? {};
    const languageCode = this.state.language();
    const query = { gpsLat: lat, gpsLng: lng, languageCode, googleMapsCountryCode, group, postCodeForCheck };
    this.asking.set(true);
    try {
      const answer = await this.data.getAddressFromCoordinates(query);
      if (answer.deliveryAreas) this.draft.deliveryAreas.set(answer.deliveryAreas);
      if (answer.success) return answer;
      void this.dialogs.refusal(answer);
    } catch {
      void this.dialogs.unreachable();
    } finally {
      this.asking.set(false);
    }
    return undefined;
  }
}

function addressAt({ lat, lng }: Point, parts: AddressComponents): Address {
  const { street, street_number, postal_code, region = null, state = null, city = null } = parts;
  return {
    googleLat: lat,
    googleLng: lng,
    userLat: lat,
    userLng: lng,
    formatted_address: `${street} ${street_number}, ${city ? `${city} ` : ''}${postal_code}`,
    address_components: { street, street_number, postal_code, region, state, city },
  };
}
