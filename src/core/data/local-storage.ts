import { Injectable } from '@angular/core';
import { isPlainObject } from 'es-toolkit';
import { Observable, filter, fromEvent, map, merge, mergeMap, switchMap, take } from 'rxjs';
import type { CartCustomOption, CheckboxPromotion } from '../records/cart';
import type { BranchLinkData } from '../records/channel';
import type { Coupon, RewardUnderWay } from '../records/loyalty';
import type { InFlightOrder } from '../records/order';
import type { PaymentGatewayId } from '../records/payment';
import type { CartProduct } from '../records/product';
import type { ReservationRequest } from '../records/reservation';
import type { Amount } from '../records/scalars';
import type { AppState } from '../store/root';
import { withoutGaps } from './validators';

/** How a value stands in local storage, which holds texts only. */
interface Format<T> {
  /** Null for a text that cannot be such a value. */
  read: (text: string) => T | null;
  write: (value: T) => string;
}

const json = <T>(isValid: (value: unknown) => boolean): Format<T> => ({
  read: text => {
    const value = parseOrNull(text);
    return isValid(value) ? (withoutGaps(value) as T) : null;
  },
  write: JSON.stringify,
});
const jsonString = <T extends string = string>() => json<T>(value => typeof value === 'string');
const jsonRecord = <T>() => json<T>(isPlainObject);
const jsonRecords = <T>() => json<T[]>(value => Array.isArray(value) && value.every(isPlainObject));
const plainText = <T extends string = string>(): Format<T> => ({ read: text => text as T, write: value => value });
const yesOrNo: Format<boolean> = { read: text => text === 'yes', write: value => (value ? 'yes' : 'no') };
/** Milliseconds since the epoch. */
const timestamp: Format<number> = { read: text => Number(text) || null, write: String };

function parseOrNull(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** What belongs to the account of the signed-in customer. */
const account = {
  migration_customer_id: plainText(),
  rewardUnderWay: jsonRecord<RewardUnderWay>(),
  /** A table that was asked for, until the answer tells whether it is reserved. */
  tableUnderWay: jsonRecord<ReservationRequest & { sent_at: number }>(),
  /** When a saved card was charged, by store and order; see `RecentCharges`. */
  recentCharges: jsonRecord<Record<string, number>>(),
  /** What they have agreed to, said of themselves and been told. */
  currentDrawAcceptedTerms: timestamp,
  noOldMemberNumberConfirmed: timestamp,
  winnerModalSeen: timestamp,
  /** The number whose code has brought the token; empty where it came otherwise. */
  tokenMobile: plainText(),
  /** Written by former versions only. */
  customerInvoice: jsonRecord<unknown>(),
  /** Removed last: that tells other windows of a sign-out, and by then nothing else of the customer may be left. */
  qv_token: plainText(),
};

/** What the customer has said of this one order, and what may hold for the next one, too. */
const oneOrder = {
  cartCustomOptions: jsonRecords<CartCustomOption>(),
  checkboxPromotions: jsonRecords<CheckboxPromotion>(),
  orderComments: jsonString(),
};
const order = { ...oneOrder, deliveryMethodAddress: jsonRecord<SavedDeliveryMethod>() };

const parts = { account, order, oneOrder };

/**
 * Everything that a device keeps from one visit to the next; what stands here stays when the customer goes. Customers hold
 * such values: a key keeps its format.
 */
const formats = {
  ...account,
  ...order,
  store_id: plainText(),
  cart: jsonRecords<CartProduct>(),
  /** Of one window alone. */
  tickedCoupons: jsonRecords<Coupon>(),
  /** Of one window alone: the number to which a code was sent that is still to be typed, and until when it is good. */
  codeSent: jsonRecord<{ mobile: string; until: number }>(),
  /** Of one window alone: the account that its guest shares with others at the table, and which order there is theirs. */
  tableAccount: jsonRecord<{ token?: string; order_id?: string }>(),
  selectedPaymentMethodID: jsonString<PaymentGatewayId>(),
  /** Orders that may or may not have arrived. Each names its customer; the window that sends it removes it. */
  orderUnderWay: jsonRecords<InFlightOrder>(),
  /** The order that was made last: other windows may be about to send the same cart. */
  lastOrder: jsonRecord<{ store_id: string; made_at: number; agreed: string; grand_total: Amount }>(),
  default_language: jsonString(),
  darkTheme: yesOrNo,
  appChannel: plainText(),
  lumoUpdateErrorFlag: plainText<NonNullable<AppState['auth']['lumoUpdateErrorFlag']>>(),
  branchLinkData: jsonRecord<BranchLinkData>(),
  browser_device_id: plainText(),
  selectedHyperCategory: plainText(),
  infoMessagesClosingArray: jsonRecords<{ id: string; closing_timestamp: string }>(),
  pageInfoAnimations: jsonRecord<{ catalog_showed?: boolean; product_details_showed?: boolean }>(),
  checkShowActiveCouponsPromoModalTimestamp: timestamp,
  askedForOrdersNotificationPermissions: yesOrNo,
  askedForReviewsNotificationPermissions: yesOrNo,
  migration_modal_shown: timestamp,
  kioskInfoModalOpened: yesOrNo,
};

export type SavedDeliveryMethod = Partial<
  Pick<
    AppState['deliveryMethodAddress'],
    | 'orderPickup'
    | 'dineIn'
    | 'selectedAddress'
    | 'selectedDineInTable'
    | 'dineInOrderStartTimestamp'
    | 'selectedPreorderDate'
    | 'carTakeAwayPlateNumber'
    | 'carTakeAwayComments'
  >
>;

type Key = keyof typeof formats;
type Value<K extends Key> = (typeof formats)[K] extends Format<infer T> ? T : never;
type RecordKey = { [K in Key]: Value<K> extends readonly unknown[] | string | number | boolean ? never : K }[Key];

/**
 * What other windows save. A browser may keep a page that the customer has left, and show it as it was when they come
 * back: only then it hears of what it has missed.
 */
const changesInOtherWindows = merge(
  fromEvent<StorageEvent>(window, 'storage'),
  fromEvent(window, 'pagehide').pipe(
    filter(() => navigator.cookieEnabled),
    map((): Partial<Storage> => ({ ...localStorage })),
    switchMap(before =>
      fromEvent<PageTransitionEvent>(window, 'pageshow').pipe(
        take(1),
        filter(({ persisted }) => persisted),
        mergeMap(() => Object.keys({ ...before, ...localStorage })),
        map(key => ({ key, oldValue: before[key] ?? null, newValue: localStorage.getItem(key) })),
        filter(({ oldValue, newValue }) => oldValue !== newValue),
      ),
    ),
  ),
);

/** What this device remembers. A browser that refuses cookies remembers nothing. */
@Injectable({ providedIn: 'root' })
export class LocalStorage {
  protected storage = (): Storage | undefined => (navigator.cookieEnabled ? localStorage : undefined);

  /** Null when nothing is saved; a damaged value goes. */
  read<K extends Key>(key: K): Value<K> | null {
    const text = this.storage()?.getItem(key);
    if (!text || text === '{}') return null;
    const value = (formats[key] as Format<Value<K>>).read(text);
    if (value === null) this.remove(key);
    return value;
  }

  /** What a full storage can't take is not remembered; the customer can order all the same. */
  write<K extends Key>(key: K, value: Value<K>) {
    try {
      this.storage()?.setItem(key, (formats[key] as Format<Value<K>>).write(value));
    } catch (error) {
      console.warn(error);
    }
  }

  /** Changes single fields of a saved record, which starts with them when there is none. */
  patch<K extends RecordKey>(key: K, change: Partial<Value<K>>) {
    this.write(key, Object.assign({}, this.read(key), change) as Value<K>);
  }

  /** What another window of the app has saved since, and in whose place. */
  changes<K extends Key>(key: K): Observable<{ now: Value<K> | null; before: Value<K> | null }> {
    const { read } = formats[key] as Format<Value<K>>;
    return changesInOtherWindows.pipe(
      filter(event => event.key === key || event.key === null),
      map(({ oldValue }) => ({ now: this.read(key), before: oldValue ? read(oldValue) : null })),
    );
  }

  /** Another window has saved a value where there was none. */
  arrivals<K extends Key>(key: K): Observable<Value<K>> {
    return changesInOtherWindows.pipe(
      filter(event => event.key === key && event.oldValue === null),
      map(() => this.read(key)),
      filter(value => value !== null),
    );
  }

  /** Another window has removed the value. */
  removals(key: Key): Observable<unknown> {
    return changesInOtherWindows.pipe(
      filter(event => event.newValue === null && (event.key === key || event.key === null)),
    );
  }

  remove(...keys: Key[]) {
    keys.forEach(key => this.storage()?.removeItem(key));
  }

  /** Removes all values of this part, so that the next customer finds none. */
  forget(part: keyof typeof parts) {
    this.remove(...(Object.keys(parts[part]) as Key[]));
  }

  clear() {
    this.storage()?.clear();
  }
}

/** What one window alone finds again after a reload. */
@Injectable({ providedIn: 'root' })
export class SessionStorage extends LocalStorage {
  protected override storage = () => (navigator.cookieEnabled ? sessionStorage : undefined);
}
