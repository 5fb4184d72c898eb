import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isMeetingPoint } from '../../core/meeting-point';
import type { Address } from '../../core/records/address';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../customer/record/customer-record';
import { AddressService, withAddress } from '../../ordering/address/address-check';
import { DeliveryMethod } from '../../ordering/delivery-method/delivery-method';
import { OrderNow } from '../../ordering/order-now/order-now';
import { type AutosaveField, AutosaveFieldsComponent } from '../../ui/autosave-fields';
import { injectAutosaveForm } from '../../ui/autosave-form';
import { injectDialogs } from '../../ui/dialogs';

type Detail = 'doorbellname' | 'floor' | 'company' | 'company_manager' | 'altPhone' | 'comments';

const keyPrefix = 'cart.cart-components.delivery-info';

/** Details for the courier, such as floor and doorbell. */
@Component({
  selector: 'app-delivery-info',
  imports: [AutosaveFieldsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { id: 'delivery-info', '[inert]': '!selectedAddress()' },
  template: `
    @if (address() && !hasCompanyAddresses()) {
      <app-autosave-fields
        [title]="keyPrefix + '.delivery-info' | translate"
        [form]="form"
        [fields]="fields()"
        [valid]="!missingFields().length"
      />
    }
  `,
})
export class DeliveryInfoComponent {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly customerRecord = inject(CustomerRecord);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly addressService = inject(AddressService);
  private readonly orderNow = inject(OrderNow);
  protected readonly keyPrefix = keyPrefix;

  protected readonly selectedAddress = this.state.select(({ deliveryMethodAddress: method }) => method.selectedAddress);
  /**
   * The selected address, or an address that is still being checked. The fields are shown early, so that the page
   * doesn't move once the address is accepted.
   */
  protected readonly address = this.state.select(
    ({ deliveryMethodAddress: method }) => method.selectedAddress ?? method.checkSelectedAddress,
  );
  /** True if the group delivers to the addresses of the customer's company. */
  protected readonly hasCompanyAddresses = computed(() => !!this.state.group()?.vatBasedCustomerAddressesActive);
  private readonly isCompanyDelivery = computed(() => !!this.state.currentStore()?.customerInvoiceRequired);
  private readonly isMeetingPoint = computed(() => isMeetingPoint(this.address()));
  /** True for private addresses. Only these require doorbell and floor. */
  private readonly isHomeAddress = computed(
    () => !this.isCompanyDelivery() && !this.hasCompanyAddresses() && !this.isMeetingPoint(),
  );

  protected readonly fields = computed(() => {
    const fields: [isShown: boolean, AutosaveField<Detail>][] = [
      [this.isHomeAddress(), { name: 'doorbellname', label: `${keyPrefix}.doorbellname`, required: true }],
      [this.isHomeAddress(), { name: 'floor', label: `${keyPrefix}.floor`, required: true }],
      [
        !this.isMeetingPoint(),
        { name: 'company', label: `${keyPrefix}.${this.isCompanyDelivery() ? 'business-title' : 'company'}` },
      ],
      [this.isCompanyDelivery(), { name: 'company_manager', label: `${keyPrefix}.business-manager` }],
      [true, { name: 'altPhone', label: `${keyPrefix}.alternative-phone`, type: 'tel', autocomplete: 'tel' }],
      [true, { name: 'comments', label: `${keyPrefix}.address-comments`, type: 'long' }],
    ];
    return fields.flatMap(([isShown, field]) => (isShown ? field : []));
  });

  protected readonly form = injectAutosaveForm<Detail>({
    id: () => this.address()?.address_id,
    stored: this.address,
    required: () => (this.isHomeAddress() ? ['doorbellname', 'floor'] : []),
    save: (details, address_id) => this.save(details, address_id),
  });
  protected readonly missingFields = computed(() => {
    const { doorbellname, floor } = this.form.values();
    if (!this.isHomeAddress()) return [];
    return [!doorbellname?.trim() && 'doorbell-name', !floor?.trim() && 'floor'].filter(field => !!field);
  });

  constructor() {
    registerCheckoutValidator(
      'delivery-info',
      () =>
        this.selectedAddress() && {
          errorMessages: this.missingFields().map(field => `${keyPrefix}.please-type-${field}`),
        },
    );
  }

  private async save(details: Partial<Record<Detail, string>>, address_id: string) {
    const matches = (address?: Address | null) => address?.address_id === address_id;
    const isSaved = () => !!this.state.user()?.addresses?.some(matches);
    const hasSaved = await this.customerRecord.save(customer => {
      // An address that the customer selected as a guest isn't saved yet, so it is added. An address that was saved
      // before, but is missing in `customer`, was deleted on another device, so it is not added again.
      const current = this.address();
      const changes = current && matches(current) && !isSaved() ? withAddress(current)(customer) : {};
      const { addresses } = { ...customer, ...changes };
      return { addresses: addresses?.map(address => (matches(address) ? { ...address, ...details } : address)) };
    });
    const selectedAddress = this.selectedAddress();
    if (!hasSaved || !selectedAddress || !matches(selectedAddress)) return hasSaved;
    if (!isSaved()) return this.requestNewAddress();
    this.deliveryMethod.change({ selectedAddress: { ...selectedAddress, ...details } });
    return true;
  }

  /** Lets the customer select another address, because another device has deleted the selected one. */
  private requestNewAddress() {
    this.deliveryMethod.clear();
    void this.dialogs.toast('errorMessages.an-error-occurred-please-select-address-again');
    void this.orderNow.begin('delivery');
    return false;
  }
}
