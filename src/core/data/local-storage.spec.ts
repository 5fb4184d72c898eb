import { TestBed } from '@angular/core/testing';
import { LocalStorage } from './local-storage';

describe('LocalStorage', () => {
  let storage: LocalStorage;
  beforeEach(() => {
    storage = TestBed.inject(LocalStorage);
  });

  it('writes and reads values in the format of previous app versions', () => {
    storage.write('qv_token', 'a"b');
    storage.write('default_language', 'en');
    storage.write('darkTheme', false);
    storage.write('winnerModalSeen', 1767600000000);
    storage.write('selectedPaymentMethodID', 'cash');
    expect({ ...localStorage }).toEqual({
      qv_token: 'a"b',
      default_language: '"en"',
      darkTheme: 'no',
      winnerModalSeen: '1767600000000',
      selectedPaymentMethodID: '"cash"',
    });
    expect(storage.read('default_language')).toBe('en');
    expect(storage.read('darkTheme')).toBe(false);
    expect(storage.read('winnerModalSeen')).toBe(1767600000000);
  });

  it.each([
    ['cart', '{broken'],
    ['cart', 'undefined'],
    ['cart', '{}'],
    ['cart', ''],
    ['cart', '[null]'],
    ['cart', '{"lines":[]}'],
    ['deliveryMethodAddress', '[]'],
    ['selectedPaymentMethodID', '5'],
    ['currentDrawAcceptedTerms', 'yesterday'],
    ['qv_token', ''],
  ] as const)('returns null if the value of "%s" is the unusable text %j', (key, text) => {
    localStorage.setItem(key, text);
    expect(storage.read(key)).toBeNull();
  });

  it.each([
    ['[]', []],
    ['[{"options":null},{"options":[null,{"choices":null}]}]', [{}, { options: [{}] }]],
  ])('returns the saved cart without nulls: %s', (text, cart) => {
    localStorage.setItem('cart', text);
    expect(storage.read('cart')).toEqual(cart);
  });

  it('removes an invalid value from localStorage when it is read', () => {
    localStorage.setItem('cart', '{broken');
    storage.read('cart');
    expect(localStorage.getItem('cart')).toBeNull();
  });

  it('changes one field of a saved record, and keeps the others', () => {
    storage.patch('deliveryMethodAddress', { orderPickup: true, dineIn: false });
    storage.patch('deliveryMethodAddress', { orderPickup: null });
    expect(storage.read('deliveryMethodAddress')).toEqual({ orderPickup: null, dineIn: false });
  });

  it('emits missed changes when the browser restores the page from its back/forward cache', () => {
    storage.write('qv_token', 'anna');
    storage.write('store_id', 'harbour');
    const changes: unknown[] = [];
    const subscription = storage.removals('qv_token').subscribe(() => changes.push('signed out'));
    subscription.add(storage.changes('cart').subscribe(change => changes.push(change)));
    subscription.add(storage.changes('store_id').subscribe(change => changes.push(change)));
    window.dispatchEvent(new PageTransitionEvent('pagehide'));
    storage.remove('qv_token');
    storage.write('cart', []);
    window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
    subscription.unsubscribe();
    expect(changes).toEqual(['signed out', { now: [], before: null }]);
  });

  it('does not touch localStorage if the browser refuses cookies', () => {
    localStorage.setItem('store_id', 'harbour');
    vi.spyOn(navigator, 'cookieEnabled', 'get').mockReturnValue(false);
    storage.write('store_id', 'station');
    storage.remove('store_id');
    expect(storage.read('store_id')).toBeNull();
    expect(localStorage.getItem('store_id')).toBe('harbour');
  });
});
