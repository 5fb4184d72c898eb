import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { orderButtonPicture } from '../../core/pictures';
import type { DeliveryMode } from '../../core/records/delivery';
import type { GroupApp, Translated } from '../../core/records/group';
import { selectIsRegular, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup, preloadPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { setPopupLabel } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { injectGroupText } from '../../ui/texts/group-text';
import { newAddressPopup } from '../popups';
import { type NotedButton, noteFor } from './button-note';
import { OrderNow } from './order-now';

interface Tile {
  mode: DeliveryMode;
  label: string;
  animation: string;
  /** Field with the group's own picture for the tile. */
  imageField: keyof GroupApp & `qv_custom_${string}`;
  noteKey: NotedButton;
}

const tiles: Tile[] = [
  {
    mode: 'delivery',
    label: 'new-address-delivery',
    animation: 'delivery',
    imageField: 'qv_custom_delivery_btn_img',
    noteKey: 'delivery_button',
  },
  {
    mode: 'take-away',
    label: 'store-pickup-take-away',
    animation: 'takeaway',
    imageField: 'qv_custom_takeaway_btn_img',
    noteKey: 'takeaway_button',
  },
  {
    mode: 'car-take-away',
    label: 'car-takeaway',
    animation: 'car-take-away-animation',
    imageField: 'qv_custom_car_takeaway_btn_img',
    noteKey: 'takeaway_button',
  },
  {
    mode: 'dine-in',
    label: 'dine-in',
    animation: 'dinein',
    imageField: 'qv_custom_dinein_btn_img',
    noteKey: 'dinein_button',
  },
];

/** Popup with a large button for each order type that the stores offer. */
@Component({
  selector: 'app-order-now-popup',
  imports: [AnimationComponent, IconComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'popup.close()' },
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate">
      <app-icon src="assets/icons/close.svg" />
    </button>
    <div class="tiles" [class.three]="offeredTiles().length === 3">
      @for (tile of offeredTiles(); track tile.mode) {
        <button type="button" class="tile" [class]="tile.mode" (click)="$event.stopPropagation(); choose(tile.mode)">
          @if (note(tile.noteKey); as text) {
            <small>{{ text }}</small>
          }
          @if (picture(tile.imageField); as src) {
            <img alt="" [src]="src" />
          } @else {
            <app-animation [name]="tile.animation" [width]="80" />
          }
          <b>{{ 'popups.order-now-popup.' + tile.label | translate }}</b>
          @if (tile.mode === 'delivery' && translateText(buttonTexts().bottom_delivery_button); as text) {
            <small class="bottom">{{ text }}</small>
          }
        </button>
      }
      @if (!stores()) {
        <ion-spinner />
      }
    </div>
  `,
  styleUrls: ['../../ui/tiles.scss', './order-now-popup.scss'],
})
export class OrderNowPopupComponent {
  readonly popup = injectPopup();

  private readonly state = injectState();
  private readonly orderNow = inject(OrderNow);
  private readonly groupText = injectGroupText();

  /** Null until the stores have loaded. The tab bar can open the popup before that. */
  protected readonly stores = this.state.select(({ stores }) => stores.stores);
  protected readonly offeredTiles = computed(() => {
    const { delivery, deliveryInfo, takeaway, carTakeaway, dineIn } = this.orderNow.offers();
    const isOffered: Record<DeliveryMode, boolean> = {
      delivery: delivery || deliveryInfo,
      'take-away': takeaway,
      'car-take-away': carTakeaway,
      'dine-in': dineIn,
    };
    return tiles.filter(({ mode }) => isOffered[mode]);
  });

  protected readonly buttonTexts = computed(() => this.state.group()?.quenvo_buttons_info_messages ?? {});
  private readonly visitorInfo = this.state.select(state => ({
    visitor: selectVisitor(state),
    isRegular: selectIsRegular(state),
  }));

  constructor() {
    setPopupLabel('homepage.new-order');
    // Loads the popup that most new customers open next.
    preloadPopup(newAddressPopup);
  }

  protected async choose(mode: DeliveryMode) {
    await this.orderNow.begin(mode);
  }

  protected picture(imageField: Tile['imageField']) {
    return orderButtonPicture(this.state.group(), imageField);
  }

  protected note(button: NotedButton) {
    return this.translateText(noteFor(this.buttonTexts(), button, this.visitorInfo()));
  }

  protected translateText(text?: Translated | string) {
    return typeof text === 'string' ? text : this.groupText(text?.translations);
  }
}
