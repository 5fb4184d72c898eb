import type { CompleteOrderValidationEntry } from '../records/cart';
import { SetCompleteOrderValidation, completeOrderValidationReducer } from './checkout';

it('starts the list of validation results with the result in the action, or empty if there is none', () => {
  const entry: CompleteOrderValidationEntry = { id: 'cart', valid: true, errorMessages: [] };
  const start = (firstEntry: CompleteOrderValidationEntry | [] | '' | null) =>
    completeOrderValidationReducer(
      undefined,
      new SetCompleteOrderValidation({ lastValidTimestamp: 5, completeOrderValidations: firstEntry }),
    );
  expect(start(entry)).toEqual({ lastValidTimestamp: 5, completeOrderValidations: [entry] });
  for (const empty of [null, '', []] satisfies Parameters<typeof start>[0][]) {
    expect(start(empty)).toEqual({ lastValidTimestamp: 5, completeOrderValidations: [] });
  }
});
