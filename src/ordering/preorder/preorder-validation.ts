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
  /** Tells that the former slot is gone. */
  showNotValidDateToast?: boolean;
  /** What the customer has just asked for by a button. */
  fromCartButtons?: 'orderNow' | 'preOrder';
  /** The product can't be ordered for now. */
  fromProductDetails?: boolean;
}

/** Opens the choice of a preorder slot, and drops a slot that the store does not offer any more. */
@Injectable({ providedIn: 'root' })
export class PreorderValidationService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly deliveryMethod = inject(DeliveryMethod);
  private isOpen = false;

  /** Another method, another store or fresh days may leave a chosen slot behind. */
  startListening() {
    this.state
      .watch(state =>
        pick(state.deliveryMethodAddress, ['orderPickup', 'dineIn', 'preorderResponse', 'selectedPreorderDate']),
      )
      .subscribe(() => this.check());
  }

  async chooseSlot(options: PreorderPopupInputs = {}) {
    if (this.isOpen) return;
    this.isOpen = true;
    await this.dialogs.open(preorderPopup, options);
    this.isOpen = false;
  }

  async chooseSlotForProduct() {
    await this.chooseSlot({ fromProductDetails: true });
    this.state.dispatch(new SetRecalculateProductPreorderAvailability(`${Date.now()}`));
  }

  private check() {
    const { selectedPreorderDate: slot, preorderResponse: days } = this.state.now(state => state.deliveryMethodAddress);
    const orderType = mergeAltDineIn(this.state.orderType());
    // An open popup checks what it fetches itself.
    if (this.isOpen || !slot?.hour || !days || !orderType || orderType === 'dinein') return;
    if (isSlotOffered(slot, orderType, days)) return;
    this.deliveryMethod.dropPreorder();
    void this.chooseSlot({ showNotValidDateToast: true });
  }
}
