import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isPlainObject } from 'es-toolkit';
import { Observable, filter, fromEvent, map, merge, mergeMap, switchMap, take } from 'rxjs';
import type { CartCustomOption, CheckboxPromotion } from '../records/cart';
import type { BranchLinkData } from '../records/channel';
import type { Coupon, InFlightReward } from '../records/loyalty';
import type { InFlightOrder } from '../records/order';
import type { PaymentGatewayId } from '../records/payment';
import type { CartProduct } from '../records/product';
import type { ReservationRequest } from '../records/reservation';
import type { Amount } from '../records/scalars';
import type { AppState } from '../store/root';
import { availableStorage } from './available-storage';
import { normalize } from './validators';

/** Converts a value to the text in localStorage, and back. */
interface Format<T> {
  /** Returns null if the text is not a valid value. */
  read: (text: string) => T | null;
  write: (value: T) => string;
}

const json = <T>(isValid: (value: unknown) => boolean): Format<T> => ({
  read: text => {
    const value = parseOrNull(text);
    return isValid(value) ? (normalize(value) as T) : null;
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

/** Keys that are removed when the customer signs out. */
const account = {
  migration_customer_id: plainText(),
  rewardUnderWay: jsonRecord<InFlightReward>(),
  /** Reservation that was sent, and whose result is not known yet. */
  tableUnderWay: jsonRecord<ReservationRequest & { sent_at: number }>(),
  /** Time of the last charge of a saved card, by store and order; see `RecentCharges`. */
  recentCharges: jsonRecord<Record<string, number>>(),
  /** Time at which the customer accepted the terms of a raffle. */
  currentDrawAcceptedTerms: timestamp,
  /** Time at which the customer confirmed that they never had a member number. */
  noOldMemberNumberConfirmed: timestamp,
  /** Time at which the customer saw the popup for winners. */
  winnerModalSeen: timestamp,
  /** Mobile number that the customer verified with a code to sign in. Missing after any other sign-in. */
  tokenMobile: plainText(),
  /** Written only by previous versions of the app; listed so that it gets removed. */
  customerInvoice: jsonRecord<unknown>(),
  /**
   * Must stay the last key, because the keys are removed in this order. Other windows notice the sign-out when the
   * token is removed. The other values must be gone by then.
   */
  qv_token: plainText(),
};

/** Keys that are removed after each order. */
const oneOrder = {
  cartCustomOptions: jsonRecords<CartCustomOption>(),
  checkboxPromotions: jsonRecords<CheckboxPromotion>(),
  orderComments: jsonString(),
};
/** Keys that are removed at sign-out, unless the order type and the address stay selected. */
const order = { ...oneOrder, deliveryMethodAddress: jsonRecord<SavedDeliveryMethod>() };

const keyGroups = { account, order, oneOrder };

/**
 * Formats of all keys. Never change the format of a key, because customers' devices already contain values.
 *
 * Keys that are not part of `account` or `order` stay on the device after a sign-out, except for those that
 * `OrderSender.forget()` removes.
 */
const formats = {
  ...account,
  ...order,
  store_id: plainText(),
  cart: jsonRecords<CartProduct>(),
  /** Only in `SessionStorage`. */
  tickedCoupons: jsonRecords<Coupon>(),
  /** Only in `SessionStorage`: mobile number to which a sign-in code was sent, and when the code expires. */
  codeSent: jsonRecord<{ mobile: string; until: number }>(),
  /** Only in `SessionStorage`: token of an account that guests at a table share, and the id of this guest's order. */
  tableAccount: jsonRecord<{ token?: string; order_id?: string }>(),
  selectedPaymentMethodID: jsonString<PaymentGatewayId>(),
  /** Sent orders whose result is not known yet. The window that sent an order removes it from this list. */
  orderUnderWay: jsonRecords<InFlightOrder>(),
  /**
   * The last order that was made; `agreed` is its `orderFingerprint()`. Other windows compare their order with it, so
   * that the same order isn't sent twice.
   */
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
 * Storage events from other windows. A page that the browser restores from its back/forward cache has missed some
 * events. To replace them, the content of localStorage is compared with its content before the page was left.
 */
const changesInOtherWindows = merge(
  fromEvent<StorageEvent>(window, 'storage'),
  fromEvent(window, 'pagehide').pipe(
    filter(() => !!availableStorage('localStorage')),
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

/** Typed access to localStorage. Stores nothing if the browser refuses cookies. */
@Injectable({ providedIn: 'root' })
export class LocalStorage {
  protected storage = () => availableStorage('localStorage');
  /** Ends with the service, because unit tests create it anew for each test. */
  private readonly changesInOtherWindows = changesInOtherWindows.pipe(takeUntilDestroyed());

  /** Returns null if there is no value. Removes an invalid value. */
  read<K extends Key>(key: K): Value<K> | null {
    const text = this.storage()?.getItem(key);
    if (!text || text === '{}') return null;
    const value = (formats[key] as Format<Value<K>>).read(text);
    if (value === null) this.remove(key);
    return value;
  }

  /** Saves a value. If the storage is full, only logs a warning, because the customer can still order. */
  write<K extends Key>(key: K, value: Value<K>) {
    try {
      this.storage()?.setItem(key, (formats[key] as Format<Value<K>>).write(value));
    } catch (error) {
      console.warn(error);
    }
  }

  /** Updates single fields of a saved record, and creates the record if there is none. */
  patch<K extends RecordKey>(key: K, change: Partial<Value<K>>) {
    this.write(key, Object.assign({}, this.read(key), change) as Value<K>);
  }

  /** Emits the new and the previous value whenever another window changes the key. */
  changes<K extends Key>(key: K): Observable<{ now: Value<K> | null; before: Value<K> | null }> {
    const { read } = formats[key] as Format<Value<K>>;
    return this.changesInOtherWindows.pipe(
      filter(event => event.key === key || event.key === null),
      map(({ oldValue }) => ({ now: this.read(key), before: oldValue ? read(oldValue) : null })),
    );
  }

  /** Emits when another window saves a value for a key that had none. */
  additions<K extends Key>(key: K): Observable<Value<K>> {
    return this.changesInOtherWindows.pipe(
      filter(event => event.key === key && event.oldValue === null),
      map(() => this.read(key)),
      filter(value => value !== null),
    );
  }

  /** Emits when another window removes the key. */
  removals(key: Key): Observable<unknown> {
    return this.changesInOtherWindows.pipe(
      filter(event => event.newValue === null && (event.key === key || event.key === null)),
    );
  }

  remove(...keys: Key[]) {
    keys.forEach(key => this.storage()?.removeItem(key));
  }

  /** Removes all keys of one of the `keyGroups`. */
  forget(group: keyof typeof keyGroups) {
    this.remove(...(Object.keys(keyGroups[group]) as Key[]));
  }

  clear() {
    this.storage()?.clear();
  }
}

/** Typed access to sessionStorage. Its values belong to a single window and survive a reload. */
@Injectable({ providedIn: 'root' })
export class SessionStorage extends LocalStorage {
  protected override storage = () => availableStorage('sessionStorage');
}
