import { filter } from 'rxjs';
import type { CheckoutSection, CompleteOrderValidationEntry } from '../records/cart';
import { AddUpdateCompleteOrderValidation } from './checkout';
import { injectState } from './state';

/** An order may go on as long as no section has a message for the customer. */
type Verdict = Omit<CompleteOrderValidationEntry, 'id' | 'valid'>;

/** Lets a section of the cart answer whenever the customer wants to order; without a verdict it says nothing at all. */
export function injectVerdict(id: CheckoutSection, verdict: () => Verdict | null | undefined) {
  const state = injectState();
  state
    .watch(({ completeOrderValidation }) => completeOrderValidation.lastValidTimestamp)
    .pipe(filter(Boolean))
    .subscribe(() => {
      const answer = verdict();
      if (!answer) return;
      state.dispatch(new AddUpdateCompleteOrderValidation({ id, valid: !answer.errorMessages.length, ...answer }));
    });
}
