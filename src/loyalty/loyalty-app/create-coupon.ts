import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { differenceBy } from 'es-toolkit';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { LoyaltyCouponRequest } from '../../core/data/requests';
import type { LoyaltyProductRule } from '../../core/records/loyalty';
import { selectLanguage } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { Session } from '../../customer/session/session';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { SelectComponent } from '../../ui/select';
import { Spinner } from '../../ui/spinner';
import { storeName } from '../../ui/texts/store-name';
import { textFor } from '../../ui/texts/text-for';
import { showError } from '../../ui/with-error-alert';
import { stampsOf } from './stamps';

type UseType = LoyaltyCouponRequest['use_type'];

const useTypeDetails: Record<UseType, { name: string; animation: string; speed: number }> = {
  online: { name: 'loyaltySystem.online-coupon', animation: 'online-sale', speed: 0.8 },
  instore: { name: 'loyaltySystem.instore-coupon', animation: 'shopping-store', speed: 1.2 },
};

/** Creates a coupon from a full stamp card, for online orders or for the till. */
@Component({
  selector: 'app-create-coupon-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, SelectComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './create-coupon.html',
  styleUrl: './create-coupon.scss',
})
export class CreateCouponModalComponent {
  readonly campaign = input.required<LoyaltyProductRule>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly customerLists = inject(CustomerLists);
  private readonly session = inject(Session);
  private readonly translateService = inject(TranslateService);

  protected readonly language = this.state.language;
  protected readonly textFor = textFor;
  protected readonly useTypeDetails = useTypeDetails;
  protected readonly useTypes = computed<UseType[]>(() =>
    this.state.group()?.only_loyalty_app ? ['instore'] : ['online', 'instore'],
  );
  protected readonly storeOptions = this.state.select(state =>
    (state.stores.stores ?? []).map(store => ({
      value: store.store_id,
      name: storeName(store, selectLanguage(state), 'chooser'),
    })),
  );
  private readonly currentStoreId = this.state.select(({ currentStore }) => currentStore.currentStoreId);
  /** Store for the coupon. Starts with the current store, but keeps its value when the current store changes. */
  protected readonly store_id = linkedSignal<string | null, string | null>({
    source: this.currentStoreId,
    computation: (currentStoreId, previous) => previous?.value ?? currentStoreId,
  });

  private readonly products = this.state.select(({ loyaltySystem }) => loyaltySystem.userLoyaltyProducts ?? []);
  private readonly stamps = computed(() => stampsOf(this.campaign(), this.products()));

  protected readonly creatingType = signal<UseType | undefined>(undefined);
  protected readonly isCreated = signal(false);

  protected async createCoupon(use_type: UseType) {
    const store = this.storeOptions().find(({ value }) => value === this.store_id());
    if (!store || this.popup.locked()) return;
    const translate = (text: string, values = {}): string => this.translateService.instant(text, values);
    const question = `${translate('loyaltySystem.create-alert')}: ${translate(use_type)}\n${translate('loyaltySystem.in-store', { store: store.name })}`;
    const options = { no: 'cancel', yes: 'OK', cssClass: 'info-message-alert' };
    if (!(await this.dialogs.confirm(question, options))) return;

    this.creatingType.set(use_type);
    this.popup.lock(true);
    const { loyalty_product_rule_id, target_quantity = 0 } = this.campaign();
    const stampsBefore = this.stamps();
    const response = await responseOrNull(
      this.data.createLoyaltyCoupon({ loyalty_product_rule_id, use_type, store_id: store.value }),
    );
    // Reloads the stamps and coupons, because the WebSocket may be disconnected and not report the changes.
    const reload = Promise.all([this.session.loadCustomer(), this.customerLists.loadCoupons()]);
    this.isCreated.set(!!response?.success);
    // After a failure, keeps the buttons disabled until the stamps have been reloaded, because the coupon may have been
    // created anyway.
    if (!response?.success) await Promise.all([showError(this.dialogs, response), reload]);
    this.creatingType.set(undefined);
    this.popup.lock(false);
    if (this.isCreated()) return void setTimeout(() => this.popup.close(), 3000);
    // Closes the popup if the stamps have been used for a coupon after all, by this request or in another window.
    const areStampsSpent =
      stampsBefore.length < Number(target_quantity) ||
      differenceBy(stampsBefore, this.stamps(), ({ timestamp }) => timestamp).length;
    if (areStampsSpent) this.popup.close();
  }
}
