import { ChangeDetectionStrategy, Component, computed, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { gateways } from '../checkout/payment/gateways';
import { brandIcons } from '../checkout/payment/payment-icons';
import { bankIcon } from '../core/pictures';
import type { PaymentGatewayId } from '../core/records/payment';
import { settings } from '../core/settings';
import { injectState } from '../core/store/state';
import { PageOrPopupComponent } from '../frame/page-or-popup';
import { LoaderComponent } from '../ui/loader';
import { MarkupPipe } from '../ui/texts/markup';
import { textFor } from '../ui/texts/text-for';
import { StoreChoiceComponent } from './store-choice';

const brands = ['visa', 'mastercard', 'maestro', 'discover', 'diners', 'american'] as const;

/** Company details, payment terms and accepted cards of a store. */
@Component({
  selector: 'app-payment-terms',
  imports: [LoaderComponent, MarkupPipe, PageOrPopupComponent, StoreChoiceComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './payment-terms.html',
  styleUrl: './payment-terms.scss',
})
export class PaymentTermsPage {
  protected readonly state = injectState();
  protected readonly bankIcon = bankIcon;
  protected readonly supportEmail = settings().supportEmail;
  protected readonly brandIcons = brandIcons;

  protected readonly stores = this.state.select(({ stores }) =>
    stores.stores?.filter(({ showPaymentTerms }) => showPaymentTerms),
  );
  private readonly currentStoreId = this.state.select(({ currentStore }) => currentStore.currentStoreId);
  protected readonly chosenStoreId = linkedSignal(() => this.currentStoreId());
  protected readonly store = computed(() => {
    const stores = this.stores() ?? [];
    return stores.length === 1 ? stores[0] : stores.find(({ store_id }) => store_id === this.chosenStoreId());
  });

  protected readonly securityText = computed(() => {
    const { active, paymentsSecurity } = this.store()?.paymentGateways?.alpha ?? {};
    return active && textFor(paymentsSecurity, this.state.language());
  });
  protected readonly termsText = computed(() => textFor(this.store()?.paymentTerms?.terms, this.state.language()));
  protected readonly hasTermsOfUse = computed(() => !!textFor(this.state.group()?.termsOfUse, this.state.language()));
  protected readonly gateways = computed(() =>
    (Object.keys(gateways) as PaymentGatewayId[]).flatMap(id => {
      const { nameInTerms } = gateways[id];
      const gateway = this.store()?.paymentGateways?.[id];
      if (!nameInTerms || !gateway?.active) return [];
      return { id, service: nameInTerms, brands: brands.filter(brand => gateway.cards?.[brand]) };
    }),
  );
}
