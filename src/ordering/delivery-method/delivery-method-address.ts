import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { mergeAltDineIn } from '../../core/order-type';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { Session } from '../../customer/session/session';
import { openOnMap } from '../../platform/browser';
import { AutofocusDirective, injectWasPressed } from '../../ui/autofocus';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';
import { injectCarPrompt } from '../order-now/car-prompt';
import { OrderNow } from '../order-now/order-now';
import { OrderTimeComponent } from '../preorder/order-time';
import { PreorderValidationService } from '../preorder/preorder-validation';
import { StoreOnlineCheck } from '../stores/store-online-check';
import { StoreSwitch } from '../stores/store-switch';
import { DeliveryMethod } from './delivery-method';
import { type MethodRow, methodRows } from './method-rows';
import { OfferedMethods } from './offered-methods';
import { onlyOrderType } from './offers';

const labels = {
  delivery: { icon: 'scooter', text: 'delivery' },
  takeaway: { icon: 'walk', text: 'take-away' },
  car: { icon: 'car', text: 'car-take-away' },
  dinein: { icon: 'table', text: 'dine-in' },
};

/**
 * Shows the order type with its address, store, car or table, and lets the customer change each of them. In the cart,
 * also validates them for the checkout.
 */
@Component({
  selector: 'app-delivery-method-address',
  imports: [AutofocusDirective, IconComponent, IonButton, NgTemplateOutlet, OrderTimeComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.card]': 'cartMode()' },
  templateUrl: './delivery-method-address.html',
  styleUrl: './delivery-method-address.scss',
})
export class DeliveryMethodAddressComponent {
  readonly cartMode = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly offeredMethods = inject(OfferedMethods);
  private readonly orderNow = inject(OrderNow);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly preorderValidation = inject(PreorderValidationService);
  private readonly session = inject(Session);
  private readonly analytics = inject(AnalyticsService);
  private readonly promptForCar = injectCarPrompt();
  private readonly translateService = inject(TranslateService);
  protected readonly openOnMap = openOnMap;

  private readonly choice = this.state.select(state => state.deliveryMethodAddress);
  private readonly storeCount = this.state.select(state => state.stores.stores?.length ?? 0);
  private readonly hasOnlineInfo = this.state.select(state => !!state.stores.checkStoreOnlineInfo);
  private readonly onlineCheck = inject(StoreOnlineCheck);
  protected readonly isPreparationTimeLoading = computed(() => !this.hasOnlineInfo() && !this.onlineCheck.hasFailed());
  protected readonly orderType = computed(() => mergeAltDineIn(this.state.orderType()));
  /** True while guests use the shared account of a table. With this account, they can only change the table. */
  private readonly isTableAccount = computed(() => !!this.state.user()?.only_dinein);

  /** Translation key of the reason why the customer can't order yet. */
  private readonly problem = computed(() => {
    if (!this.orderType()) return 'delivery-method-address.you-must-select-a-delivery-method';
    if (this.orderType() === 'delivery' && !this.choice().selectedAddress)
      return 'delivery-method-address.you-must-select-an-address';
    return undefined;
  });
  /** True while a newly chosen address is being checked. Meanwhile the page shows the former choice. */
  protected readonly isAddressLoading = computed(() => !!this.choice().selectedAddressLoading);
  /** An address that is still being checked doesn't count as an error. */
  protected readonly isValid = computed(
    () => !this.problem() || this.isAddressLoading() || !!this.choice().checkSelectedAddress,
  );

  protected readonly hasSeveralMethods = computed(
    () => !onlyOrderType({ ...this.offeredMethods.offers(), deliveryInfo: false }),
  );
  /** True if only take-away is offered. A button "Delivery" then explains that no store delivers. */
  protected readonly offersOnlyTakeaway = computed(() => {
    const { delivery, dineIn, carTakeaway } = this.offeredMethods.offers();
    return this.orderType() === 'takeaway' && !delivery && !dineIn && !carTakeaway && !this.isTableAccount();
  });
  protected readonly orderTypeLabel = computed(() => {
    const isBroughtToCar =
      this.choice().carTakeAwayPlateNumber && this.offeredMethods.offers().carTakeaway && !this.isTableAccount();
    const orderType = this.orderType() ?? 'delivery';
    return labels[orderType === 'takeaway' && isBroughtToCar ? 'car' : orderType];
  });
  protected readonly canPreorder = computed(
    () =>
      !this.cartMode() &&
      !this.isTableAccount() &&
      this.state.currentStore()?.preorderActive &&
      this.orderType() !== 'dinein',
  );

  protected readonly rows = computed(() => {
    this.translateService.currentLang();
    const rows = methodRows(this.choice(), {
      store: this.state.currentStore(),
      storeCount: this.storeCount(),
      language: this.state.language(),
      translate: key => this.translateService.instant(key),
    });
    return this.isTableAccount() ? rows.filter(({ changeableDetail }) => changeableDetail === 'table') : rows;
  });

  /**
   * True after the customer has pressed the button to choose an order type. After the choice, another button replaces
   * it and therefore has to get the focus.
   */
  protected readonly wasPressed = injectWasPressed('app-delivery-method-address ion-button');

  constructor() {
    registerCheckoutValidator('delivery-method-address', () => {
      const problem = this.cartMode() && this.problem();
      return problem ? { errorMessages: [problem], modal: 'selectDeliveryMethodModal' } : undefined;
    });
  }

  /**
   * Lets the customer choose the order type. First asks guests with a table's account whether to continue at the table,
   * and signs them out if they decline.
   */
  protected async chooseMethod() {
    if (this.isTableAccount() && this.offeredMethods.offers().dineIn) {
      const question = 'delivery-method-address.do-you-want-to-continue-the-dinein-order-without-connection';
      const { role } = await this.dialogs.alert(question, {
        buttons: [
          { text: 'no', role: 'no' },
          { text: 'yes', role: 'yes' },
        ],
      });
      if (role !== 'yes' && role !== 'no') return;
      if (role === 'no') this.signOut();
    }
    this.offeredMethods.startOrder();
  }

  protected changeDetail(detail: MethodRow['changeableDetail']) {
    const { carTakeAwayPlateNumber: plate, carTakeAwayComments: comments } = this.choice();
    const handlers: Record<NonNullable<typeof detail>, () => unknown> = {
      address: () => this.orderNow.begin('delivery'),
      'delivering-store': () => this.chooseStore(),
      'takeaway-store': () => this.orderNow.startTakeaway(plate ? { plate, comments } : undefined),
      car: () => this.changePlateNumbers(),
      table: () => this.orderNow.begin('dine-in'),
    };
    if (detail) void handlers[detail]();
  }

  protected showDeliveryInfo() {
    this.orderNow.showDeliveryInfo();
  }

  protected chooseSlot() {
    void this.preorderValidation.chooseSlot();
  }

  private async chooseStore() {
    const store_id = await this.storeSwitch.choose({ onlyValidStores: true });
    if (store_id) await this.storeSwitch.change(store_id);
  }

  private async changePlateNumbers() {
    const car = await this.promptForCar();
    if (car) this.deliveryMethod.change({ carTakeAwayPlateNumber: car.plate, carTakeAwayComments: car.comments });
  }

  private signOut() {
    this.analytics.report('logged_out');
    this.session.signOut({ keepDelivery: true });
  }
}
