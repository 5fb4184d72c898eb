import { computed } from '@angular/core';
import { mergeAltDineIn } from '../../core/order-type';
import { injectState } from '../../core/store/state';
import { storeName } from '../../ui/texts/store-name';

/** What was chosen before, as it reads on the buttons that go on with it; null until there is a method. */
export function injectChosenMethod() {
  const state = injectState();
  const choice = state.select(({ deliveryMethodAddress }) => deliveryMethodAddress);

  return computed(() => {
    const { selectedAddress, checkSelectedAddress, selectedDineInTable } = choice();
    const [store, method] = [state.currentStore(), mergeAltDineIn(state.orderType())];
    const methods = {
      takeaway: { name: 'homepage.take-away', place: store && storeName(store, state.language()) },
      dinein: { name: 'homepage.dine-in', place: selectedDineInTable?.name },
      delivery: { name: 'homepage.delivery', place: (selectedAddress ?? checkSelectedAddress)?.formatted_address },
    };
    return method && methods[method];
  });
}
