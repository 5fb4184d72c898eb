import type { Order, OrderRequest } from '../../core/records/order';
import type { PaymentGatewayId } from '../../core/records/payment';
import { createdOrder } from './in-flight-order';

it.each<[string, PaymentGatewayId, Partial<Order>, Order['status']]>([
  ['paid at the store', 'cash', {}, 'pending'],
  ['paid online', 'viva', {}, 'pendingPayment'],
  ['paid online, but free', 'viva', { grand_total: '0.00' }, 'pending'],
  ['paid online, but changed to cash by the server', 'viva', { selectedPaymentMethodID: 'cash' }, 'pending'],
  ['whose status is in the response', 'viva', { status: 'processingPayment' }, 'processingPayment'],
])('returns the status and all fields of an order %s', (_, selectedPaymentMethodID, response, status) => {
  const request = { store_id: 'grill', pickup: true, selectedPaymentMethodID } as OrderRequest;
  const orderItem = { order_id: '7', store_id: 'grill', timestamp: null, ...response } as Partial<Order>;
  const order = createdOrder(orderItem, { request, grand_total: '4.50' });
  expect(order).toMatchObject({ order_id: '7', pickup: true, timestamp: expect.any(Number), status });
});
