import { DestroyRef, inject } from '@angular/core';
import type { CheckoutSection } from '../records/cart';
import { CheckoutSections, type Verdict } from './checkout-sections';

/** Lets a section of the cart answer whenever the customer wants to order; without a verdict it says nothing at all. */
export function injectVerdict(id: CheckoutSection, verdict: () => Verdict | null | undefined) {
  inject(CheckoutSections).add(id, verdict, inject(DestroyRef));
}
