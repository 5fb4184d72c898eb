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
import { RequestError, RequestOptions, catalogOptions, fileOptions, request } from './request';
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
import { type OperationName, type ShapeName, validateResponse, usableGroup, usableStore } from './response-validation';
import type {
  AddressAtCoordinatesResponse,
  CouponCodeResponse,
  CouponRulesResponse,
  CouponsResponse,
  CustomerInfoResponse,
  WithData,
  DineInTablesResponse,
  LoyaltyProductsResponse,
  PiraeusCardPaymentResponse,
  PointsResponse,
  PreviousOrdersResponse,
  ApiResponse,
  TypedAddressResponse,
} from './responses';
import { normalize } from './validators';

interface Options extends Pick<RequestOptions, 'type' | 'seconds' | 'retries' | 'signal'> {
  /**
   * Name of the entry in `shapes` that validates the response. Needed only if it differs from the name of the
   * operation.
   */
  shape?: ShapeName;
}
type ProductFile = ApiResponse<{ productDetails: Product }>;
/** Arguments of an operation: none, or one object with the fields to send. */
type QueryArguments<Q> = [Q] extends [void] ? [] : [query: Q];

const retryOnce = { retries: 1 };
const retryTwice = { retries: 2 };
const tenSeconds = { seconds: 10 };
const twentySeconds = { seconds: 20 };
/** Options without a timeout: only the browser's own timeout applies. */
const noTimeout = { seconds: 0 };
/** Options for operations that refuse a content type with `charset`. */
const plainJson = { type: 'application/json' };

/** Error of a request if the customer signs out before the response arrives. */
export class SessionEnded extends Error {
  override readonly name = 'SessionEnded';
}

const isUnauthorized = (error: unknown) => error instanceof RequestError && error.unauthorized;

/**
 * Returns true if the customer has signed out or the token was refused. Don't show an error then, because `Session`
 * informs the customer.
 */
export const isSessionOver = (error: unknown) => error instanceof SessionEnded || isUnauthorized(error);

/**
 * Resolves with the response, or with null if the request has failed. If the session is over, resolves with
 * `undefined`; don't show an error then.
 */
export const responseOrNull = <A>(response: Promise<A>) =>
  response.catch((error: unknown) => (isSessionOver(error) ? undefined : null));

/**
 * Client for all operations and files of the servers. A refused request resolves with `success: false`. If the response
 * is missing or invalid, the request rejects with `RequestError`. If the customer signs out before the response
 * arrives, it rejects with `SessionEnded`.
 */
@Injectable({ providedIn: 'root' })
export class DataStorageService {
  /** Emits when a server refuses the current token. */
  readonly tokenRefused = new Subject<void>();

  private readonly state = injectState();

  // Files
  readonly fetchGroupApp = async (group: string) =>
    usableGroup(await this.fetchFile<GroupApp>('staticDataBaseUrl', [group, 'groupapp']));
  readonly fetchAllStores = async (group: string) => {
    const stores = await this.fetchFile<Store[]>('staticDataBaseUrl', [group, 'stores']);
    // Some files don't repeat the group's id, without which a store can't take orders.
    return stores.map(store => usableStore({ ...store, group: store.group || group }));
  };
  readonly fetchTheme = (name: string) =>
    this.fetchFile<Record<string, string | boolean>>('staticDataBaseUrl', ['quenvothemes', name]);
  readonly getCatalog = (store_id: string, language: string) =>
    this.fetchFile<CatalogFile>('catalogBaseUrl', [store_id, language, 'catalog'], {
      ...catalogOptions,
      shape: 'catalog',
    });
  readonly getProductDetails = async (store_id: string, product_id: string, language: string): Promise<ProductFile> => {
    const path = [store_id, language, product_id];
    const file = await this.fetchFile<ProductFile>('catalogBaseUrl', path, { shape: 'product' });
    return file.success ? { ...file, productDetails: withStoreId(file.productDetails, store_id) } : file;
  };

  // Stores
  readonly checkStoreOnline = async (store: StoreOnlineRequest): Promise<StoreOnlineInfo> => {
    const { storeOnlineCheckUrl } = settings();
    if (!storeOnlineCheckUrl) return { success: false };
    const options = { ...tenSeconds, ...retryTwice, body: JSON.stringify(store) };
    return validateResponse<StoreOnlineInfo>('online', await request('POST', storeOnlineCheckUrl, options));
  };
  readonly checkStoreSchedule = this.publicCall<object, StoreScheduleRequest>(
    'quenvo-loyaltyapp-check-store-schedule',
    retryTwice,
  );
  readonly fetchStaticPages = this.publicCall<{ static_pages?: StaticPages }, GroupStore>(
    'quenvo-get-static-pages',
    plainJson,
    retryTwice,
  );

  // The customer
  readonly getCustomerData = this.customerCall<CustomerInfoResponse, CustomerPartsRequest>(
    'get-customer-data',
    twentySeconds,
    retryTwice,
  );
  readonly updateCustomerData = this.customerCall<Partial<WithData<Customer>>, CustomerChangeRequest>(
    'updateCustomerData',
    twentySeconds,
    retryTwice,
  );
  readonly startImageUpload = this.customerCall<WithData<{ signedUrl: string }>, ImageUploadRequest>(
    'quenvo-customer-upload-profile-image',
    plainJson,
    noTimeout,
    retryOnce,
  );
  readonly deleteAccount = this.customerCall('quenvo-trigger-delete-customer');
  readonly restoreAccount = this.publicCall<object, DeletedAccountRequest>(
    'quenvo-trigger-restore-customer',
    plainJson,
  );

  // Orders
  /** Resolves even if the customer has signed out meanwhile, because the order has been made. */
  readonly createOrder = (order: OrderRequest) =>
    this.post<CreateOrderResponse>('createorder', order, { ...plainJson, ...twentySeconds, token: this.token() });
  readonly changeOrderPaymentMethod = this.customerCall<object, PaymentChangeRequest>(
    'changeOrderPaymentMethod',
    plainJson,
  );
  readonly getUserOrders = this.customerCall<WithData<Order[]>, { vatBasedCustomerProductsActive?: boolean }>(
    'getUserOrders',
    retryTwice,
  );
  readonly getUserOrderDetails = this.customerCall<WithData<Order>, OrderKey>('getUserOrderDetails', retryTwice);
  readonly getReviews = this.customerCall<WithData<Review[]>>('getReviews', retryTwice);
  readonly sendReview = this.customerCall<object, SentReviewRequest>('sendReview');

  // Card payments
  readonly createCardRecurringTransaction = this.customerCall<object, CardPaymentRequest>(
    'createCardRecurringTransaction',
    twentySeconds,
  );
  readonly piraeusCheckoutRecurring3ds = this.customerCall<PiraeusCardPaymentResponse, PiraeusCardPaymentRequest>(
    'piraeus-checkout-recurring-3ds',
    twentySeconds,
  );
  /** Short timeout, because this operation is polled while a payment is pending. */
  readonly getPiraeusHtml3ds = this.customerCall<{ piraeus_3ds_url?: string }, PendingCardPayment>(
    'quenvo-get-piraeus-html-3ds',
    { seconds: 3 },
  );
  readonly verifyBillingInfo = this.customerCall<BillingInfoResponse, BillingInfo>(
    'verify-bank-format-billing-address',
    twentySeconds,
  );

  // Addresses
  readonly checkTypedAddress = this.areaCall<TypedAddressResponse, TypedAddressRequest>(
    'quenvo-check-autocomplete-address',
    plainJson,
    retryOnce,
  );
  readonly getAddressFromCoordinates = this.areaCall<AddressAtCoordinatesResponse, CoordinatesRequest>(
    'quenvo-get-address-from-coordinates',
    plainJson,
    retryOnce,
  );
  readonly checkAddress = this.areaCall<AddressCheckResponse, SavedAddressRequest>(
    'quenvo-check-formatted-address',
    plainJson,
    retryOnce,
  );
  readonly checkMarker = this.areaCall<{ deliveryAreas?: DeliveryArea[] }, MarkerRequest>(
    'quenvo-check-marker',
    plainJson,
    retryOnce,
  );
  readonly fetchFixedPointsAddresses = this.publicCall<
    { fixedDeliveryAddresses: FixedPointAddress[] },
    { group: string }
  >('quenvo-fetch-fixed-addresses', plainJson);
  readonly fetchFixedAddress = this.publicCall<{ fixed_address: FixedPointAddress }, FixedAddressRequest>(
    'quenvo-get-fixed-address-data',
    plainJson,
  );

  // Dine-in, preorders, short links
  readonly getDineInTables = this.publicCall<DineInTablesResponse, DineInTablesRequest>(
    'quenvo-fetch-dinein-tables',
    retryTwice,
  );
  readonly signInAtTable = this.publicCall<{ token: string }, TableSignInRequest>(
    'quenvo-fetch-dinein-table-data',
    retryTwice,
  );
  readonly getPreorderDays = this.publicCall<PreorderResponse, PreorderDaysRequest>(
    'quenvo-get-preorder-days',
    retryTwice,
  );
  /** The response has no `success`. `finalUrl` is the target of the short link, `undefined` if it has none. */
  readonly resolveShortLink = this.publicCall<{ finalUrl?: string }, { bitlyUrl: string }>(
    'quenvo-check-short-url',
    noTimeout,
  );

  // Products and prices
  readonly searchCatalog = this.publicCall<{ products: Pick<Product, 'product_id'>[] }, SearchRequest>(
    'quenvo-search-items',
    plainJson,
    retryTwice,
  );
  readonly getFreshProduct = this.publicCall<{ product: Partial<Product> }, FreshProductRequest>(
    'quenvo-fetch-product-updated-data',
    twentySeconds,
    retryTwice,
  );
  readonly getBundleProducts = this.publicCall<{ bundle_option: ProductOption }, BundleProductsRequest>(
    'quenvo-fetch-option-bundle-choice-products',
    twentySeconds,
    retryTwice,
  );
  readonly getCustomerPrices = this.customerCall<{ products: CustomerPricelistEntry[] }, CompanyStore>(
    'quenvo-fetch-customer-prices',
    retryTwice,
  );
  readonly fetchCustomerFavoriteProducts = this.customerCall<{ products: FavoriteProduct[] }, CompanyStore>(
    'quenvo-fetch-customer-favorite-products',
    retryOnce,
  );
  readonly changeFavorite = (change: FavoriteChangeRequest) =>
    this.postForCustomer('quenvo-handle-favorite-product', { ...change, qv_token: this.token() }, noTimeout, retryOnce);
  readonly fetchCustomerPreviousOrders = (orders: PreviousOrdersRequest) =>
    this.postForCustomer<PreviousOrdersResponse>(
      'quenvo-fetch-previous-orders-products',
      { preorder: null, preorder_day: null, preorder_time: null, ...orderQuery(orders) },
      retryOnce,
    );
  readonly fetchPreviousOrderProducts = (order: PreviousOrdersRequest & OrderKey) =>
    this.postForCustomer<{ products: CartProduct[] }>(
      'quenvo-fetch-previous-order-products',
      orderQuery(order),
      retryOnce,
    );
  readonly calculateFinalPrice = async (order: FinalPriceRequest, signal?: AbortSignal) => {
    const name = this.token() ? 'calculateFinalPriceForCustomer' : 'calculateFinalPrice';
    const response = await this.postForCustomer<FinalPriceResponse>(name, order, twentySeconds, retryTwice, { signal });
    const cart = response.cart?.map(line => withStoreId(line, order.store_id));
    return cart ? { ...response, cart } : response;
  };

  // Points and loyalty
  readonly fetchCustomerPoints = this.customerCall<WithData<PointsResponse>, { loyaltyCardLevelsActive?: boolean }>(
    'fetchcustomerpoints',
    retryTwice,
  );
  readonly usePoints = this.customerCall<object, UsedRewardRequest>('usepoints');
  readonly useCouponRule = this.customerCall<{ coupon_timestamp?: Timestamp }, UsedCouponRuleRequest>(
    'quenvo-use-coupon-rule',
  );
  /** Not used by the app, only by external code. */
  readonly fetchUserLoyaltyProducts = this.customerCall<LoyaltyProductsResponse, { exclusiveStartKey: unknown }>(
    'quenvo-loyaltyapp-fetch-customer-products',
    plainJson,
  );
  readonly fetchHallOfFame = this.customerCall<{ ranking: HallOfFameEntry[] }>(
    'quenvo-fetch-loyaltyapp-ranking',
    plainJson,
  );
  readonly createLoyaltyCoupon = this.customerCall<object, LoyaltyCouponRequest>(
    'quenvo-loyaltyapp-create-coupon',
    plainJson,
  );
  readonly migrateCustomerPoints = this.customerCall<object, { memberNumberPhone: string }>(
    'quenvo-manually-migrate-points',
    noTimeout,
  );

  // Coupons
  readonly getCustomerCoupons = this.customerCall<CouponsResponse, CouponKindsRequest>(
    'get_customer_coupons',
    retryTwice,
  );
  readonly getCustomerKioskCoupons = () =>
    this.postForCustomer<CouponsResponse>(
      'get_customer_coupons',
      { kioskCoupons: true, generate_kiosk_passwords: true },
      retryTwice,
    );
  readonly getCustomerLoyaltyRules = (store: StoreKey) => this.getCustomerCouponRules({ ...store, ...loyaltyAppOnly });
  readonly getGuestLoyaltyRules = (store: GroupStore) => this.getGuestCouponRules({ ...store, ...loyaltyAppOnly });
  readonly getCustomerCouponRules = this.customerCall<CouponRulesResponse, StoreKey>(
    'quenvo-fetch-customer-coupon-rules',
    retryTwice,
  );
  readonly getGuestCouponRules = this.publicCall<CouponRulesResponse, GroupStore>(
    'quenvo-fetch-coupon-rules',
    retryTwice,
  );
  readonly checkCouponRule = this.publicCall<CouponCodeResponse, CouponCodeRequest>(
    'qv_check_coupon_rule_id',
    plainJson,
    retryOnce,
  );
  readonly checkAffiliateCode = this.publicCall<CouponCodeResponse, CouponCodeRequest>(
    'qv-check-affiliate-coupon-code',
    plainJson,
    retryOnce,
  );
  readonly checkCouponCode = (query: CouponCodeRequest) => {
    if (query.coupon_rule_id) return this.checkCouponRule(query);
    if (query.affiliate_coupon_code) return this.checkAffiliateCode(query);
    return this.post<CouponCodeResponse>('qv-check-coupon-code', query, plainJson);
  };

  // Contests, friends
  readonly fetchGroupContests = this.publicCall<ContestsResponse, { group: string }>(
    'quenvo-fetch-contests',
    plainJson,
  );
  readonly fetchCustomerDraws = this.customerCall<ContestDrawsResponse, ContestEntriesRequest>(
    'quenvo-fetch-customer-draws',
    plainJson,
  );
  readonly sendAffiliateEmail = this.customerCall<object, AffiliateEmailRequest>(
    'quenvo-affiliate-email-sharing',
    noTimeout,
  );
  readonly fetchFriendsCoupons = this.customerCall<{ receiversCoupons: Coupon[] }, { affiliate_coupon_code: string }>(
    'quenvo-affiliate-fetch-receivers-coupons',
  );
  /** The result is nested in the field `response`. */
  readonly createSendersCoupon = this.customerCall<{ response?: ApiResult }, SendersCouponRequest>(
    'quenvo-affiliate-sender-create-coupon',
  );

  // Reservations
  readonly fetchReservationTables = this.publicCall<ReservationTablesResponse, ReservationTablesRequest>(
    'quenvo-fetch-reservation-tables',
  );
  readonly fetchArtistTables = this.publicCall<ArtistTablesResponse, ArtistTablesRequest>(
    'quenvo-fetch-reservation-tables',
    {
      shape: 'staff',
    },
  );
  readonly fetchReservations = this.customerCall<{ reservations: Reservation[] }, ReservationsRequest>(
    'quenvo-fetch-reservations',
  );
  readonly createReservation = this.customerCall<{ reservation?: Reservation }, NewReservationRequest>(
    'quenvo-handle-reservation',
  );
  readonly changeReservation = ({ res_id, store_id }: Reservation, type: string) =>
    this.postForCustomer('quenvo-handle-reservation', { res_id, store_id, type });

  /** Returns an operation that sends the customer's token. */
  private customerCall<A = object, Q = void>(name: OperationName<A>, ...options: Options[]) {
    return (...[query]: QueryArguments<Q>) => this.postForCustomer<A>(name, query, ...options);
  }

  /**
   * Sends a request with the customer's token. If the server refuses the token, but a new one has arrived meanwhile,
   * sends the request again. Rejects with `SessionEnded` if the customer signs out before the response arrives.
   */
  private async postForCustomer<A = object>(
    name: OperationName<A>,
    query: unknown,
    ...options: Options[]
  ): Promise<ApiResponse<A>> {
    const session = this.session();
    const token = this.token();
    const response = this.post<A>(name, query, Object.assign({ token }, ...options));
    const isTokenRefused = await response.then(() => false, isUnauthorized);
    if (session !== this.session()) throw new SessionEnded();
    return isTokenRefused && token !== this.token() ? this.postForCustomer(name, query, ...options) : response;
  }

  private session() {
    return this.state.now(state => state.auth.session);
  }

  private token() {
    return this.state.now(state => state.auth.qv_token);
  }

  private publicCall<A, Q>(name: OperationName<A>, ...options: Options[]) {
    return (query: Q) => this.post<A>(name, query, Object.assign({}, ...options));
  }

  /**
   * Returns an operation whose response lists delivery areas or delivering stores. Removes entries of stores that the
   * app doesn't show: deactivated stores and, on the `single_store_subdomain` of a store, all others.
   */
  private areaCall<A extends Pick<AddressCheckResponse, 'deliveryAreas' | 'validStores'>, Q>(
    name: OperationName<A>,
    ...options: Options[]
  ) {
    const call = this.publicCall<A, Q>(name, ...options);
    return async (query: Q): Promise<ApiResponse<A>> => {
      const response = await call(query);
      if (!response.success) return response;
      const stores = this.state.now(state => state.stores.stores);
      const isShown = ({ store_id }: { store_id?: string }) =>
        !stores || !store_id || stores.some(store => store.store_id === store_id);
      const { deliveryAreas, validStores } = response;
      return { ...response, deliveryAreas: deliveryAreas?.filter(isShown), validStores: validStores?.filter(isShown) };
    };
  }

  private async fetchFile<T>(host: 'staticDataBaseUrl' | 'catalogBaseUrl', path: string[], options: Options = {}) {
    const response = await request('GET', fileUrl(host, ...path), { ...fileOptions, ...options });
    return options.shape ? validateResponse<T>(options.shape, response) : (normalize(response) as T);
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
      const response = await request('POST', url, { type, ...tenSeconds, ...options, body });
      return validateResponse(options.shape ?? name, response);
    } catch (error) {
      if (isUnauthorized(error) && options.token && options.token === this.token()) this.tokenRefused.next();
      throw error;
    }
  }
}

/**
 * Returns the fields to send. Replaces the list of languages by the base language, and omits a preorder without a day
 * or time.
 */
function orderQuery({ languages, preorder, ...order }: PreviousOrdersRequest) {
  const isComplete = preorder?.preorder && preorder.preorder_day && preorder.preorder_time;
  return { ...order, baseLanguage: baseLanguage(languages) ?? '', ...(isComplete && preorder) };
}

/** Adds a missing `store_id`. Servers may omit it, but the cart drops the products of other stores. */
export const withStoreId = <P extends Product>(product: P, store_id: string): P =>
  product.store_id ? product : { ...product, store_id };

const loyaltyAppOnly = { loyalty_app: true };
