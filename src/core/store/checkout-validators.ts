import { ApplicationRef, DestroyRef, Injectable, inject } from '@angular/core';
import type { CheckoutSection, CompleteOrderValidationEntry } from '../records/cart';

/** An order may go on as long as no section has a message for the customer. */
export type ValidationResult = Omit<CompleteOrderValidationEntry, 'id' | 'valid'>;

/** The sections of the cart that are on screen. */
@Injectable({ providedIn: 'root' })
export class CheckoutValidators {
  private readonly app = inject(ApplicationRef);
  private readonly validators = new Set<() => CompleteOrderValidationEntry[]>();

  add(id: CheckoutSection, validate: () => ValidationResult | null | undefined, owner: DestroyRef) {
    const validator = () => {
      const result = validate();
      return result ? [{ id, valid: !result.errorMessages.length, ...result }] : [];
    };
    this.validators.add(validator);
    owner.onDestroy(() => this.validators.delete(validator));
  }

  verdicts(): CompleteOrderValidationEntry[] {
    // Draws first what the last change of the state shows: a section that isn't drawn yet could not object.
    this.app.tick();
    return [...this.validators].flatMap(validator => validator());
  }
}

/** Asks a section of the cart for its verdict whenever the customer wants to order; null or undefined: it has none. */
export function registerCheckoutValidator(id: CheckoutSection, validate: () => ValidationResult | null | undefined) {
  inject(CheckoutValidators).add(id, validate, inject(DestroyRef));
}
