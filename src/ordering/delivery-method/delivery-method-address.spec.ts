import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Address } from '../../core/records/address';
import { CheckoutValidators } from '../../core/store/checkout-validators';
import { SetDineIn, SetOrderPickup, SetSelectedAddress } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { DeliveryMethodAddressComponent } from './delivery-method-address';

const home: Address = { address_id: 'home', formatted_address: 'Elias 3' };
const noMethod = 'delivery-method-address.you-must-select-a-delivery-method';
const noAddress = 'delivery-method-address.you-must-select-an-address';

it.each([
  ['no order type', null, null, null, noMethod],
  ['delivery without an address', false, false, null, noAddress],
  ['delivery with an address', false, false, home, undefined],
  ['take-away', true, false, null, undefined],
  ['dine-in', false, true, null, undefined],
])(
  'requires an order type at the checkout, and an address for deliveries: %s',
  async (_, orderPickup, dineIn, address, problem) => {
    TestBed.configureTestingModule({
      providers: [provideStore(reducers), provideTranslateService(), provideRouter([]), provideIonicAngular()],
    });
    const state = TestBed.runInInjectionContext(injectState);
    state.dispatch(new SetOrderPickup(orderPickup), new SetDineIn(dineIn), new SetSelectedAddress(address));
    const fixture = TestBed.createComponent(DeliveryMethodAddressComponent);
    fixture.componentRef.setInput('cartMode', true);
    await fixture.whenStable();

    const results = TestBed.inject(CheckoutValidators).results();
    expect(results.map(({ errorMessages }) => errorMessages)).toEqual(problem ? [[problem]] : []);
  },
);
