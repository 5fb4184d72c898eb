import { ApplicationRef, DestroyRef, Injectable, inject } from '@angular/core';
import type { CheckoutSection, CompleteOrderValidationEntry } from '../records/cart';

/** An order may go on as long as no section has a message for the customer. */
export type ValidationResult = Omit<CompleteOrderValidationEntry, 'id' | 'valid'>;

/** The sections of the cart that are on screen. */
@Injectable({ providedIn: 'root' })
export class CheckoutValidators {
  private readonly app = inject(ApplicationRef);
  private readonly sections = new Set<() => CompleteOrderValidationEntry[]>();

  add(id: CheckoutSection, verdict: () => ValidationResult | null | undefined, owner: DestroyRef) {
    const section = () => {
      const answer = verdict();
      return answer ? [{ id, valid: !answer.errorMessages.length, ...answer }] : [];
    };
    this.sections.add(section);
    owner.onDestroy(() => this.sections.delete(section));
  }

  verdicts(): CompleteOrderValidationEntry[] {
    // Draws first what the last change of the state shows: a section that isn't drawn yet could not object.
    this.app.tick();
    return [...this.sections].flatMap(section => section());
  }
}

/** Asks a section of the cart for its verdict whenever the customer wants to order; null or undefined: it has none. */
export function registerCheckoutValidator(id: CheckoutSection, verdict: () => ValidationResult | null | undefined) {
  inject(CheckoutValidators).add(id, verdict, inject(DestroyRef));
}
