import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { isEqual, pick } from 'es-toolkit';
import { pairwise } from 'rxjs';
import { mealVoucherIcon } from '../../core/pictures';
import type { SavedCard } from '../../core/records/payment';
import { selectHasBottomButtonRoom } from '../../core/store/selectors';
import { removeFirst } from '../../core/store/slice';
import { injectState } from '../../core/store/state';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { navigationToBankPopup } from '../../customer/popups';
import { CustomerRecord } from '../../customer/record/customer-record';
import { injectCustomersOnly } from '../../frame/customers-only';
import { PageComponent } from '../../frame/page';
import type { SelectableStore } from '../../ordering/stores/store-choice';
import { StoreSwitch } from '../../ordering/stores/store-switch';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { storeName } from '../../ui/texts/store-name';
import { cardGatewayPopup, paymentFramePopup } from '../popups';
import { accountsForNewCard, storeIdsForNewCard } from './card-accounts';
import { PaymentGatewaysService } from './payment-gateways';

const cardKey = (card: SavedCard) => pick(card, ['timestamp', 'number', 'expiry']);

/** Page of the customer's saved cards, where they can also save a new one. */
@Component({
  selector: 'app-payment-cards',
  imports: [DatePipe, EmptyComponent, IonButton, IconComponent, ListStatusComponent, PageComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './payment-cards.html',
  styleUrl: './payment-cards.scss',
})
export class PaymentCardsPage {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly customerRecord = inject(CustomerRecord);
  private readonly gateways = inject(PaymentGatewaysService);
  private readonly storeSwitch = inject(StoreSwitch);

  protected readonly voucherIcon = mealVoucherIcon();
  private readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  /** True if the button to add a card is at the bottom of the page, false if it is in the header. */
  protected readonly hasBottomButton = this.state.select(selectHasBottomButtonRoom);
  protected readonly cards = computed(() =>
    this.gateways.cards().map(card => ({ ...card, storeNames: card.invalid ? '' : this.storeNamesOf(card) })),
  );

  constructor() {
    injectCustomersOnly('payment-cards.you-must-be-logged-in-to-see-payment-cards');
    // Closes the bank's page once the new card has been saved.
    this.state
      .watch(({ auth }) => auth.user?.cards?.length ?? 0)
      .pipe(pairwise())
      .subscribe(([before, now]) => {
        if (now <= before) return;
        this.dialogs.close(paymentFramePopup.id);
        this.dialogs.close(navigationToBankPopup.id);
      });
  }

  protected async remove(card: SavedCard) {
    const options = { header: 'payment-cards.attention!', yes: 'OK', no: 'payment-cards.cancel' };
    if (!(await this.dialogs.confirm('payment-cards.do-you-want-to-delete-your-card', options))) return;
    // Changes the saved list instead of saving `this.cards()`, whose cards were changed for display.
    await this.customerRecord.save(({ cards = [] }) => ({
      cards: removeFirst(cards, other => isEqual(cardKey(other), cardKey(card))),
    }));
  }

  protected async saveCard() {
    const gatewaysByStore = this.gateways.gatewaysByStore();
    const storeIds = storeIdsForNewCard(gatewaysByStore);
    const store_id = storeIds.length ? await this.chooseStore(storeIds) : undefined;
    if (storeIds.length && !store_id) return;
    const paymentGateways = accountsForNewCard(store_id ? { [store_id]: gatewaysByStore[store_id] } : gatewaysByStore);
    if (!paymentGateways.length)
      return void this.dialogs.alert('payment-cards.there-is-not-a-payment-gateway-support-card-save');
    const [firstGateway, ...otherGateways] = paymentGateways;
    const gateway = otherGateways.length
      ? await this.dialogs.open(cardGatewayPopup, { paymentGateways })
      : firstGateway;
    if (gateway) void this.gateways.pay({ gateway, purpose: 'saveCard', amount: 1 });
  }

  private chooseStore(storeIds: string[]) {
    const storesForSelection = this.stores().map((store): SelectableStore => ({
      ...store,
      canSaveCard: storeIds.includes(store.store_id),
    }));
    return this.storeSwitch.choose({ storesForSelection, forSaveCard: true });
  }

  private storeNamesOf({ stores = [] }: SavedCard) {
    const cardStores = this.stores().filter(({ store_id }) =>
      stores.some(cardStore => cardStore.store_id === store_id),
    );
    return cardStores.map(store => storeName(store, this.state.language())).join(', ');
  }
}
