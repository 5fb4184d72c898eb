import { ApplicationRef, DestroyRef, Injectable, inject } from '@angular/core';
import type { CheckoutSection, CompleteOrderValidationEntry } from '../records/cart';

/** An order may go on as long as no section has a message for the customer. */
export type Verdict = Omit<CompleteOrderValidationEntry, 'id' | 'valid'>;

/** The sections of the cart that are on screen. */
@Injectable({ providedIn: 'root' })
export class CheckoutSections {
  private readonly app = inject(ApplicationRef);
  private readonly sections = new Set<() => CompleteOrderValidationEntry[]>();

  add(id: CheckoutSection, verdict: () => Verdict | null | undefined, owner: DestroyRef) {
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
