import { injectState } from '../core/store/state';

/** What the cart costs by the last answer of the server, as text; empty while that is nothing. */
export const injectCartTotal = () =>
  injectState().select(({ cartPrices }) => {
    const total = Number(cartPrices.cartPrices?.grand_total);
    return total ? `${total}€` : '';
  });
