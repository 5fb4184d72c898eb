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
import { FocusedDirective } from '../../ui/autofocus';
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

/** Adds a delivery address: typed, found by the phone's position, and put right on the map. */
@Component({
  selector: 'app-new-address-modal',
  imports: [
    AddressSearchComponent,
    AreaCardsComponent,
    CentrePinComponent,
    FocusedDirective,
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
  private readonly sought = injectDraft<string>(() => 'new address');

  protected readonly map = signal<google.maps.Map | undefined>(undefined);
  protected readonly hint = signal<PinHint | undefined>(undefined);
  /** The customer wants to be found; typing has to wait. */
  protected readonly gpsMode = signal(false);
  /** The customer types; cards and buttons leave the room to the keyboard. */
  protected readonly typing = signal(false);
  /** The pin is on its way, so what is shown is not what would be saved. */
  protected readonly moving = signal(false);

  /** Read anew when the form is sent: a customer who types fast is ahead of the screen. */
  protected readonly changed = computed(() => this.draft.touched() && !this.draft.saving());

  protected readonly mobilePlatform = !!nativePlatform();
  protected readonly withAreas = computed(() => !this.state.currentStore()?.disableDeliveryAreas);
  private readonly stores = this.state.select(state => state.stores.stores);
  protected readonly drawn = computed(() => (this.state.currentStore() && this.withAreas() ? this.stores() : null));
  protected readonly fields = [
    { part: 'street', label: 'new-address-modal.street' },
    { part: 'street_number', label: 'new-address-modal.street-number' },
    { part: 'postal_code', label: 'new-address-modal.post-code' },
  ] as const;
  protected readonly mapOptions = { scrollwheel: false };

  constructor() {
    afterRenderEffect(() => this.map()?.setOptions({ zoomControl: !this.mobilePlatform && !this.typing() }));
    if (this.mobilePlatform) void this.offerToLocate();
  }

  protected async offerToLocate() {
    const wanted = await this.dialogs.confirm('new-address-modal.do-you-want-to-find-you-location-from-gps', {
      header: 'new-address-modal.location',
      no: 'no',
    });
    if (wanted) this.gpsMode.set(true);
  }

  protected begin(map: google.maps.Map) {
    this.map.set(map);
    this.showPlace();
  }

  protected async search(text: string) {
    if (!text.trim()) return this.dialogs.toast('new-address-modal.please-write-you-address-in-the-input');
    if (await this.draft.search(text)) this.lookCloser();
  }

  protected async check() {
    if (await this.draft.checkAgain()) this.lookCloser();
    else showInvalid(this.host);
  }

  protected release() {
    this.moving.set(true);
    this.hint.set(undefined);
  }

  protected async movePin(place: LatLng) {
    const accepted = await this.draft.checkAgain(place);
    this.moving.set(false);
    this.tellPlace(accepted);
  }

  private lookCloser() {
    this.tellPlace(false);
    this.showPlace();
  }

  private showPlace() {
    const center = this.draft.place();
    if (center) this.map()?.setOptions({ center, zoom: 19 });
  }

  private tellPlace(moved: boolean) {
    const address = this.draft.newAddress() ?? {};
    const move = this.mobilePlatform ? 'move-the-map' : 'move-the-marker';
    this.hint.set(pinHint(address, moved, move, key => this.translateService.instant(key)));
  }

  protected startAgain() {
    this.draft.clear();
    this.hint.set(undefined);
    this.moving.set(false);
    this.gpsMode.set(false);
    this.sought.drop();
    const { groupMapZoom, groupMapCenterLat, groupMapCenterLng } = this.state.group() ?? {};
    this.map()?.setOptions({
      zoom: Number(groupMapZoom),
      center: { lat: Number(groupMapCenterLat), lng: Number(groupMapCenterLng) },
    });
  }

  protected async save() {
    if (!(await this.draft.save())) return showInvalid(this.host);
    this.sought.drop();
    this.popup.close();
  }
}
