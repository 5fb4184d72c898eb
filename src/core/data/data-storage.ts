import { Injectable } from '@angular/core';
import { isEmptyObject } from 'es-toolkit';
import { baseLanguage } from '../base-language';
import type { DeliveryArea } from '../records/address';
import type { Answer } from '../records/answer';
import type { FinalPriceRequest, FinalPriceResponse } from '../records/cart';
import type { CatalogFile, CustomerPricelistEntry, FavoriteProduct } from '../records/catalog';
import type { ContestDrawsResponse, ContestsResponse } from '../records/contest';
import type { Customer } from '../records/customer';
import type { AddressCheckResponse, FixedPointAddress, PreorderResponse } from '../records/delivery';
import type { GroupApp } from '../records/group';
import type { Coupon, HallOfFameEntry } from '../records/loyalty';
import type { CreateOrderResponse, Order, OrderRequest } from '../records/order';
import type { BillingInfo, BillingInfoResponse, PendingCardPayment } from '../records/payment';
import type { CartProduct, Product, ProductOption } from '../records/product';
import type { ArtistTablesResponse, Reservation, ReservationTablesResponse } from '../records/reservation';
import type { Review } from '../records/review';
import type { Time } from '../records/scalars';
import type { StaticPages, Store, StoreOnlineInfo } from '../records/store';
import { settings } from '../settings';
import { SetUser } from '../store/auth';
import { injectState } from '../store/state';
import type * as told from './answers';
import type { Data, Reply } from './answers';
import type * as ask from './queries';
import { RequestOptions, request } from './request';

type Token = string | null;
type Options = Pick<RequestOptions, 'type' | 'seconds' | 'retries' | 'signal'>;
/** What an operation sends: nothing, or one record under the server's names. */
type Sent<Q> = [Q] extends [void] ? [] : [query: Q];

const once = { retries: 1 };
const twice = { retries: 2 };
const short = { seconds: 10 };
const long = { seconds: 20 };
/** As long as the network waits. */
const endless = { seconds: 0 };
/** Some operations know their content type only without a character set. */
const json = { type: 'application/json' };

/**
 * The one client of the servers. An operation takes the customer's token, where it acts for a customer, then what it
 * sends. A refusal is an answer like any other; a request that got no answer rejects with a `RequestError`.
 */
@Injectable({ providedIn: 'root' })
export class DataStorageService {
  private readonly state = injectState();

  // Files
  readonly fetchGroupApp = (group: string) => this.file<GroupApp>('staticDataBaseUrl', [group, 'groupapp']);
  readonly fetchAllStores = (group: string) => this.file<Store[]>('staticDataBaseUrl', [group, 'stores']);
  readonly fetchTheme = (name: string) =>
    this.file<Record<string, string | boolean>>('staticDataBaseUrl', ['quenvothemes', name]);
  readonly getCatalog = (store_id: string, language: string, signal?: AbortSignal) =>
    this.file<CatalogFile>('catalogBaseUrl', [store_id, language, 'catalog'], { ...long, signal });
  readonly getProductDetails = (store_id: string, product_id: string, language: string) =>
    this.file<Reply<{ productDetails: Product }>>('catalogBaseUrl', [store_id, language, product_id]);

  // Stores
  readonly checkStoreOnline = (store: ask.StoreOnline) =>
    request<StoreOnlineInfo>('POST', settings().storeOnlineCheckUrl, {
      ...short,
      ...twice,
      body: JSON.stringify(store),
    });
  readonly checkStoreSchedule = this.open<object, ask.StoreSchedule>('quenvo-loyaltyapp-check-store-schedule', twice);
  readonly fetchStaticPages = this.open<{ static_pages: StaticPages }, ask.GroupStore>(
    'quenvo-get-static-pages',
    json,
    twice,
  );

  // The customer
  readonly get_user_data = this.own<told.CustomerInfo, ask.CustomerParts>('get-customer-data', long, twice);
  readonly updateCustomerData = this.own<Data<Customer>, ask.CustomerChange>('updateCustomerData', long, twice);
  readonly handleImageUpload = this.own<Data<{ signedUrl: string }>, ask.ImageUpload>(
    'quenvo-customer-upload-profile-image',
    json,
    endless,
    once,
  );
  readonly triggerDeleteAccount = this.own('quenvo-trigger-delete-customer');
  readonly triggerRestoreAccount = this.open<object, ask.DeletedAccount>('quenvo-trigger-restore-customer', json);

  // Orders
  readonly createOrder = this.own<CreateOrderResponse, OrderRequest>('createorder', json, long);
  readonly changeOrderPaymentMethod = this.own<object, ask.PaymentChange>('changeOrderPaymentMethod', json);
  readonly getUserOrders = this.own<Data<Order[]>, { vatBasedCustomerProductsActive?: boolean }>(
    'getUserOrders',
    twice,
  );
  readonly getUserOrderDetails = this.own<Data<Order>, ask.OneOrder>('getUserOrderDetails', twice);
  readonly getReviews = this.own<Data<Review[]>>('getReviews', twice);
  readonly sendReview = this.own<object, ask.SentReview>('sendReview');

  // Card payments
  readonly createCardRecurringTransaction = this.own<object, ask.CardPayment>('createCardRecurringTransaction', long);
  readonly piraeusCheckoutRecurring3ds = this.own<told.PiraeusCardPayment, ask.PiraeusCardPayment>(
    'piraeus-checkout-recurring-3ds',
    long,
  );
  /** Asked again and again while a payment waits, so a slow answer is worth nothing. */
  readonly getPiraeusHtml3ds = this.own<{ piraeus_3ds_url?: string }, PendingCardPayment>(
    'quenvo-get-piraeus-html-3ds',
    { seconds: 3 },
  );
  readonly verifyBillingInfo = this.own<BillingInfoResponse, BillingInfo>('verify-bank-format-billing-address', long);

  // Addresses
  readonly checkAutoCompleteAddres = this.open<told.TypedAddress, ask.TypedAddress>(
    'quenvo-check-autocomplete-address',
    json,
    once,
  );
  readonly getAddressFromCoordinates = this.open<told.AddressAtCoordinates, ask.Coordinates>(
    'quenvo-get-address-from-coordinates',
    json,
    once,
  );
  readonly checkFormattedAddress = this.open<AddressCheckResponse, ask.SavedAddress>(
    'quenvo-check-formatted-address',
    json,
    once,
  );
  readonly checkMarker = this.open<{ deliveryAreas: DeliveryArea[] }, ask.Marker>('quenvo-check-marker', json, once);
  readonly fetchFixedPointsAddresses = this.open<{ fixedDeliveryAddresses: FixedPointAddress[] }, { group: string }>(
    'quenvo-fetch-fixed-addresses',
    json,
  );
  readonly fetchFixedAddressData = this.open<{ fixed_address: FixedPointAddress }, ask.FixedAddress>(
    'quenvo-get-fixed-address-data',
    json,
  );

  // Dine-in, preorders, short links
  readonly getDineInTables = this.open<told.DineInTables, ask.DineInTables>('quenvo-fetch-dinein-tables', twice);
  readonly getOnlyDineInUserAuth = this.open<{ token: string }, ask.TableSignIn>(
    'quenvo-fetch-dinein-table-data',
    twice,
  );
  readonly getPreorderDays = this.open<PreorderResponse, ask.PreorderDays>('quenvo-get-preorder-days', twice);
  /** The answer has no `success`: where it has a `finalUrl`, that is the link to follow. */
  readonly changeBitlyToRealUrlForRedirect = this.open<{ finalUrl: string }, { bitlyUrl: string }>(
    'quenvo-check-short-url',
    endless,
  );

  // Products and prices
  readonly searchCatalog = this.open<{ products: Pick<Product, 'product_id'>[] }, ask.Search>(
    'quenvo-search-items',
    json,
    twice,
  );
  readonly fetchProductDetailsUpdatedData = this.open<{ product: Partial<Product> }, ask.FreshProduct>(
    'quenvo-fetch-product-updated-data',
    long,
    twice,
  );
  readonly getAllProductDetails = this.open<{ bundle_option: ProductOption }, ask.BundleProducts>(
    'quenvo-fetch-option-bundle-choice-products',
    long,
    twice,
  );
  readonly getUserPricelist = this.own<{ products: CustomerPricelistEntry[] }, ask.CompanyStore>(
    'quenvo-fetch-customer-prices',
    twice,
  );
  readonly fetchCustomerFavoriteProducts = this.own<{ products: FavoriteProduct[] }, ask.CompanyStore>(
    'quenvo-fetch-customer-favorite-products',
    once,
  );
  readonly handleFavoriteProduct = (token: Token, change: ask.FavoriteChange) =>
    this.post('quenvo-handle-favorite-product', { ...change, qv_token: token }, { ...endless, ...once, token });
  readonly fetchCustomerPreviousOrders = (token: Token, orders: ask.PreviousOrders) =>
    this.post<told.PreviousOrders>(
      'quenvo-fetch-previous-orders-products',
      { preorder: null, preorder_day: null, preorder_time: null, ...orderContext(orders) },
      { token, ...once },
    );
  readonly fetchPreviousOrderProducts = (token: Token, order: ask.PreviousOrders & ask.OneOrder) =>
    this.post<{ products: CartProduct[] }>('quenvo-fetch-previous-order-products', orderContext(order), {
      token,
      ...once,
    });
  readonly calculateFinalPrice = (token: Token, cart: FinalPriceRequest, signal?: AbortSignal) =>
    this.post<FinalPriceResponse>(token ? 'calculateFinalPriceForCustomer' : 'calculateFinalPrice', cart, {
      ...long,
      ...twice,
      token,
      signal,
    });

  // Points and loyalty
  readonly fetchCustomerPoint = async (token: Token, levels: { loyaltyCardLevelsActive?: boolean }) => {
    const answer = await this.post<Data<told.Points>>('fetchcustomerpoints', levels, { token, ...twice });
    const customer = answer.data?.updatedCustomer;
    if (levels.loyaltyCardLevelsActive && customer && !isEmptyObject(customer))
      this.state.dispatch(new SetUser(customer));
    return answer;
  };
  readonly usePoints = this.own<object, ask.UsedReward>('usepoints');
  readonly useCouponRule = this.own<{ coupon_timestamp: Time }, ask.UsedCouponRule>('quenvo-use-coupon-rule');
  readonly fetchUserLoyaltyProducts = this.own<told.LoyaltyProducts, { exclusiveStartKey: unknown }>(
    'quenvo-loyaltyapp-fetch-customer-products',
    json,
  );
  readonly fetchHallOfFame = this.own<{ ranking: HallOfFameEntry[] }>('quenvo-fetch-loyaltyapp-ranking', json);
  readonly createLoyaltyCoupon = this.own<object, ask.LoyaltyCoupon>('quenvo-loyaltyapp-create-coupon', json);
  readonly migrateCustomerPoints = this.own<object, { memberNumberPhone: string }>(
    'quenvo-manually-migrate-points',
    endless,
  );

  // Coupons
  readonly getCustomerCoupons = this.own<told.Coupons, ask.CouponKinds>('get_customer_coupons', twice);
  readonly getCustomerKioskCoupons = (token: Token) =>
    this.post<told.Coupons>(
      'get_customer_coupons',
      { kioskCoupons: true, generate_kiosk_passwords: true },
      { token, ...twice },
    );
  readonly getLoyaltyAppCustomerCouponRules = (token: Token, store: ask.OneStore) =>
    this.getCustomerKioskCouponRulesRewards(token, { ...store, ...loyaltyApp });
  readonly getNoUserLoyaltyAppCouponRules = (store: ask.GroupStore) =>
    this.getNoUserKioskCouponRulesRewards({ ...store, ...loyaltyApp });
  readonly getCustomerKioskCouponRulesRewards = this.own<told.CouponRules, ask.OneStore>(
    'quenvo-fetch-customer-coupon-rules',
    twice,
  );
  readonly getNoUserKioskCouponRulesRewards = this.open<told.CouponRules, ask.GroupStore>(
    'quenvo-fetch-coupon-rules',
    twice,
  );
  readonly qvCheckCouponRuleId = this.open<told.CouponCode, ask.CouponCode>('qv_check_coupon_rule_id', json, once);
  readonly qvCheckAffiliateCouponCode = this.open<told.CouponCode, ask.CouponCode>(
    'qv-check-affiliate-coupon-code',
    json,
    once,
  );
  readonly qvCheckCouponCode = (code: ask.CouponCode) => {
    if (code.coupon_rule_id) return this.qvCheckCouponRuleId(code);
    if (code.affiliate_coupon_code) return this.qvCheckAffiliateCouponCode(code);
    return this.post<told.CouponCode>('qv-check-coupon-code', code, json);
  };

  // Contests, friends
  readonly fetchGroupContests = this.open<ContestsResponse, { group: string }>('quenvo-fetch-contests', json);
  readonly fetchCustomerDraws = this.own<ContestDrawsResponse, ask.ContestEntries>('quenvo-fetch-customer-draws', json);
  readonly sendAffiliateEmail = this.own<object, ask.AffiliateEmail>('quenvo-affiliate-email-sharing', endless);
  readonly fetchReceiversCoupons = this.own<{ receiversCoupons: Coupon[] }, { affiliate_coupon_code: string }>(
    'quenvo-affiliate-fetch-receivers-coupons',
  );
  /** The answer proper stands one level down. */
  readonly createSendersCoupon = this.own<{ response: Answer }, ask.SendersCoupon>(
    'quenvo-affiliate-sender-create-coupon',
  );

  // Reservations
  readonly fetchReservationTables = this.open<ReservationTablesResponse, ask.ReservationTables>(
    'quenvo-fetch-reservation-tables',
  );
  readonly fetchArtistTables = this.open<ArtistTablesResponse, ask.ArtistTables>('quenvo-fetch-reservation-tables');
  readonly fetchReservations = this.own<{ reservations: Reservation[] }, ask.Reservations>('quenvo-fetch-reservations');
  readonly createReservation = this.own<{ reservation: Reservation }, ask.NewReservation>('quenvo-handle-reservation');
  readonly handleReservation = (token: Token, { res_id, store_id }: Reservation, type: string) =>
    this.post('quenvo-handle-reservation', { res_id, store_id, type }, { token });

  /** An operation that acts for the signed-in customer. */
  private own<A = object, Q = void>(name: string, ...limits: Options[]) {
    return (token: Token, ...[query]: Sent<Q>) => this.post<A>(name, query, Object.assign({ token }, ...limits));
  }

  private open<A, Q>(name: string, ...limits: Options[]) {
    return (query: Q) => this.post<A>(name, query, Object.assign({}, ...limits));
  }

  private file<T>(host: 'staticDataBaseUrl' | 'catalogBaseUrl', path: string[], limits: Options = short) {
    const url = [settings()[host], ...path.map(encodeURIComponent)].join('/');
    return request<T>('GET', `${url}.json`, { ...twice, ...limits });
  }

  private post<A>(name: string, body: unknown = {}, options: RequestOptions = {}): Promise<Reply<A>> {
    const stage = this.state.now(state => state.developerMode.developerMode) ? 'qvv5dev' : 'qvv5';
    return request('POST', `${settings().apiBaseUrl}/${stage}/${name}`, {
      type: 'application/json; charset=utf-8',
      ...short,
      ...options,
      body,
    });
  }
}

/** Tells of the group's languages the base language, and of a preorder only a complete one. */
function orderContext({ languages, preorder, ...order }: ask.PreviousOrders) {
  const complete = preorder?.preorder && preorder.preorder_day && preorder.preorder_time;
  return { ...order, baseLanguage: baseLanguage(languages) ?? '', ...(complete && preorder) };
}

const loyaltyApp = { loyalty_app: true };
