import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, pairwise } from 'rxjs';
import type { Address } from '../../core/records/address';
import { isSameCompany } from '../../core/same-company';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../customer/record/customer-record';
import { ChoiceComponent } from '../../ui/choice';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { AddressService } from '../address/address-check';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { invoiceListPopup, newAddressPopup } from '../popups';

/** Popup to select one of the customer's addresses, or to add or delete addresses. */
@Component({
  selector: 'app-order-now-settings-popup',
  imports: [
    ChoiceComponent,
    EmptyComponent,
    IconComponent,
    IonBadge,
    IonButton,
    PopupShellComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="title()">
      @if (isEditable()) {
        <button
          slot="start"
          type="button"
          class="icon-button"
          [class.deleting]="deletesOnTap()"
          [attr.aria-label]="'delete' | translate"
          [attr.aria-pressed]="deletesOnTap()"
          [disabled]="isBusy()"
          (click)="toggleDeleting()"
        >
          @if (isSaving()) {
            <ion-spinner />
          } @else {
            <app-icon src="assets/icons/trash.svg" />
          }
        </button>
      }
      @if (vatNumber(); as vat) {
        <p>{{ 'cart.cart-components.invoice.vat-number' | translate }}: {{ vat }}</p>
      }
      @for (address of addresses(); track address.address_id) {
        <button appChoice [name]="address.formatted_address" [disabled]="isBusy()" (click)="onAddressTap(address)">
          @if (deletesOnTap()) {
            <app-icon slot="start" class="deleting" src="assets/icons/trash.svg" />
          }
          @if (address.unverified) {
            <ion-badge color="warning">{{ 'popups.order-now-popup.unverified' | translate }}</ion-badge>
          }
        </button>
      } @empty {
        <app-empty icon="assets/icons/pin.svg" [text]="emptyText()" />
      }
      @if (isEditable()) {
        <ion-button slot="footer" [disabled]="isChecking()" (click)="addNewAddress()">
          @if (isChecking()) {
            <ion-spinner />
          } @else {
            {{ 'popups.order-now-popup.add-new-address' | translate }}
          }
        </ion-button>
      }
      @if (hasCompanyAddresses() && sellsToCompanies()) {
        <ion-button slot="footer" [disabled]="isChecking()" (click)="chooseCompany()">
          @if (isChecking()) {
            <ion-spinner />
          } @else {
            {{ 'popups.order-now-popup.select-new-vat' | translate }}
          }
        </ion-button>
      }
    </app-popup-shell>
  `,
  styles: `
    .deleting {
      color: var(--ion-color-danger);
      font-size: 24px;
    }
  `,
})
export class OrderNowSettingsPopupComponent {
  private readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly record = inject(CustomerRecord);
  private readonly addressService = inject(AddressService);
  private readonly deliveryMethod = inject(DeliveryMethod);

  /** True if each company of the customer has its own addresses. */
  protected readonly hasCompanyAddresses = computed(() => !!this.state.group()?.vatBasedCustomerAddressesActive);
  protected readonly sellsToCompanies = computed(() => !!this.state.currentStore()?.vatBasedCustomerProductsActive);
  protected readonly isEditable = computed(
    () => !this.hasCompanyAddresses() && !this.state.group()?.disable_address_crud,
  );
  private readonly companyId = this.state.select(state => state.auth.migration_customer_id);
  private readonly invoiceCompany = this.state.select(state => state.selectedInvoice.selectedInvoice);
  protected readonly vatNumber = computed(() =>
    this.hasCompanyAddresses() && this.sellsToCompanies() ? this.invoiceCompany()?.vatNumber : undefined,
  );

  private readonly savedAddresses = computed(() => this.state.user()?.addresses ?? []);
  protected readonly addresses = computed(() => {
    const company = this.hasCompanyAddresses() && this.companyId();
    return company
      ? this.savedAddresses().filter(address => isSameCompany(address.migration_customer_id, company))
      : this.savedAddresses();
  });
  protected readonly title = computed(
    () => `popups.order-now-popup.${this.sellsToCompanies() ? 'delivered-to' : 'your-addresses'}`,
  );
  protected readonly emptyText = computed(
    () => `popups.order-now-popup.there-are-no-saved-addresses${this.savedAddresses().length ? '-for-vat' : ''}`,
  );

  protected readonly isChecking = this.state.select(state => !!state.deliveryMethodAddress.selectedAddressLoading);
  protected readonly isSaving = signal(false);
  protected readonly isBusy = computed(() => this.isChecking() || this.isSaving());
  /** While true, a tap on an address deletes it. */
  protected readonly deletesOnTap = signal(false);

  constructor() {
    this.state
      .watch(state => !!state.deliveryMethodAddress.selectedAddressLoading)
      .pipe(
        pairwise(),
        filter(([, checking]) => !checking),
      )
      .subscribe(() => this.popup.close());
  }

  protected toggleDeleting() {
    this.deletesOnTap.update(deleting => !deleting);
    if (this.deletesOnTap())
      void this.dialogs.toast('popups.order-now-popup.tap-to-address-to-delete', { position: 'bottom' });
  }

  protected onAddressTap(address: Address) {
    if (this.deletesOnTap()) void this.confirmDeletion(address);
    else void this.addressService.selectAddress(address);
  }

  protected addNewAddress() {
    void this.dialogs.open(newAddressPopup);
  }

  protected chooseCompany() {
    void this.dialogs.open(invoiceListPopup);
  }

  private async confirmDeletion(address: Address) {
    const options = { header: 'delete', subHeader: address.formatted_address };
    const isConfirmed = await this.dialogs.confirm(
      'popups.order-now-popup.do-you-want-to-delete-this-address',
      options,
    );
    if (isConfirmed) await this.deleteAddress(address);
  }

  private async deleteAddress({ address_id }: Address) {
    this.isSaving.set(true);
    const saved = await this.record.save(({ addresses = [] }) => ({
      addresses: addresses.filter(address => address.address_id !== address_id),
    }));
    this.isSaving.set(false);
    if (!saved) return;
    this.deletesOnTap.set(false);
    const currentAddress = this.state.now(
      ({ deliveryMethodAddress }) =>
        deliveryMethodAddress.selectedAddress ?? deliveryMethodAddress.checkSelectedAddress,
    );
    if (currentAddress?.address_id === address_id) this.deliveryMethod.clear();
  }
}
