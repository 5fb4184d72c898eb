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
import { invoiceListPopup, newAddressPopup } from '../popups';

/** The customer's own addresses: one is chosen, or the list is changed. */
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
      @if (editable()) {
        <button
          slot="start"
          type="button"
          class="icon-button"
          [class.deleting]="deleting()"
          [attr.aria-label]="'delete' | translate"
          [attr.aria-pressed]="deleting()"
          [disabled]="busy()"
          (click)="toggleDeleting()"
        >
          @if (saving()) {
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
        <button appChoice [name]="address.formatted_address" [disabled]="busy()" (click)="tap(address)">
          @if (deleting()) {
            <app-icon slot="start" class="deleting" src="assets/icons/trash.svg" />
          }
          @if (address.unverified) {
            <ion-badge color="warning">{{ 'popups.order-now-popup.unverified' | translate }}</ion-badge>
          }
        </button>
      } @empty {
        <app-empty icon="assets/icons/pin.svg" [text]="none()" />
      }
      @if (editable()) {
        <ion-button slot="footer" [disabled]="checking()" (click)="addNewAddress()">
          @if (checking()) {
            <ion-spinner />
          } @else {
            {{ 'popups.order-now-popup.add-new-address' | translate }}
          }
        </ion-button>
      }
      @if (byCompany() && sellsToCompanies()) {
        <ion-button slot="footer" [disabled]="checking()" (click)="chooseCompany()">
          @if (checking()) {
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
  private readonly service = inject(AddressService);

  /** Each company of the customer has addresses of its own. */
  protected readonly byCompany = computed(() => !!this.state.group()?.vatBasedCustomerAddressesActive);
  protected readonly sellsToCompanies = computed(() => !!this.state.currentStore()?.vatBasedCustomerProductsActive);
  protected readonly editable = computed(() => !this.byCompany() && !this.state.group()?.disable_address_crud);
  private readonly company = this.state.select(state => state.auth.migration_customer_id);
  private readonly invoice = this.state.select(state => state.selectedInvoice.selectedInvoice);
  protected readonly vatNumber = computed(() =>
    this.byCompany() && this.sellsToCompanies() ? this.invoice()?.vatNumber : undefined,
  );

  private readonly saved = computed(() => this.state.user()?.addresses ?? []);
  protected readonly addresses = computed(() => {
    const company = this.byCompany() && this.company();
    return company
      ? this.saved().filter(address => isSameCompany(address.migration_customer_id, company))
      : this.saved();
  });
  protected readonly title = computed(
    () => `popups.order-now-popup.${this.sellsToCompanies() ? 'delivered-to' : 'your-addresses'}`,
  );
  protected readonly none = computed(
    () => `popups.order-now-popup.there-are-no-saved-addresses${this.saved().length ? '-for-vat' : ''}`,
  );

  protected readonly checking = this.state.select(state => !!state.deliveryMethodAddress.selectedAddressLoading);
  protected readonly saving = signal(false);
  protected readonly busy = computed(() => this.checking() || this.saving());
  /** A tap on an address deletes it. */
  protected readonly deleting = signal(false);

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
    this.deleting.update(deleting => !deleting);
    if (this.deleting()) void this.dialogs.toast('popups.order-now-popup.tap-to-address-to-delete');
  }

  protected tap(address: Address) {
    if (this.deleting()) void this.askToDelete(address);
    else void this.service.selectAddress(address);
  }

  protected addNewAddress() {
    void this.dialogs.open(newAddressPopup);
  }

  protected chooseCompany() {
    void this.dialogs.open(invoiceListPopup);
  }

  private async askToDelete(address: Address) {
    const look = { header: 'delete', subHeader: address.formatted_address };
    const sure = await this.dialogs.confirm('popups.order-now-popup.do-you-want-to-delete-this-address', look);
    if (sure) await this.deleteAddress(address);
  }

  private async deleteAddress({ address_id }: Address) {
    this.saving.set(true);
    const saved = await this.record.save(({ addresses = [] }) => ({
      addresses: addresses.filter(address => address.address_id !== address_id),
    }));
    this.saving.set(false);
    if (!saved) return;
    this.deleting.set(false);
    const used = this.state.now(({ deliveryMethodAddress: now }) => now.selectedAddress ?? now.checkSelectedAddress);
    if (used?.address_id === address_id) this.service.clearDeliveryMethod();
  }
}
