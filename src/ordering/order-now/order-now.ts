import { Injectable, inject } from '@angular/core';
import type { DeliveryMode } from '../../core/records/delivery';
import { selectPlatform } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { RecaptchaGate } from '../../customer/sign-in/recaptcha-gate';
import { injectDialogs } from '../../ui/dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { injectToCatalog } from '../delivery-method/to-catalog';
import { FixedAddressesService } from '../fixed-points/fixed-addresses';
import * as popups from '../popups';
import { StoreSwitch } from '../stores/store-switch';
import { type Car, injectAskCar } from './ask-car';
import { injectDineInGate } from './dine-in-gate';

/** Goes on once the customer has said how to get the order: asks for the address, the store, the car or the table. */
@Injectable({ providedIn: 'root' })
export class OrderNowModalPopupsService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly method = inject(DeliveryMethod);
  private readonly stores = inject(StoreSwitch);
  private readonly fixedAddresses = inject(FixedAddressesService);
  private readonly gate = inject(RecaptchaGate);
  private readonly analytics = inject(AnalyticsService);
  private readonly askCar = injectAskCar();
  private readonly mayChooseTable = injectDineInGate();
  private readonly toCatalog = injectToCatalog();

  async begin(mode: DeliveryMode | 'delivery-info-modal') {
    const ways: Record<typeof mode, () => unknown> = {
      delivery: () => this.deliver(),
      'take-away': () => this.pickupOrder(),
      'car-take-away': () => this.bringToCar(),
      'dine-in': () => this.dineIn(),
      'delivery-info-modal': () => this.showDeliveryInfo(),
    };
    await ways[mode]();
  }

  /** Take-away from the store that the customer picks, where there are several. */
  async pickupOrder(car?: Car) {
    const stores = this.state.now(state => state.stores.stores) ?? [];
    const asks = stores.length > 1 || this.state.group()?.pickupModal;
    const accept = (store_id: string) =>
      this.stores.change(store_id, { chooseWithIt: () => this.method.chooseTakeaway(car) });
    this.leaveChoice();
    const chosen = asks
      ? await this.stores.choose({ mode: car ? 'car-take-away' : 'take-away', accept })
      : stores[0] && (await accept(stores[0].store_id));
    if (chosen) this.toCatalog();
  }

  /** A link or a scanned code may have named the table. Answers with null when nobody could be asked. */
  chooseTable(table_id: string | null = null, store_id: string | null = null) {
    this.leaveChoice();
    this.dialogs.close(popups.dineInPopup.id);
    return this.dialogs.open(popups.dineInPopup, {
      selectedTableIdFromLink: table_id,
      selectedStoreFromLink: store_id,
    });
  }

  showDeliveryInfo() {
    this.leaveChoice();
    void this.dialogs.open(popups.deliveryInfoPopup);
  }

  private async deliver() {
    this.analytics.report('selected_delivery_method');
    // A customer has addresses, which come with their record.
    const done = this.dialogs.loading();
    await this.state.visitorReady();
    done();
    const { fixedPointsAddressSystemActive, vatBasedCustomerAddressesActive } = this.state.group() ?? {};
    const user = this.state.user();
    const saved = user?.addresses?.length || vatBasedCustomerAddressesActive;
    const known = saved || user || this.state.now(state => state.deliveryMethodAddress.selectedAddress);
    if (!known && this.state.now(selectPlatform) === 'browser' && !(await this.gate.pass())) return;

    this.leaveChoice();
    if (fixedPointsAddressSystemActive) {
      const where = await this.dialogs.open(popups.fixedPointsPromptPopup);
      if (where === 'fixed-points-selection') return this.fixedAddresses.choose();
      if (!where) return;
    }
    await (saved ? this.dialogs.open(popups.savedAddressesPopup) : this.dialogs.open(popups.newAddressPopup));
  }

  private async bringToCar() {
    const car = await this.askCar();
    if (car) await this.pickupOrder(car);
  }

  private async dineIn() {
    if (await this.mayChooseTable()) void this.chooseTable();
  }

  /** The choice between the methods stays open until the next step takes its place. */
  private leaveChoice() {
    this.dialogs.close(popups.orderNowPopup.id);
  }
}
