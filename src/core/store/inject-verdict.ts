import { DestroyRef, inject } from '@angular/core';
import type { CheckoutSection } from '../records/cart';
import { CheckoutSections, type Verdict } from './checkout-sections';

/** Asks a section of the cart for its verdict whenever the customer wants to order; null or undefined: it has none. */
export function registerCheckoutValidator(id: CheckoutSection, verdict: () => Verdict | null | undefined) {
  inject(CheckoutSections).add(id, verdict, inject(DestroyRef));
}
