import { computed } from '@angular/core';
import { mergeAltDineIn } from '../../core/order-type';
import { injectState } from '../../core/store/state';
import { storeName } from '../../ui/texts/store-name';

/**
 * Returns a signal of the chosen order type with its store, table or address, for the buttons that continue the order.
 * Null until an order type is chosen.
 */
export function injectChosenMethod() {
  const state = injectState();
  const choice = state.select(({ deliveryMethodAddress }) => deliveryMethodAddress);

  return computed(() => {
    const { selectedAddress, checkSelectedAddress, selectedDineInTable } = choice();
    const [store, orderType] = [state.currentStore(), mergeAltDineIn(state.orderType())];
    const methods = {
      takeaway: { name: 'homepage.take-away', detail: store && storeName(store, state.language()) },
      dinein: { name: 'homepage.dine-in', detail: selectedDineInTable?.name },
      delivery: { name: 'homepage.delivery', detail: (selectedAddress ?? checkSelectedAddress)?.formatted_address },
    };
    return orderType && methods[orderType];
  });
}
