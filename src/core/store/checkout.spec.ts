import type { CompleteOrderValidationEntry } from '../records/cart';
import { SetCompleteOrderValidation, completeOrderValidationReducer } from './checkout';

it('begins a check of the cart with a first verdict or with none', () => {
  const verdict: CompleteOrderValidationEntry = { id: 'cart', valid: true, errorMessages: [] };
  const begin = (first: CompleteOrderValidationEntry | [] | '' | null) =>
    completeOrderValidationReducer(
      undefined,
      new SetCompleteOrderValidation({ lastValidTimestamp: 5, completeOrderValidations: first }),
    );
  expect(begin(verdict)).toEqual({ lastValidTimestamp: 5, completeOrderValidations: [verdict] });
  for (const none of [null, '', []] satisfies Parameters<typeof begin>[0][]) {
    expect(begin(none)).toEqual({ lastValidTimestamp: 5, completeOrderValidations: [] });
  }
});
