import { ApplicationRef, DestroyRef, Injectable, inject } from '@angular/core';
import type { CheckoutSection, CompleteOrderValidationEntry } from '../records/cart';

/** Result of validating a section of the cart. If it has `errorMessages`, the customer can't order. */
export type ValidationResult = Omit<CompleteOrderValidationEntry, 'id' | 'valid'>;

/** Validators of all displayed sections of the cart. */
@Injectable({ providedIn: 'root' })
export class CheckoutValidators {
  private readonly app = inject(ApplicationRef);
  private readonly validators = new Set<() => CompleteOrderValidationEntry[]>();

  add(id: CheckoutSection, validate: () => ValidationResult | null | undefined, destroyRef: DestroyRef) {
    const validator = () => {
      const result = validate();
      return result ? [{ id, valid: !result.errorMessages.length, ...result }] : [];
    };
    this.validators.add(validator);
    destroyRef.onDestroy(() => this.validators.delete(validator));
  }

  results(): CompleteOrderValidationEntry[] {
    // Renders pending changes first, because sections register their validator when they are rendered.
    this.app.tick();
    return [...this.validators].flatMap(validator => validator());
  }
}

/**
 * Runs `validate` whenever the customer wants to order. `validate` returns null or `undefined` if it has nothing to
 * check.
 */
export function registerCheckoutValidator(id: CheckoutSection, validate: () => ValidationResult | null | undefined) {
  inject(CheckoutValidators).add(id, validate, inject(DestroyRef));
}
