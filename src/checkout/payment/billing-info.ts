import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { pick } from 'es-toolkit';
import { bankIcon } from '../../core/pictures';
import type { BillingInfo, PaymentGatewayId } from '../../core/records/payment';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { InvalidDirective, showInvalid } from '../../ui/invalid';
import { PopupShellComponent } from '../../ui/popup-shell';
import { SelectComponent } from '../../ui/select';
import { countries } from './countries';
import { gatewayInfo } from './gateways';

type Field = 'CardHolderName' | 'billAddress' | 'billAddressNumber' | 'billZip';

const keyPrefix = 'popups.billing-info.';
const addressFields = ['billAddress', 'billAddressNumber', 'billZip'] as const;
const fields: Record<Field, { label: string; errorKey: string; autocomplete: string }> = {
  CardHolderName: { label: 'card-holder-name', errorKey: 'CardHolderName', autocomplete: 'cc-name' },
  billAddress: { label: 'address', errorKey: 'billAddress', autocomplete: 'billing address-line1' },
  billAddressNumber: { label: 'address-number', errorKey: 'billAddressNumber', autocomplete: 'off' },
  billZip: { label: 'zip', errorKey: 'zip', autocomplete: 'billing postal-code' },
};

/** Popup with a form for the card holder's address. */
@Component({
  selector: 'app-billing-info',
  imports: [InvalidDirective, IonButton, IonCheckbox, IonInput, PopupShellComponent, SelectComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './billing-info.html',
  styleUrl: './billing-info.scss',
})
export class BillingInfoComponent {
  readonly gateway_id = input.required<PaymentGatewayId>();
  readonly billingInfo = input<BillingInfo>();
  /** Delivery address, which the customer can choose as the card holder's address. */
  readonly deliveryAddress = input<string>();

  readonly popup = injectPopup<BillingInfo>();
  private readonly dialogs = injectDialogs();
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  protected readonly sameAsDelivery = linkedSignal(() => !!this.deliveryAddress());
  protected readonly draft = linkedSignal((): BillingInfo => ({ billCountry: 'Greece', ...this.billingInfo() }));
  protected readonly bankLogo = computed(() => {
    const icon = gatewayInfo(this.gateway_id()).icon;
    return icon && { ...icon, src: bankIcon(icon.file) };
  });
  protected readonly countries = countries.map(name => ({ value: name, name }));

  protected readonly rows = computed(() => {
    const hasHolderField = gatewayInfo(this.gateway_id()).wantsHolderName || !!this.billingInfo()?.CardHolderName;
    const fieldNames: Field[] = [
      ...(hasHolderField ? (['CardHolderName'] as const) : []),
      ...(this.sameAsDelivery() ? [] : addressFields),
    ];
    return fieldNames.map(name => {
      const { label, ...field } = fields[name];
      return { ...field, name, label: keyPrefix + label, problem: problemOf(name, this.draft()[name]) };
    });
  });

  protected change(name: Field | 'billCountry', value: string) {
    this.draft.update(draft => ({ ...draft, [name]: value }));
  }

  protected onSubmit() {
    const isIncomplete =
      this.rows().some(({ problem }) => problem) || (!this.sameAsDelivery() && !this.draft().billCountry);
    if (isIncomplete) {
      showInvalid(this.host);
      return void this.dialogs.toast(`${keyPrefix}please-fill-all-the-billing-info`, { duration: 20_000 });
    }
    const fieldNames = this.rows().map(({ name }) => name);
    const typedFields = pick(this.draft(), this.sameAsDelivery() ? fieldNames : [...fieldNames, 'billCountry']);
    this.popup.close(
      this.sameAsDelivery() ? { ...typedFields, order_formatted_address: this.deliveryAddress() } : typedFields,
    );
  }
}

/** Returns the translation key of a field's error. Banks accept names in Latin letters only. */
function problemOf(name: Field, value: string | undefined) {
  if (!value) return `${keyPrefix}${fields[name].errorKey}-field-required`;
  return name === 'CardHolderName' && !/^[A-Za-z. ]+$/.test(value) ? `${keyPrefix}only-latin` : undefined;
}
