import { noteFor } from './button-note';

const both = { takeaway_button: 'Welcome back', new_customer_takeaway_button: 'First one free' };
const guest = { visitor: 'guest', hasOrdered: false } as const;
const signedIn = { visitor: 'customer', hasOrdered: false } as const;

it.each([
  [both, guest, 'First one free'],
  [both, signedIn, 'First one free'],
  [both, { ...signedIn, hasOrdered: true }, 'Welcome back'],
  [both, { ...guest, visitor: 'unknown' as const }, undefined],
  [{ takeaway_button: 'Hello' }, guest, 'Hello'],
])('selects one of the notes %j for the visitor %j: %s', (texts, visitor, note) => {
  expect(noteFor(texts, 'takeaway_button', visitor)).toBe(note);
});
