import { Injectable, inject, signal } from '@angular/core';
import { Action } from '@ngrx/store';
import { subYears } from 'date-fns';
import { isEqual, omit, pick } from 'es-toolkit';
import { Subject, auditTime, filter, map, merge, skip, switchMap } from 'rxjs';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { ApiResponse } from '../../core/data/responses';
import { AddOrUpdateRequestsErrorHandling, RequestErrorEntry } from '../../core/store/app';
import {
  ClearPreviousOrders,
  SetCustomerPricelist,
  SetFavoriteProducts,
  SetOnPreorderChangeFetchAgain,
  SetPreviousOrders,
} from '../../core/store/catalog';
import type { AppState } from '../../core/store/root';
import {
  selectCurrentStore,
  selectGroup,
  selectHasCustomerPrices,
  selectHidesPrices,
} from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { CustomerLists } from './customer-lists';
import { selectReorderContext } from './reorder-context';

/** Customer, store and company to which data belongs. */
interface CustomerAtStore {
  customer_id: string;
  store_id: string;
  migration_customer_id: string | null;
}

type DataKind = 'points' | 'reviews' | 'favourites' | 'prices' | 'previous orders';

/**
 * Loads the customer's points, reviews, favourites, prices and previous orders. Reloads them when something changes
 * that they depend on, such as the store.
 */
@Injectable({ providedIn: 'root' })
export class CustomerData {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly customerLists = inject(CustomerLists);
  private readonly refreshRequested = new Subject<DataKind>();
  /** True if the favourites could not be loaded; the favourites page then offers to retry. */
  readonly haveFavouritesFailed = signal(false);
  /** Customer, store and company for which each kind of data was last loaded. */
  private readonly loadedFor = new Map<DataKind, CustomerAtStore>();

  /** Reloads one kind of data, for example after the server has reported a change. */
  refresh(kind: DataKind) {
    this.refreshRequested.next(kind);
  }

  startListening() {
    this.loadOnChange('points', selectCustomerForPoints, async () => {
      const shownPoints = this.state.now(state => state.points.userPoints);
      await this.successOrNotice('points', this.customerLists.loadPoints(), shownPoints);
      return [];
    });
    this.loadOnChange('reviews', selectAppRatingCustomer, async () => {
      await this.customerLists.loadReviews();
      return [];
    });
    this.loadOnChange('favourites', selectCustomerForFavourites, customer => this.loadFavourites(customer));
    this.loadOnChange('prices', selectCustomerAtStore, customer => this.loadPrices(customer));
    this.loadOnChange('previous orders', selectPreviousOrdersContext, ({ customer }) =>
      this.loadPreviousOrders(customer),
    );

    this.state
      .watch(state => state.deliveryMethodAddress.selectedPreorderDate, { debounce: 500 })
      .pipe(
        skip(1),
        map(() => this.state.now(state => state.previousOrders)),
        filter(
          ({ previousOrders, onPreorderChangeFetchAgain }) => !!previousOrders?.length && !!onPreorderChangeFetchAgain,
        ),
      )
      .subscribe(() => this.refresh('previous orders'));
  }

  /**
   * Loads data whenever `select` returns a new value other than `null`. Late responses for a former value are ignored.
   */
  private loadOnChange<N>(
    kind: DataKind,
    select: (state: AppState) => N | null,
    load: (context: N) => Promise<Action[]>,
  ) {
    const refreshes = this.refreshRequested.pipe(filter(requestedKind => requestedKind === kind));
    const reloads = merge(refreshes, this.customerLists.reloaded).pipe(map(() => this.state.now(select)));
    // Emits even if the value is the same again after 100 ms. For example, a quick switch to another store and back
    // clears the data, so the data must be loaded again.
    const contextChanges = this.state.watch(select).pipe(auditTime(100));
    merge(contextChanges, reloads)
      .pipe(
        switchMap(async context => {
          const actions = context ? await load(context) : [];
          return isEqual(context, this.state.now(select)) ? actions : [];
        }),
      )
      .subscribe(actions => this.state.dispatch(...actions));
  }

  private async loadFavourites(customer: CustomerAtStore) {
    this.haveFavouritesFailed.set(false);
    // Clears the former company's favourites, even if loading the new ones fails.
    if (this.hasContextChanged('favourites', customer)) this.state.dispatch(new SetFavoriteProducts(null));
    const request = this.data.fetchCustomerFavoriteProducts(pick(customer, ['store_id', 'migration_customer_id']));
    const shownFavourites = this.state.now(state => state.favoriteProducts.favoriteProducts);
    const response = await this.successOrNotice('favorites', request, shownFavourites);
    if (isEqual(customer, this.state.now(selectCustomerForFavourites))) this.haveFavouritesFailed.set(!response);
    return response ? [new SetFavoriteProducts(response.products)] : [];
  }

  /** Loads the prices that apply only to this customer. An empty list means that the catalog's prices apply. */
  private async loadPrices(customer: CustomerAtStore) {
    // Clears the former company's prices while the new ones are loading.
    if (this.hasContextChanged('prices', customer)) this.state.dispatch(new SetCustomerPricelist(null));
    const hasOwnPrices = this.state.now(state => selectHasCustomerPrices(state) && !selectHidesPrices(state));
    if (!hasOwnPrices) return [new SetCustomerPricelist([])];
    const shownPrices = this.state.now(state => state.catalog.customerPricelist);
    const request = this.data.getCustomerPrices(pick(customer, ['store_id', 'migration_customer_id']));
    const response = await (shownPrices ? responseOrNull(request) : this.withErrorAlert(request));
    this.customerLists.rememberFailure('prices', response);
    // The catalog waits for the price list, so the list is set even after a failure.
    return [new SetCustomerPricelist(response?.success ? response.products : (shownPrices ?? []))];
  }

  private async loadPreviousOrders(customer: CustomerAtStore) {
    if (this.hasContextChanged('previous orders', customer)) this.state.dispatch(new ClearPreviousOrders());
    const { store_id } = customer;
    const request = this.data.fetchCustomerPreviousOrders({ ...this.state.now(selectReorderContext), store_id });
    const shownOrders = this.state.now(state => state.previousOrders.previousOrders);
    const response = await this.successOrNotice('previousOrders', request, shownOrders);
    if (!response) return [];
    return [
      new SetPreviousOrders(response.orders),
      new SetOnPreorderChangeFetchAgain(response.fetchInPreorderChanges ?? null),
    ];
  }

  /**
   * Returns true if this kind of data was last loaded for another customer, store or company. Remembers `customer` for
   * the next call.
   */
  private hasContextChanged(kind: DataKind, customer: CustomerAtStore): boolean {
    const formerContext = this.loadedFor.get(kind);
    this.loadedFor.set(kind, customer);
    return !isEqual(formerContext, customer);
  }

  /**
   * Resolves with the response if it is successful. Otherwise resolves with `undefined`, and reports the failure unless
   * older data (`shownData`) is still displayed.
   */
  private async successOrNotice<A>(
    id: RequestErrorEntry['id'],
    request: Promise<ApiResponse<A> | null | undefined>,
    shownData: unknown,
  ) {
    const response = await responseOrNull(request);
    this.customerLists.rememberFailure(id, response);
    if (response?.success) return response;
    if (shownData) return undefined;
    const failure = new AddOrUpdateRequestsErrorHandling({ id, request: false, restartApp: false });
    if (response) void this.dialogs.toast(this.dialogs.serverMessage(response));
    else if (response === null) this.state.dispatch(failure);
    return undefined;
  }
}

/** Returns `null` until customer, token and store are known. */
function selectCustomerAtStore(state: AppState): CustomerAtStore | null {
  const { user, qv_token, migration_customer_id } = state.auth;
  const store_id = selectCurrentStore(state)?.store_id;
  return user && qv_token && store_id ? { customer_id: user.customer_id, store_id, migration_customer_id } : null;
}

/**
 * Returns the values that determine the prices of the previous orders. When one of the values changes, the orders are
 * reloaded. The time of a preorder isn't included, because the server says whether the prices depend on this time
 * (`fetchInPreorderChanges`).
 */
function selectPreviousOrdersContext(state: AppState) {
  const customer = selectCustomerAtStore(state);
  return customer && { customer, ...omit(selectReorderContext(state), ['preorder']) };
}

function selectCustomerForPoints(state: AppState) {
  const { qv_token, user } = state.auth;
  return selectGroup(state)?.pointsSystem && qv_token ? (user?.customer_id ?? null) : null;
}

/** Returns the customer's id if the app may ask for a rating: once a year, and only in phone apps. */
export function selectAppRatingCustomer({ auth, platformInfo }: AppState) {
  const isPhoneApp = platformInfo.androidMobilePlatform || platformInfo.iOSMobilePlatform;
  const lastPromptAt = Number(auth.user?.ratingAppDialogShownTimestamp ?? 0);
  return isPhoneApp && auth.qv_token && lastPromptAt < +subYears(Date.now(), 1)
    ? (auth.user?.customer_id ?? null)
    : null;
}

/**
 * Returns the customer whose favourites have to be loaded. `null` if the catalog shows only favourites, because the
 * catalog then loads them itself. Also `null` if the store requires a company and the customer hasn't chosen one.
 */
function selectCustomerForFavourites(state: AppState) {
  const { showOnlyFavoritesCatalog, vatBasedCustomerProductsActive } = selectCurrentStore(state) ?? {};
  const customer = selectCustomerAtStore(state);
  const lacksCompany = vatBasedCustomerProductsActive && !customer?.migration_customer_id;
  return showOnlyFavoritesCatalog || lacksCompany ? null : customer;
}
