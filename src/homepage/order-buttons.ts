import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { selectReservationStores } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectChosenMethod } from '../ordering/delivery-method/chosen-method';
import { OfferedMethods } from '../ordering/delivery-method/offered-methods';
import { invoiceListPopup } from '../ordering/popups';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { injectDialogs } from '../ui/dialogs';
import { SpinnerLabelDirective } from '../ui/spinner-label';
import { injectGroupText } from '../ui/texts/group-text';
import { MarkupPipe } from '../ui/texts/markup';

/** Buttons that lead from the home page to an order, with the most likely one highlighted. */
@Component({
  selector: 'app-order-buttons',
  imports: [MarkupPipe, SpinnerLabelDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './order-buttons.html',
  styleUrl: './order-buttons.scss',
})
export class OrderButtonsComponent {
  /** False if there is no space for the group's custom buttons. */
  readonly showCustomButtons = input(true);

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly offeredMethods = inject(OfferedMethods);
  private readonly storeSwitch = inject(StoreSwitch);

  protected readonly groupText = injectGroupText();
  protected readonly store = this.state.currentStore;
  protected readonly design = computed(() => this.state.group()?.design_settings);
  protected readonly customButtonSettings = computed(() => this.design()?.customHomepageButtons);
  protected readonly customButtons = computed(() => {
    const { active, button_one, button_two } = this.customButtonSettings() ?? {};
    return active && this.showCustomButtons() ? [button_one, button_two].filter(button => button?.active) : [];
  });

  protected readonly hasCart = this.state.select(state => !!state.cart.products?.length);
  protected readonly isCheckingAddress = this.state.select(
    state => !!state.deliveryMethodAddress.selectedAddressLoading,
  );
  protected readonly chosenMethod = injectChosenMethod();
  protected readonly reservationStoreCount = this.state.select(state => selectReservationStores(state).length);

  protected customText(name: 'homeMenuButtonCustomText' | 'homeNewOrderButtonCustomText') {
    const design = this.design();
    return design?.[`${name}Enabled`] && design[name]?.[this.state.language()];
  }

  protected openPage(page = '') {
    void this.router.navigateByUrl(`/${page}`, { replaceUrl: true });
  }

  protected async startOrder() {
    if (await this.chooseCompany()) this.offeredMethods.startOrder({ navigate: true });
  }

  protected async openCatalog() {
    if (this.chosenMethod()) return this.openPage('catalog');
    if (!(await this.chooseCompany())) return;
    const stores = this.state.now(state => state.stores.stores) ?? [];
    if (stores.length > 1) await this.storeSwitch.chooseCatalog();
    else this.openPage('catalog');
  }

  /**
   * Asks customers with several companies to choose one, if the store's products and prices depend on the company.
   * Resolves with false if the customer closes the list.
   */
  private async chooseCompany() {
    if (!this.store()?.vatBasedCustomerProductsActive) return true;
    const companies = this.state.user()?.invoiceData?.filter(company => company.migration_customer_id) ?? [];
    return companies.length < 2 || !!(await this.dialogs.open(invoiceListPopup));
  }
}
