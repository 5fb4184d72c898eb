import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { nativePlatform } from '../../platform/native-platform';
import type { LatLng } from '../../platform/position';
import { AutofocusDirective } from '../../ui/autofocus';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { injectDraft } from '../../ui/draft';
import { IconComponent } from '../../ui/icon';
import { InvalidDirective, showInvalid } from '../../ui/invalid';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { AddressDraft } from './address-draft';
import { CentrePinComponent, MarkerPinComponent } from './address-pin';
import { AddressSearchComponent } from './address-search';
import { AreaCardsComponent } from './area-cards';
import { GpsAddressComponent } from './gps-address';
import { LocateButtonComponent } from './locate-button';
import { MapComponent } from './map';
import { PinHint, pinHint } from './pin-hint';

/** Popup for a new delivery address, which the customer types or gets by GPS and then corrects on the map. */
@Component({
  selector: 'app-new-address-modal',
  imports: [
    AddressSearchComponent,
    AreaCardsComponent,
    CentrePinComponent,
    AutofocusDirective,
    GpsAddressComponent,
    IconComponent,
    InvalidDirective,
    IonButton,
    IonInput,
    LocateButtonComponent,
    MapComponent,
    MarkerPinComponent,
    PopupShellComponent,
    Spinner,
    TranslatePipe,
  ],
  providers: [AddressDraft],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './new-address.html',
  styleUrl: './new-address.scss',
})
export class NewAddressModalComponent {
  readonly popup = injectPopup();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly translateService = inject(TranslateService);
  protected readonly draft = inject(AddressDraft);
  private readonly searchDraft = injectDraft<string>(() => 'new address');

  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  protected readonly hint = signal<PinHint | undefined>(undefined);
  /** True if the customer lets the phone find the address by GPS instead of typing it. */
  protected readonly usesGps = signal(false);
  /** True while a field has the focus; cards and buttons then hide to make room for the keyboard. */
  protected readonly isTyping = signal(false);
  /** True from dragging the pin until its new position is checked; the address can't be saved meanwhile. */
  protected readonly isPinMoving = signal(false);

  /**
   * True if the fields may have changed since the last check. The submit button then checks them instead of saving the
   * address.
   */
  protected readonly needsCheck = computed(() => this.draft.touched() && !this.draft.saving());

  protected readonly isNativeApp = !!nativePlatform();
  protected readonly showsAreas = computed(() => !this.state.currentStore()?.disableDeliveryAreas);
  private readonly stores = this.state.select(state => state.stores.stores);
  protected readonly storesOnMap = computed(() =>
    this.state.currentStore() && this.showsAreas() ? this.stores() : null,
  );
  protected readonly fields = [
    { name: 'street', label: 'new-address-modal.street' },
    { name: 'street_number', label: 'new-address-modal.street-number' },
    { name: 'postal_code', label: 'new-address-modal.post-code' },
  ] as const;
  protected readonly mapOptions = { scrollwheel: false };

  constructor() {
    afterRenderEffect(() => this.map()?.setOptions({ zoomControl: !this.isNativeApp && !this.isTyping() }));
    if (this.isNativeApp) void this.offerToLocate();
  }

  protected async offerToLocate() {
    const confirmed = await this.dialogs.confirm('new-address-modal.do-you-want-to-find-you-location-from-gps', {
      header: 'new-address-modal.location',
      no: 'no',
    });
    if (confirmed) this.usesGps.set(true);
  }

  protected onMapReady(map: google.maps.Map) {
    this.map.set(map);
    this.centerMap();
  }

  protected async search(text: string) {
    if (!text.trim()) return this.dialogs.toast('new-address-modal.please-write-you-address-in-the-input');
    if (await this.draft.search(text)) this.showFoundAddress();
  }

  protected async checkFields() {
    if (await this.draft.checkAgain()) this.showFoundAddress();
    else showInvalid(this.host);
  }

  protected onPinGrabbed() {
    this.isPinMoving.set(true);
    this.hint.set(undefined);
  }

  protected async movePin(latLng: LatLng) {
    const accepted = await this.draft.checkAgain(latLng);
    this.isPinMoving.set(false);
    this.showHint(accepted);
  }

  private showFoundAddress() {
    this.showHint(false);
    this.centerMap();
  }

  private centerMap() {
    const center = this.draft.latLng();
    if (center) this.map()?.setOptions({ center, zoom: 19 });
  }

  private showHint(wasMoved: boolean) {
    const address = this.draft.newAddress() ?? {};
    const moveKey = this.isNativeApp ? 'move-the-map' : 'move-the-marker';
    this.hint.set(pinHint(address, wasMoved, moveKey, key => this.translateService.instant(key)));
  }

  protected startOver() {
    this.draft.clear();
    this.hint.set(undefined);
    this.isPinMoving.set(false);
    this.usesGps.set(false);
    this.searchDraft.drop();
    const { groupMapZoom, groupMapCenterLat, groupMapCenterLng } = this.state.group() ?? {};
    this.map()?.setOptions({
      zoom: Number(groupMapZoom),
      center: { lat: Number(groupMapCenterLat), lng: Number(groupMapCenterLng) },
    });
  }

  protected async save() {
    if (!(await this.draft.save())) return showInvalid(this.host);
    this.searchDraft.drop();
    this.popup.close();
  }
}
