import { validEventOf, isKeepAlive, parseMessage } from './channel-messages';

const order = { order_id: '1', store_id: 'harbour', status: 'pending' };

describe('a message of the WebSocket', () => {
  beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => undefined));

  it.each([
    ['valid', 'customer', { event: 'order', order }],
    ['valid', 'customer', { event: 'points_updated' }],
    ['valid', 'customer', { event: 'renew_token' }],
    ['valid', 'customer', { event: 'renew_token', qv_token: 'abc', orders: [order], kiosk_orders: null }],
    ['valid', 'anonymous', { event: 'login_response', validPassword: false }],
    ['invalid', 'customer', { event: 'order' }],
    ['invalid', 'customer', { event: 'customer_cards', customer_id: 'Anna', cards: 'none' }],
    ['invalid', 'customer', { event: 'loyaltyapp-product-removed' }],
    ['invalid', 'customer', { event: 'loyaltyapp-total-products-updated' }],
    ['invalid', 'anonymous', { event: 'login', qv_token: { $ne: null } }],
    ['invalid', 'anonymous', { event: 'order', order }],
    ['invalid', 'customer', { event: '__proto__' }],
    ['invalid', 'customer', { event: 'toString' }],
    ['invalid', 'customer', {}],
  ] as const)('is recognised as %s on the channel "%s": %j', (validity, kind, message) => {
    expect(validEventOf(kind, message) ? 'valid' : 'invalid').toBe(validity);
  });

  it.each([{ order }, [null]])(
    'keeps its token even if its list of orders is invalid and therefore removed: %j',
    orders => {
      const token = { event: 'renew_token', qv_token: 'abc' };
      expect(validEventOf('customer', { ...token, orders })).toEqual(token);
    },
  );

  it.each(['{"event":', 'null', '[]', '7', '"order"'])(
    'is parsed as an empty object if it is no JSON object: %s',
    text => {
      expect(parseMessage(text)).toEqual({});
    },
  );

  it.each([
    [{ statusCode: 200, connectionId: 'x' }, true],
    [{ statusCode: 500, connectionId: 'x' }, false],
    [{ statusCode: 200 }, false],
  ])('is the response to a connection test only if it has status 200 and a `connectionId`: %j', (message, expected) =>
    expect(isKeepAlive(message)).toBe(expected),
  );
});
