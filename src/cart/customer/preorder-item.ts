import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { mergeAltDineIn } from '../../core/order-type';
import { injectState } from '../../core/store/state';
import { OrderTimeComponent } from '../../ordering/preorder/order-time';
import { PreorderValidationService } from '../../ordering/preorder/preorder-validation';
import { preparationTime } from '../../ordering/preorder/preparation-time';
import { StoreOnlineCheck } from '../../ordering/stores/store-online-check';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';

const labelsByOrderType = {
  none: { title: 'delivery-method-address.delivery-pickup-time', now: 'instantOrder' },
  delivery: { title: 'delivery-method-address.delivery-time', now: 'instantOrderDelivery' },
  takeaway: { title: 'delivery-method-address.pickup-time', now: 'instantOrderTakeAway' },
  dinein: { title: 'delivery-method-address.serving-time', now: '' },
};

/** Time of the order: as soon as possible, or a day and hour chosen by the customer. */
@Component({
  selector: 'app-cart-preorder-item',
  imports: [IconComponent, IonButton, NgTemplateOutlet, OrderTimeComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (state.currentStore()?.preorderActive) {
      <h3>{{ labels().title | translate }}</h3>
      @if (labels().now; as now) {
        <div>
          <ion-button
            size="small"
            [fill]="isPreorder() ? 'outline' : 'solid'"
            [attr.aria-pressed]="!isPreorder()"
            (click)="chooseTime('orderNow')"
          >
            {{ 'popups.pre-order-popup.' + now | translate }}
          </ion-button>
          <ion-button
            size="small"
            [fill]="isPreorder() ? 'solid' : 'outline'"
            [attr.aria-pressed]="isPreorder()"
            (click)="chooseTime('preOrder')"
          >
            {{ 'popups.pre-order-popup.preOrder' | translate }}
          </ion-button>
        </div>
      }
      @if (orderType() === 'dinein') {
        <p class="time"><ng-container [ngTemplateOutlet]="time" /></p>
      } @else {
        <button type="button" class="time" (click)="preorderService.chooseSlot()">
          <ng-container [ngTemplateOutlet]="time" />
          <app-icon src="assets/icons/chevron-right.svg" />
        </button>
      }
    }
    <ng-template #time>
      <app-icon src="assets/icons/clock.svg" />
      @if (isStoreChecked()) {
        <span>{{ label() | translate }}: <app-order-time /></span>
      } @else {
        <ion-spinner />
      }
    </ng-template>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }

    div {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-2);
    }

    .time {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      min-height: 48px;
      padding: var(--space-2) var(--space-3);
      border: 0;
      border-radius: var(--corner);
      background: var(--ion-color-deliveryMethodAddressButtons);
      color: var(--ion-color-deliveryMethodAddressButtons-contrast);
      text-align: start;
    }

    button {
      cursor: pointer;
    }

    span {
      flex: 1;
    }

    app-icon {
      flex: none;
      font-size: 22px;
    }

    ion-spinner {
      height: 20px;
      margin-inline-end: auto;
    }
  `,
})
export class CartPreorderItemComponent {
  protected readonly state = injectState();
  protected readonly preorderService = inject(PreorderValidationService);
  protected readonly orderType = computed(() => mergeAltDineIn(this.state.orderType()));
  protected readonly isPreorder = this.state.select(({ deliveryMethodAddress: { selectedPreorderDate: slot } }) =>
    Boolean(slot?.date && slot.hour),
  );
  protected readonly labels = computed(() => labelsByOrderType[this.orderType() ?? 'none']);

  private readonly onlineInfo = this.state.select(({ stores }) => stores.checkStoreOnlineInfo);
  private readonly hasResponse = signal(false);
  /**
   * True once the app knows whether the store is open, or the request has failed. After a failure, the time is shown as
   * "as soon as possible".
   */
  protected readonly isStoreChecked = computed(() => this.hasResponse() || !!this.onlineInfo());
  protected readonly label = computed(() => {
    if (this.orderType() === 'dinein') return 'delivery-method-address.at-your-table';
    const action = this.orderType() === 'takeaway' ? 'pickup' : 'delivered';
    const duration = preparationTime(this.onlineInfo(), this.orderType()).text;
    return `delivery-method-address.preorder-${action}${duration ? '' : '-hour'}`;
  });

  constructor() {
    const onlineCheck = inject(StoreOnlineCheck);
    this.state
      .watch(({ currentStore, groupApp }) => [currentStore.currentStoreId, groupApp.groupApp?.group])
      .subscribe(async () => {
        await onlineCheck.check();
        this.hasResponse.set(!!this.state.currentStore());
      });
  }

  protected chooseTime(segment: 'orderNow' | 'preOrder') {
    void this.preorderService.chooseSlot({ initialSegment: segment });
  }
}
