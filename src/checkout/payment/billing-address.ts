import { Injectable, inject } from '@angular/core';
import { delay } from 'es-toolkit';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { BillingInfo, PaymentGatewayId } from '../../core/records/payment';
import { SetNewCardBillingInfo } from '../../core/store/checkout';
import { injectState } from '../../core/store/state';
import { injectDialogs, preloadPopup } from '../../ui/dialogs';
import { billingInfoPopup, billingInfoVerifyPopup } from '../popups';
import { gatewayInfo } from './gateways';
import type { Payment } from './payment-page';
import { cardDataFor, tokenOf } from './saved-cards';

/** Asks the customer for the card holder's address. Many banks require it, each in its own format. */
@Injectable({ providedIn: 'root' })
export class BillingAddress {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();

  /** Resolves with the address in the bank's format, or with `undefined` if the customer cancels or the check fails. */
  async collect({ gateway: { id, store_id }, card, order }: Payment): Promise<BillingInfo | undefined> {
    const cardData = cardDataFor(card, store_id);
    const savedAddress = cardData?.billingInfo;
    const acceptedAddress = this.state.now(state => state.paymentGateWays.newCardBillingInfo);
    const deliveryAddress = order?.fixed_address_id ? undefined : order?.formatted_address;
    if (!tokenOf(cardData) || !isComplete(savedAddress, id))
      return this.openForm(id, acceptedAddress ?? savedAddress, deliveryAddress);

    // If the bank accepts the address that was saved with the card, the customer sees no form.
    const verification = await this.verify(savedAddress);
    if (!verification || (verification.success && verification.banks?.[id])) return verification?.banks?.[id];
    await this.dialogs.alertError(verification);
    return this.openForm(id, savedAddress);
  }

  /** Shows the form until the bank accepts the address and the customer confirms the result. */
  private async openForm(
    id: PaymentGatewayId,
    draft?: BillingInfo,
    deliveryAddress?: string,
  ): Promise<BillingInfo | undefined> {
    preloadPopup(billingInfoVerifyPopup);
    const typedAddress = await this.dialogs.open(billingInfoPopup, {
      gateway_id: id,
      billingInfo: draft,
      deliveryAddress,
    });
    const verification = typedAddress && (await this.verify(typedAddress));
    if (!verification) return undefined;
    const bankAddress = verification.success && verification.banks?.[id];
    if (!bankAddress) {
      // Delays the error until the form is open again, because the error refers to fields of the form.
      void delay(2000).then(() => this.dialogs.alertError(verification));
      return this.openForm(id, typedAddress);
    }
    this.state.dispatch(new SetNewCardBillingInfo(typedAddress));
    const choice = await this.dialogs.open(billingInfoVerifyPopup, { gateway_id: id, verification });
    if (choice === 'fix') return this.openForm(id, typedAddress);
    return choice ? bankAddress : undefined;
  }

  /** Checks the address on the server. If the request fails, shows an error and resolves with `undefined`. */
  private async verify(address: BillingInfo) {
    const hideSpinner = this.dialogs.showSpinner();
    const response = await responseOrNull(this.data.verifyBillingInfo(address));
    hideSpinner();
    if (response === null) void this.dialogs.alertUnreachable();
    return response ?? undefined;
  }
}

function isComplete(address: BillingInfo | undefined, id: PaymentGatewayId): address is BillingInfo {
  const { billAddress, billZip, billCountry, CardHolderName } = address ?? {};
  return !!billAddress && !!billZip && !!billCountry && (!gatewayInfo(id).wantsHolderName || !!CardHolderName);
}
