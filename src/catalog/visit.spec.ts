import { type Situation, needsOf } from './visit';

const { signedIn, ownPrices, byCompany, onlyFavourites } = {
  signedIn: { signedIn: true },
  ownPrices: { ownPrices: true },
  byCompany: { byCompany: true },
  onlyFavourites: { onlyFavourites: true },
};

it.each<[Partial<Situation>, string]>([
  [{ ...ownPrices, ...signedIn, ...byCompany }, 'company prices'],
  [{ ...ownPrices, ...signedIn, ...byCompany, ...onlyFavourites }, 'company prices favourites'],
  [{ ...ownPrices, ...signedIn, ...onlyFavourites }, 'prices favourites'],
  [{ ...ownPrices, ...signedIn }, 'prices'],
  [{ ...ownPrices }, ''],
  [{ ...byCompany, ...onlyFavourites }, 'company favourites'],
  [{ ...byCompany, ...signedIn }, ''],
  [{ ...onlyFavourites, ...signedIn }, 'favourites'],
  [{ ...signedIn }, ''],
  [{}, ''],
])('%j waits for "%s"', (situation, needs) => {
  const nobody = { signedIn: false, ownPrices: false, byCompany: false, onlyFavourites: false };
  expect(needsOf({ ...nobody, ...situation }).join(' ')).toBe(needs);
});
