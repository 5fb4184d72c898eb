import { findEmail } from './find-email';

it.each([
  ['anna@example.com', 'anna@example.com'],
  ['my address is a.b+c@mail.example.gr, thanks', 'a.b+c@mail.example.gr'],
  ['Anna.B@example.com', 'Anna.B@example.com'],
  ['anna@Example.com', undefined],
  ['anna@example', undefined],
  ['', undefined],
])('returns the first email address in "%s": %s', (text, email) => {
  expect(findEmail(text)).toBe(email);
});
