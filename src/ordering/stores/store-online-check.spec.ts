import type { StoreOnlineInfo } from '../../core/records/store';
import { isClosed } from './store-online-check';

const open = { delivery_status: true, pickup_status: true };

it.each([
  [
    { ...open, __reason: 'offSchedule' },
    { noOrderType: true, delivery: true, takeaway: true },
  ],
  [
    { ...open, __reason: 'stopStoreActive' },
    { noOrderType: true, delivery: true, takeaway: true },
  ],
  [open, { noOrderType: false, delivery: false, takeaway: false }],
  [
    { ...open, delivery_status: false },
    { noOrderType: false, delivery: true, takeaway: false },
  ],
  [
    { ...open, pickup_status: false },
    { noOrderType: false, delivery: false, takeaway: true },
  ],
] as [StoreOnlineInfo, object][])(
  'reads from the response %j for which order types the store is closed: %j',
  (info, closed) => {
    expect({
      noOrderType: isClosed(info, null),
      delivery: isClosed(info, false),
      takeaway: isClosed(info, true),
    }).toEqual(closed);
  },
);
