import type { StoreOnlineInfo } from '../../core/records/store';
import { isClosed } from './store-online-check';

const openStore = { delivery_status: true, pickup_status: true };

it.each([
  [
    { ...openStore, __reason: 'offSchedule' },
    { noOrderType: true, delivery: true, takeaway: true, dineIn: true },
  ],
  [
    { ...openStore, __reason: 'stopStoreActive' },
    { noOrderType: true, delivery: true, takeaway: true, dineIn: true },
  ],
  [openStore, { noOrderType: false, delivery: false, takeaway: false, dineIn: false }],
  [
    { ...openStore, delivery_status: false },
    { noOrderType: false, delivery: true, takeaway: false, dineIn: false },
  ],
  [
    { ...openStore, pickup_status: false },
    { noOrderType: false, delivery: false, takeaway: true, dineIn: false },
  ],
] as [StoreOnlineInfo, object][])(
  'returns whether the store is closed for each order type, given the response %j: %j',
  (info, closed) => {
    expect({
      noOrderType: isClosed(info, null),
      delivery: isClosed(info, 'delivery'),
      takeaway: isClosed(info, 'takeaway'),
      dineIn: isClosed(info, 'dinein'),
    }).toEqual(closed);
  },
);
