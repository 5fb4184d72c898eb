import { LocalStorage } from './local-storage';

describe('the device store', () => {
  const device = new LocalStorage();
  beforeEach(() => localStorage.clear());
  afterEach(() => vi.restoreAllMocks());

  it('keeps each value in the format that devices hold already', () => {
    device.write('qv_token', 'a"b');
    device.write('default_language', 'en');
    device.write('darkTheme', false);
    device.write('winnerModalSeen', 1767600000000);
    device.write('selectedPaymentMethodID', 'cash');
    expect({ ...localStorage }).toEqual({
      qv_token: 'a"b',
      default_language: '"en"',
      darkTheme: 'no',
      winnerModalSeen: '1767600000000',
      selectedPaymentMethodID: '"cash"',
    });
    expect(device.read('default_language')).toBe('en');
    expect(device.read('darkTheme')).toBe(false);
    expect(device.read('winnerModalSeen')).toBe(1767600000000);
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
    expect(device.read(key)).toEqual(value);
  });

  it('forgets a damaged value', () => {
    localStorage.setItem('cart', '{broken');
    device.read('cart');
    expect(localStorage.getItem('cart')).toBeNull();
  });

  it('changes single fields of a record', () => {
    device.patch('deliveryMethodAddress', { orderPickup: true, dineIn: false });
    device.patch('deliveryMethodAddress', { orderPickup: null });
    expect(device.read('deliveryMethodAddress')).toEqual({ orderPickup: null, dineIn: false });
  });

  it('tells a page that Back brings to light again what it has missed', () => {
    device.write('qv_token', 'anna');
    device.write('store_id', 'harbour');
    const heard: unknown[] = [];
    const listening = device.removals('qv_token').subscribe(() => heard.push('signed out'));
    listening.add(device.changes('cart').subscribe(change => heard.push(change)));
    listening.add(device.changes('store_id').subscribe(change => heard.push(change)));
    window.dispatchEvent(new PageTransitionEvent('pagehide'));
    device.remove('qv_token');
    device.write('cart', []);
    window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
    listening.unsubscribe();
    expect(heard).toEqual(['signed out', { now: [], before: null }]);
  });

  it('leaves local storage alone without cookies', () => {
    localStorage.setItem('store_id', 'harbour');
    vi.spyOn(navigator, 'cookieEnabled', 'get').mockReturnValue(false);
    device.write('store_id', 'station');
    device.remove('store_id');
    expect(device.read('store_id')).toBeNull();
    expect(localStorage.getItem('store_id')).toBe('harbour');
  });
});
