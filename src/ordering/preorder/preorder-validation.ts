import { Injectable, inject } from '@angular/core';
import { pick } from 'es-toolkit';
import { mergeAltDineIn } from '../../core/order-type';
import { SetRecalculateProductPreorderAvailability } from '../../core/store/product-view';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { preorderPopup } from '../popups';
import { isSlotOffered } from './preorder-rules';

interface PreorderPopupInputs {
  /** Shows an alert that the former slot is no longer available. */
  isSlotGone?: boolean;
  /** Button that the customer tapped in the cart; preselects the same segment in the popup. */
  initialSegment?: 'orderNow' | 'preOrder';
  /** True if the popup opens for a product that can only be preordered. */
  isForPreorderProduct?: boolean;
}

/** Opens the choice of a preorder slot, and removes a chosen slot that is no longer offered. */
@Injectable({ providedIn: 'root' })
export class PreorderValidationService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly deliveryMethod = inject(DeliveryMethod);
  private isPopupOpen = false;

  /** Checks the chosen slot whenever the order type or the preorder days change. */
  startListening() {
    this.state
      .watch(state =>
        pick(state.deliveryMethodAddress, ['orderPickup', 'dineIn', 'preorderResponse', 'selectedPreorderDate']),
      )
      .subscribe(() => this.check());
  }

  async chooseSlot(options: PreorderPopupInputs = {}) {
    if (this.isPopupOpen) return;
    this.isPopupOpen = true;
    await this.dialogs.open(preorderPopup, options);
    this.isPopupOpen = false;
  }

  async chooseSlotForProduct() {
    await this.chooseSlot({ isForPreorderProduct: true });
    this.state.dispatch(new SetRecalculateProductPreorderAvailability(`${Date.now()}`));
  }

  private check() {
    const { selectedPreorderDate: slot, preorderResponse: days } = this.state.now(state => state.deliveryMethodAddress);
    const orderType = mergeAltDineIn(this.state.orderType());
    // The open popup checks the slot itself.
    if (this.isPopupOpen || !slot?.hour || !days || !orderType || orderType === 'dinein') return;
    if (isSlotOffered(slot, orderType, days)) return;
    this.deliveryMethod.dropPreorder();
    void this.chooseSlot({ isSlotGone: true });
  }
}
