import { LocalStorage } from './local-storage';

describe('the device store', () => {
  const storage = new LocalStorage();
  beforeEach(() => localStorage.clear());
  afterEach(() => vi.restoreAllMocks());

  it('keeps each value in the format that devices hold already', () => {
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
    ['cart', '{broken', null],
    ['cart', 'undefined', null],
    ['cart', '{}', null],
    ['cart', '', null],
    ['cart', '[]', []],
    ['cart', '[null]', null],
    ['cart', '[{"options":null},{"options":[null,{"choices":null}]}]', [{}, { options: [{}] }]],
    ['cart', '{"lines":[]}', null],
    ['deliveryMethodAddress', '[]', null],
    ['selectedPaymentMethodID', '5', null],
    ['currentDrawAcceptedTerms', 'yesterday', null],
    ['qv_token', '', null],
  ] as const)('reads %s saved as %j as %j', (key, text, value) => {
    localStorage.setItem(key, text);
    expect(storage.read(key)).toEqual(value);
  });

  it('forgets a damaged value', () => {
    localStorage.setItem('cart', '{broken');
    storage.read('cart');
    expect(localStorage.getItem('cart')).toBeNull();
  });

  it('changes single fields of a record', () => {
    storage.patch('deliveryMethodAddress', { orderPickup: true, dineIn: false });
    storage.patch('deliveryMethodAddress', { orderPickup: null });
    expect(storage.read('deliveryMethodAddress')).toEqual({ orderPickup: null, dineIn: false });
  });

  it('tells a page that Back brings to light again what it has missed', () => {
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

  it('leaves local storage alone without cookies', () => {
    localStorage.setItem('store_id', 'harbour');
    vi.spyOn(navigator, 'cookieEnabled', 'get').mockReturnValue(false);
    storage.write('store_id', 'station');
    storage.remove('store_id');
    expect(storage.read('store_id')).toBeNull();
    expect(localStorage.getItem('store_id')).toBe('harbour');
  });
});
