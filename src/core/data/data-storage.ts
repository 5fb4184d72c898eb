import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { baseLanguage } from '../base-language';
import type { DeliveryArea } from '../records/address';
import type { ApiResult } from '../records/api-result';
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
import type { Timestamp } from '../records/scalars';
import type { StaticPages, Store, StoreOnlineInfo } from '../records/store';
import { fileUrl, settings } from '../settings';
import { injectState } from '../store/state';
import { RequestError, RequestOptions, catalogLimits, fileLimits, request } from './request';
import type {
  AffiliateEmailRequest,
  ArtistTablesRequest,
  BundleProductsRequest,
  CardPaymentRequest,
  CompanyStore,
  ContestEntriesRequest,
  CoordinatesRequest,
  CouponCodeRequest,
  CouponKindsRequest,
  CustomerChangeRequest,
  CustomerPartsRequest,
  DeletedAccountRequest,
  DineInTablesRequest,
  FavoriteChangeRequest,
  FixedAddressRequest,
  FreshProductRequest,
  GroupStore,
  ImageUploadRequest,
  LoyaltyCouponRequest,
  MarkerRequest,
  NewReservationRequest,
  OrderKey,
  StoreKey,
  PaymentChangeRequest,
  PiraeusCardPaymentRequest,
  PreorderDaysRequest,
  PreviousOrdersRequest,
  ReservationTablesRequest,
  ReservationsRequest,
  SavedAddressRequest,
  SearchRequest,
  SendersCouponRequest,
  SentReviewRequest,
  StoreOnlineRequest,
  StoreScheduleRequest,
  TableSignInRequest,
  TypedAddressRequest,
  UsedCouponRuleRequest,
  UsedRewardRequest,
} from './requests';
import { type OperationName, type ShapeName, checkAnswer, usableGroup, usableStore } from './response-validation';
import type {
  AddressAtCoordinatesResponse,
  CouponCodeResponse,
  CouponRulesResponse,
  CouponsResponse,
  CustomerInfoResponse,
  Data,
  DineInTablesResponse,
  LoyaltyProductsResponse,
  PiraeusCardPaymentResponse,
  PointsResponse,
  PreviousOrdersResponse,
  ApiResponse,
  TypedAddressResponse,
} from './responses';
import { withoutGaps } from './validators';

interface Options extends Pick<RequestOptions, 'type' | 'seconds' | 'retries' | 'signal'> {
  /** The shape of the answer, where it doesn't stand under the operation's name. */
  shape?: ShapeName;
}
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

/** The customer for whom something was asked has signed out since. Nobody is waiting for the answer. */
export class SessionEnded extends Error {
  override readonly name = 'SessionEnded';
}

/** The customer has signed out, or is about to be told that the session has ended: no further message is needed. */
export const isSessionOver = (error: unknown) =>
  error instanceof SessionEnded || (error instanceof RequestError && error.unauthorized);

/** Null when the server said nothing, undefined when nobody waits for it any more. */
export const responseOrNull = <A>(reply: Promise<A>) =>
  reply.catch((error: unknown) => (isSessionOver(error) ? undefined : null));

/**
 * The one client of the servers. An operation takes what it sends. A refusal is an answer like any other; a request that got
 * no answer rejects with a `RequestError`, one whose customer has signed out meanwhile with a `SessionEnded`.
 */
@Injectable({ providedIn: 'root' })
export class DataStorageService {
  /** A server no longer takes the customer's token. */
  readonly tokenRefused = new Subject<void>();

  private readonly state = injectState();

  // Files
  readonly fetchGroupApp = async (group: string) =>
    usableGroup(await this.file<GroupApp>('staticDataBaseUrl', [group, 'groupapp']));
  readonly fetchAllStores = async (group: string) =>
    (await this.file<Store[]>('staticDataBaseUrl', [group, 'stores'])).map(usableStore);
  readonly fetchTheme = (name: string) =>
    this.file<Record<string, string | boolean>>('staticDataBaseUrl', ['quenvothemes', name]);
  readonly getCatalog = (store_id: string, language: string) =>
    this.file<CatalogFile>('catalogBaseUrl', [store_id, language, 'catalog'], { ...catalogLimits, shape: 'catalog' });
  readonly getProductDetails = (store_id: string, product_id: string, language: string) =>
    this.file<ApiResponse<{ productDetails: Product }>>('catalogBaseUrl', [store_id, language, product_id], {
      shape: 'product',
    });

  // Stores
  readonly checkStoreOnline = async (store: StoreOnlineRequest): Promise<StoreOnlineInfo> => {
    const { storeOnlineCheckUrl } = settings();
    if (!storeOnlineCheckUrl) return { success: false };
    const limits = { ...short, ...twice, body: JSON.stringify(store) };
    return checkAnswer<StoreOnlineInfo>('online', await request('POST', storeOnlineCheckUrl, limits));
  };
  readonly checkStoreSchedule = this.open<object, StoreScheduleRequest>(
    'quenvo-loyaltyapp-check-store-schedule',
    twice,
  );
  readonly fetchStaticPages = this.open<{ static_pages?: StaticPages }, GroupStore>(
    'quenvo-get-static-pages',
    json,
    twice,
  );

  // The customer
  readonly getCustomerData = this.own<CustomerInfoResponse, CustomerPartsRequest>('get-customer-data', long, twice);
  readonly updateCustomerData = this.own<Partial<Data<Customer>>, CustomerChangeRequest>(
    'updateCustomerData',
    long,
    twice,
  );
  readonly startImageUpload = this.own<Data<{ signedUrl: string }>, ImageUploadRequest>(
    'quenvo-customer-upload-profile-image',
    json,
    endless,
    once,
  );
  readonly deleteAccount = this.own('quenvo-trigger-delete-customer');
  readonly restoreAccount = this.open<object, DeletedAccountRequest>('quenvo-trigger-restore-customer', json);

  // Orders
  /** Its answer counts also when another customer is signed in by then: the order has been made. */
  readonly createOrder = (order: OrderRequest) =>
    this.post<CreateOrderResponse>('createorder', order, { ...json, ...long, token: this.token() });
  readonly changeOrderPaymentMethod = this.own<object, PaymentChangeRequest>('changeOrderPaymentMethod', json);
  readonly getUserOrders = this.own<Data<Order[]>, { vatBasedCustomerProductsActive?: boolean }>(
    'getUserOrders',
    twice,
  );
  readonly getUserOrderDetails = this.own<Data<Order>, OrderKey>('getUserOrderDetails', twice);
  readonly getReviews = this.own<Data<Review[]>>('getReviews', twice);
  readonly sendReview = this.own<object, SentReviewRequest>('sendReview');

  // Card payments
  readonly createCardRecurringTransaction = this.own<object, CardPaymentRequest>(
    'createCardRecurringTransaction',
    long,
  );
  readonly piraeusCheckoutRecurring3ds = this.own<PiraeusCardPaymentResponse, PiraeusCardPaymentRequest>(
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
  readonly checkTypedAddress = this.open<TypedAddressResponse, TypedAddressRequest>(
    'quenvo-check-autocomplete-address',
    json,
    once,
  );
  readonly getAddressFromCoordinates = this.open<AddressAtCoordinatesResponse, CoordinatesRequest>(
    'quenvo-get-address-from-coordinates',
    json,
    once,
  );
  readonly checkAddress = this.open<AddressCheckResponse, SavedAddressRequest>(
    'quenvo-check-formatted-address',
    json,
    once,
  );
  readonly checkMarker = this.open<{ deliveryAreas: DeliveryArea[] }, MarkerRequest>('quenvo-check-marker', json, once);
  readonly fetchFixedPointsAddresses = this.open<{ fixedDeliveryAddresses: FixedPointAddress[] }, { group: string }>(
    'quenvo-fetch-fixed-addresses',
    json,
  );
  readonly fetchFixedAddress = this.open<{ fixed_address: FixedPointAddress }, FixedAddressRequest>(
    'quenvo-get-fixed-address-data',
    json,
  );

  // Dine-in, preorders, short links
  readonly getDineInTables = this.open<DineInTablesResponse, DineInTablesRequest>('quenvo-fetch-dinein-tables', twice);
  readonly signInAtTable = this.open<{ token: string }, TableSignInRequest>('quenvo-fetch-dinein-table-data', twice);
  readonly getPreorderDays = this.open<PreorderResponse, PreorderDaysRequest>('quenvo-get-preorder-days', twice);
  /** The answer has no `success`: where it has a `finalUrl`, that is the link to follow. */
  readonly resolveShortLink = this.open<{ finalUrl?: string }, { bitlyUrl: string }>('quenvo-check-short-url', endless);

  // Products and prices
  readonly searchCatalog = this.open<{ products: Pick<Product, 'product_id'>[] }, SearchRequest>(
    'quenvo-search-items',
    json,
    twice,
  );
  readonly getFreshProduct = this.open<{ product: Partial<Product> }, FreshProductRequest>(
    'quenvo-fetch-product-updated-data',
    long,
    twice,
  );
  readonly getBundleProducts = this.open<{ bundle_option: ProductOption }, BundleProductsRequest>(
    'quenvo-fetch-option-bundle-choice-products',
    long,
    twice,
  );
  readonly getCustomerPrices = this.own<{ products: CustomerPricelistEntry[] }, CompanyStore>(
    'quenvo-fetch-customer-prices',
    twice,
  );
  readonly fetchCustomerFavoriteProducts = this.own<{ products: FavoriteProduct[] }, CompanyStore>(
    'quenvo-fetch-customer-favorite-products',
    once,
  );
  readonly changeFavorite = (change: FavoriteChangeRequest) =>
    this.ask('quenvo-handle-favorite-product', { ...change, qv_token: this.token() }, endless, once);
  readonly fetchCustomerPreviousOrders = (orders: PreviousOrdersRequest) =>
    this.ask<PreviousOrdersResponse>(
      'quenvo-fetch-previous-orders-products',
      { preorder: null, preorder_day: null, preorder_time: null, ...orderContext(orders) },
      once,
    );
  readonly fetchPreviousOrderProducts = (order: PreviousOrdersRequest & OrderKey) =>
    this.ask<{ products: CartProduct[] }>('quenvo-fetch-previous-order-products', orderContext(order), once);
  readonly calculateFinalPrice = (cart: FinalPriceRequest, signal?: AbortSignal) => {
    const name = this.token() ? 'calculateFinalPriceForCustomer' : 'calculateFinalPrice';
    return this.ask<FinalPriceResponse>(name, cart, long, twice, { signal });
  };

  // Points and loyalty
  readonly fetchCustomerPoints = this.own<Data<PointsResponse>, { loyaltyCardLevelsActive?: boolean }>(
    'fetchcustomerpoints',
    twice,
  );
  readonly usePoints = this.own<object, UsedRewardRequest>('usepoints');
  readonly useCouponRule = this.own<{ coupon_timestamp?: Timestamp }, UsedCouponRuleRequest>('quenvo-use-coupon-rule');
  /** The app itself never calls this: like the actions that it never sends, it is for code outside it. */
  readonly fetchUserLoyaltyProducts = this.own<LoyaltyProductsResponse, { exclusiveStartKey: unknown }>(
    'quenvo-loyaltyapp-fetch-customer-products',
    json,
  );
  readonly fetchHallOfFame = this.own<{ ranking: HallOfFameEntry[] }>('quenvo-fetch-loyaltyapp-ranking', json);
  readonly createLoyaltyCoupon = this.own<object, LoyaltyCouponRequest>('quenvo-loyaltyapp-create-coupon', json);
  readonly migrateCustomerPoints = this.own<object, { memberNumberPhone: string }>(
    'quenvo-manually-migrate-points',
    endless,
  );

  // Coupons
  readonly getCustomerCoupons = this.own<CouponsResponse, CouponKindsRequest>('get_customer_coupons', twice);
  readonly getCustomerKioskCoupons = () =>
    this.ask<CouponsResponse>('get_customer_coupons', { kioskCoupons: true, generate_kiosk_passwords: true }, twice);
  readonly getCustomerLoyaltyRules = (store: StoreKey) => this.getCustomerCouponRules({ ...store, ...loyaltyApp });
  readonly getGuestLoyaltyRules = (store: GroupStore) => this.getGuestCouponRules({ ...store, ...loyaltyApp });
  readonly getCustomerCouponRules = this.own<CouponRulesResponse, StoreKey>(
    'quenvo-fetch-customer-coupon-rules',
    twice,
  );
  readonly getGuestCouponRules = this.open<CouponRulesResponse, GroupStore>('quenvo-fetch-coupon-rules', twice);
  readonly checkCouponRule = this.open<CouponCodeResponse, CouponCodeRequest>('qv_check_coupon_rule_id', json, once);
  readonly checkAffiliateCode = this.open<CouponCodeResponse, CouponCodeRequest>(
    'qv-check-affiliate-coupon-code',
    json,
    once,
  );
  readonly checkCouponCode = (code: CouponCodeRequest) => {
    if (code.coupon_rule_id) return this.checkCouponRule(code);
    if (code.affiliate_coupon_code) return this.checkAffiliateCode(code);
    return this.post<CouponCodeResponse>('qv-check-coupon-code', code, json);
  };

  // Contests, friends
  readonly fetchGroupContests = this.open<ContestsResponse, { group: string }>('quenvo-fetch-contests', json);
  readonly fetchCustomerDraws = this.own<ContestDrawsResponse, ContestEntriesRequest>(
    'quenvo-fetch-customer-draws',
    json,
  );
  readonly sendAffiliateEmail = this.own<object, AffiliateEmailRequest>('quenvo-affiliate-email-sharing', endless);
  readonly fetchFriendsCoupons = this.own<{ receiversCoupons: Coupon[] }, { affiliate_coupon_code: string }>(
    'quenvo-affiliate-fetch-receivers-coupons',
  );
  /** The answer itself stands one level down. */
  readonly createSendersCoupon = this.own<{ response?: ApiResult }, SendersCouponRequest>(
    'quenvo-affiliate-sender-create-coupon',
  );

  // Reservations
  readonly fetchReservationTables = this.open<ReservationTablesResponse, ReservationTablesRequest>(
    'quenvo-fetch-reservation-tables',
  );
  readonly fetchArtistTables = this.open<ArtistTablesResponse, ArtistTablesRequest>('quenvo-fetch-reservation-tables', {
    shape: 'staff',
  });
  readonly fetchReservations = this.own<{ reservations: Reservation[] }, ReservationsRequest>(
    'quenvo-fetch-reservations',
  );
  readonly createReservation = this.own<{ reservation?: Reservation }, NewReservationRequest>(
    'quenvo-handle-reservation',
  );
  readonly changeReservation = ({ res_id, store_id }: Reservation, type: string) =>
    this.ask('quenvo-handle-reservation', { res_id, store_id, type });

  /** An operation that acts for the signed-in customer. */
  private own<A = object, Q = void>(name: OperationName<A>, ...limits: Options[]) {
    return (...[query]: Sent<Q>) => this.ask<A>(name, query, ...limits);
  }

  /** An answer for a customer who has signed out meanwhile is dropped. */
  private async ask<A = object>(name: OperationName<A>, query: unknown, ...limits: Options[]) {
    const session = this.session();
    const reply = this.post<A>(name, query, Object.assign({ token: this.token() }, ...limits));
    await reply.catch(() => undefined);
    if (session !== this.session()) throw new SessionEnded();
    return reply;
  }

  private session() {
    return this.state.now(state => state.auth.session);
  }

  private token() {
    return this.state.now(state => state.auth.qv_token);
  }

  private open<A, Q>(name: OperationName<A>, ...limits: Options[]) {
    return (query: Q) => this.post<A>(name, query, Object.assign({}, ...limits));
  }

  private async file<T>(host: 'staticDataBaseUrl' | 'catalogBaseUrl', path: string[], options: Options = {}) {
    const answer = await request('GET', fileUrl(host, ...path), { ...fileLimits, ...options });
    return options.shape ? checkAnswer<T>(options.shape, answer) : (withoutGaps(answer) as T);
  }

  private async post<A>(
    name: OperationName<A>,
    body: unknown = {},
    options: RequestOptions & Options = {},
  ): Promise<ApiResponse<A>> {
    const stage = this.state.now(state => state.developerMode.developerMode) ? 'qvv5dev' : 'qvv5';
    const url = `${settings().apiBaseUrl}/${stage}/${name}`;
    try {
      const type = 'application/json; charset=utf-8';
      const answer = await request('POST', url, { type, ...short, ...options, body });
      return checkAnswer(options.shape ?? name, answer);
    } catch (error) {
      const refused = options.token && error instanceof RequestError && error.unauthorized;
      if (refused && options.token === this.token()) this.tokenRefused.next();
      throw error;
    }
  }
}

/** Tells of the group's languages the base language, and of a preorder only a complete one. */
function orderContext({ languages, preorder, ...order }: PreviousOrdersRequest) {
  const complete = preorder?.preorder && preorder.preorder_day && preorder.preorder_time;
  return { ...order, baseLanguage: baseLanguage(languages) ?? '', ...(complete && preorder) };
}

const loyaltyApp = { loyalty_app: true };
