import { Injectable, inject } from '@angular/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { BillingInfo, PaymentGatewayId } from '../../core/records/payment';
import { SetNewCardBillingInfo } from '../../core/store/checkout';
import { injectState } from '../../core/store/state';
import { injectDialogs, preloadPopup } from '../../ui/dialogs';
import { billingInfoPopup, billingInfoVerifyPopup } from '../popups';
import { gatewayOf } from './gateways';
import type { Payment } from './payment-page';
import { entryFor, tokenOf } from './saved-cards';

/** Many banks want to know where the holder of a card lives, each in a form of its own. */
@Injectable({ providedIn: 'root' })
export class BillingAddress {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();

  /** Answers with the address as this payment's bank takes it; with nothing when the customer gave up. */
  async ask({ gateway: { id, store_id }, card, order }: Payment): Promise<BillingInfo | undefined> {
    const entry = entryFor(card, store_id);
    const saved = entry?.billingInfo;
    const accepted = this.state.now(state => state.paymentGateWays.newCardBillingInfo);
    const address = order?.fixed_address_id ? undefined : order?.formatted_address;
    if (!tokenOf(entry) || !isComplete(saved, id)) return this.fill(id, accepted ?? saved, address);

    // A saved card brings its address along.
    const checked = await this.verify(saved);
    if (!checked || (checked.success && checked.banks?.[id])) return checked?.banks?.[id];
    await this.dialogs.alertError(checked);
    return this.fill(id, saved);
  }

  /** Until the bank knows the address and the customer agrees with how it reads. */
  private async fill(id: PaymentGatewayId, draft?: BillingInfo, delivery?: string): Promise<BillingInfo | undefined> {
    preloadPopup(billingInfoVerifyPopup);
    const typed = await this.dialogs.open(billingInfoPopup, { gateway_id: id, billingInfo: draft, delivery });
    const checked = typed && (await this.verify(typed));
    if (!checked) return undefined;
    const bank = checked.success && checked.banks?.[id];
    if (!bank) {
      // The form first: it is what the reason is about.
      void delay(2000).then(() => this.dialogs.alertError(checked));
      return this.fill(id, typed);
    }
    this.state.dispatch(new SetNewCardBillingInfo(typed));
    const choice = await this.dialogs.open(billingInfoVerifyPopup, { gateway_id: id, verifyAddressRes: checked });
    if (choice === 'fix') return this.fill(id, typed);
    return choice ? bank : undefined;
  }

  /** Nothing when there was no answer, of which the customer has heard. */
  private async verify(address: BillingInfo) {
    const done = this.dialogs.loading();
    const answer = await this.data.verifyBillingInfo(address).catch(() => undefined);
    done();
    if (!answer) void this.dialogs.alertUnreachable();
    return answer;
  }
}

function isComplete(address: BillingInfo | undefined, id: PaymentGatewayId): address is BillingInfo {
  const { billAddress, billZip, billCountry, CardHolderName } = address ?? {};
  return !!billAddress && !!billZip && !!billCountry && (!gatewayOf(id).wantsHolder || !!CardHolderName);
}
