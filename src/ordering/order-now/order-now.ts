import { Injectable, inject } from '@angular/core';
import type { DeliveryMode } from '../../core/records/delivery';
import { selectPlatform } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { RecaptchaGate } from '../../customer/sign-in/recaptcha-gate';
import { injectDialogs } from '../../ui/dialogs';
import { injectContinueToCatalog } from '../delivery-method/continue-to-catalog';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { offersOf } from '../delivery-method/offers';
import { FixedAddressesService } from '../fixed-points/fixed-addresses';
import * as popups from '../popups';
import { StoreSwitch } from '../stores/store-switch';
import { type Car, injectCarPrompt } from './car-prompt';
import { injectTableAccessCheck } from './table-access';

/** Continues after the customer has chosen an order type: asks for the address, store, car or table. */
@Injectable({ providedIn: 'root' })
export class OrderNow {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly fixedAddresses = inject(FixedAddressesService);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly recaptchaGate = inject(RecaptchaGate);
  private readonly analytics = inject(AnalyticsService);
  private readonly promptForCar = injectCarPrompt();
  private readonly mayChooseTable = injectTableAccessCheck();
  private readonly continueToCatalog = injectContinueToCatalog();

  /** Order types on offer. Stores without delivery areas don't count as delivering. */
  readonly offers = this.state.select(({ stores, groupApp }) =>
    offersOf(stores.stores, groupApp.groupApp, { withAreas: true }),
  );

  async begin(mode: DeliveryMode) {
    const handlers: Record<DeliveryMode, () => unknown> = {
      delivery: () => this.startDelivery(),
      'take-away': () => this.startTakeaway(),
      'car-take-away': () => this.startCarTakeaway(),
      'dine-in': () => this.startDineIn(),
    };
    await handlers[mode]();
  }

  /** Selects take-away. Lets the customer choose a store if there are several. */
  async startTakeaway(car?: Car) {
    const stores = this.state.now(state => state.stores.stores) ?? [];
    const mustChooseStore = stores.length > 1 || this.state.group()?.pickupModal;
    const takeAwayFrom = (store_id: string) =>
      this.storeSwitch.change(store_id, { afterChange: () => this.deliveryMethod.chooseTakeaway(car) });
    this.closeOrderTypePopup();
    const isChosen = mustChooseStore
      ? await this.storeSwitch.choose({ takeawayMode: car ? 'car-take-away' : 'take-away', accept: takeAwayFrom })
      : stores[0] && (await takeAwayFrom(stores[0].store_id));
    if (isChosen) this.continueToCatalog();
  }

  /**
   * Opens the choice of a table, with the table and store from a link or scanned code preselected. Resolves with null
   * if the popup could not open.
   */
  chooseTable(table_id: string | null = null, store_id: string | null = null) {
    this.closeOrderTypePopup();
    this.dialogs.close(popups.dineInPopup.id);
    return this.dialogs.open(popups.dineInPopup, {
      selectedTableIdFromLink: table_id,
      selectedStoreFromLink: store_id,
    });
  }

  showDeliveryInfo() {
    this.closeOrderTypePopup();
    void this.dialogs.open(popups.deliveryInfoPopup);
  }

  private async startDelivery() {
    if (this.offers().deliveryInfo) return this.showDeliveryInfo();
    this.analytics.report('selected_delivery_method');
    // Waits for the customer's record, which contains their addresses.
    const hideSpinner = this.dialogs.showSpinner();
    await this.state.visitorReady();
    hideSpinner();
    await this.chooseAddress();
  }

  private async chooseAddress(): Promise<void> {
    const { fixedPointsAddressSystemActive, vatBasedCustomerAddressesActive, disable_address_crud } =
      this.state.group() ?? {};
    const user = this.state.user();
    // With `vatBasedCustomerAddressesActive`, addresses belong to customers' companies. Guests have none and can't add
    // any.
    if (vatBasedCustomerAddressesActive && !user) {
      this.closeOrderTypePopup();
      return this.loginPopups.requireLogin(() => this.chooseAddress());
    }
    const skipsCaptcha = user || this.state.now(state => state.deliveryMethodAddress.selectedAddress);
    if (!skipsCaptcha && this.state.now(selectPlatform) === 'browser' && !(await this.recaptchaGate.pass())) return;

    this.closeOrderTypePopup();
    if (fixedPointsAddressSystemActive) {
      const hasOwnAddress =
        vatBasedCustomerAddressesActive || user?.addresses?.some(({ fixed_address_id }) => !fixed_address_id);
      // With `disable_address_crud`, customers can't add an address. Those without one can only choose a meeting point.
      const destination =
        disable_address_crud && !hasOwnAddress
          ? 'fixed-points-selection'
          : await this.dialogs.open(popups.fixedPointsPromptPopup);
      if (destination === 'fixed-points-selection') return this.fixedAddresses.choose();
      if (!destination) return;
    }
    await (user?.addresses?.length || vatBasedCustomerAddressesActive
      ? this.dialogs.open(popups.savedAddressesPopup)
      : this.dialogs.open(popups.newAddressPopup));
  }

  private async startCarTakeaway() {
    const car = await this.promptForCar();
    if (car) await this.startTakeaway(car);
  }

  private async startDineIn() {
    if (await this.mayChooseTable()) void this.chooseTable();
  }

  /**
   * Closes the popup to choose an order type. Called only when the next step begins, so that the popup stays visible
   * until then.
   */
  private closeOrderTypePopup() {
    this.dialogs.close(popups.orderNowPopup.id);
  }
}
