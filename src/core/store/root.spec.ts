import { combineReducers } from '@ngrx/store';
import { reducers } from './root';

it('starts with an empty state, except for the values that the first screen needs', () => {
  const initialState = combineReducers(reducers)(undefined, { type: 'start' });
  const filledFields = Object.entries(initialState).flatMap(([slice, fields]) =>
    Object.entries(fields)
      .filter(([, value]) => value && (typeof value !== 'object' || Object.keys(value).length))
      .map(([field, value]) => [`${slice}.${field}`, value]),
  );
  expect(Object.fromEntries(filledFields)).toEqual({
    'appInitLoading.appInitLoadingStep': 'init',
    'auth.internetConnectedFlag': true,
    'firebaseRecaptcha.token': 'no-token',
  });
});
