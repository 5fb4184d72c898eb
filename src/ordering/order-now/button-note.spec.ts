import { noteFor } from './button-note';

const bothTexts = { takeaway_button: 'Welcome back', new_customer_takeaway_button: 'First one free' };
const guest = { visitor: 'guest', isRegular: false } as const;
const signedIn = { visitor: 'customer', isRegular: false } as const;

it.each([
  [bothTexts, guest, 'First one free'],
  [bothTexts, signedIn, 'First one free'],
  [bothTexts, { ...signedIn, isRegular: true }, 'Welcome back'],
  [bothTexts, { ...guest, visitor: 'unknown' as const }, undefined],
  [{ takeaway_button: 'Hello' }, guest, 'Hello'],
])('returns the note on the take-away button, given the texts %j and the visitor %j: %s', (texts, visitor, note) => {
  expect(noteFor(texts, 'takeaway_button', visitor)).toBe(note);
});
