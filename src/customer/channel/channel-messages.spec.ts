import { validEventOf, isKeepAlive, parseMessage } from './channel-messages';

const order = { order_id: '1', store_id: 'harbour', status: 'pending' };

describe('a message of the WebSocket', () => {
  beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => undefined));
  afterEach(() => vi.restoreAllMocks());

  it.each([
    [true, 'customer', { event: 'order', order }],
    [true, 'customer', { event: 'points_updated' }],
    [true, 'customer', { event: 'renew_token' }],
    [true, 'customer', { event: 'renew_token', qv_token: 'abc', orders: [order], kiosk_orders: null }],
    [true, 'anonymous', { event: 'login_response', validPassword: false }],
    [false, 'customer', { event: 'order' }],
    [false, 'customer', { event: 'customer_cards', customer_id: 'Anna', cards: 'none' }],
    [false, 'customer', { event: 'loyaltyapp-product-removed' }],
    [false, 'customer', { event: 'loyaltyapp-total-products-updated' }],
    [false, 'anonymous', { event: 'login', qv_token: { $ne: null } }],
    [false, 'anonymous', { event: 'order', order }],
    [false, 'customer', { event: '__proto__' }],
    [false, 'customer', { event: 'toString' }],
    [false, 'customer', {}],
  ] as const)('has the validity %s on the channel "%s": %j', (isValid, kind, message) => {
    expect(!!validEventOf(kind, message)).toBe(isValid);
  });

  it.each([{ order }, [null]])('keeps its token if its orders are invalid: %j', orders => {
    const token = { event: 'renew_token', qv_token: 'abc' };
    expect(validEventOf('customer', { ...token, orders })).toEqual(token);
  });

  it.each(['{"event":', 'null', '[]', '7', '"order"'])('is parsed as empty unless it is a JSON object: %s', text => {
    expect(parseMessage(text)).toEqual({});
  });

  it.each([
    [{ statusCode: 200, connectionId: 'x' }, true],
    [{ statusCode: 500, connectionId: 'x' }, false],
    [{ statusCode: 200 }, false],
    [{ event: 'order', statusCode: 200, connectionId: 'x' }, false],
  ])('with the content %j is a response to the connection test: %s', (message, isResponse) =>
    expect(isKeepAlive(message)).toBe(isResponse),
  );
});
