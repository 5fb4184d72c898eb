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
import { repeatTerms } from './repeat-terms';

/** Who is signed in, where, and as which company. */
interface CustomerAtStore {
  customer_id: string;
  store_id: string;
  migration_customer_id: string | null;
}

type Kind = 'points' | 'reviews' | 'favourites' | 'prices' | 'previous orders';

/** What the server knows of the customer, for the current store. Each kind is loaded anew when its grounds change. */
@Injectable({ providedIn: 'root' })
export class CustomerData {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly lists = inject(CustomerLists);
  private readonly again = new Subject<Kind>();
  /** The favourites could not be had; the page that shows them offers another try. */
  readonly lacksFavourites = signal(false);
  /** For whom the state holds each kind, or is about to. */
  private readonly heldFor = new Map<Kind, CustomerAtStore>();

  /** The server reports a change. */
  refresh(kind: Kind) {
    this.again.next(kind);
  }

  startListening() {
    this.loadWhenever('points', earnsPoints, async () => {
      const held = this.state.now(state => state.points.userPoints);
      await this.answered('points', this.lists.loadPoints(), held);
      return [];
    });
    this.loadWhenever('reviews', mayRateTheApp, async () => {
      await this.lists.loadReviews();
      return [];
    });
    this.loadWhenever('favourites', chosenFavourites, need => this.favourites(need));
    this.loadWhenever('prices', customerAtStore, need => this.prices(need));
    this.loadWhenever('previous orders', repeatingCustomer, ({ customer }) => this.previousOrders(customer));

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

  /** An answer that arrives after the grounds have changed is dropped. */
  private loadWhenever<N>(kind: Kind, need: (state: AppState) => N | null, load: (need: N) => Promise<Action[]>) {
    const asked = this.again.pipe(filter(asked => asked === kind));
    const again = merge(asked, this.lists.renewed).pipe(map(() => this.state.now(need)));
    // A customer who goes to another store and straight back has lost what was held for the first one, too.
    const changed = this.state.watch(need).pipe(auditTime(100));
    merge(changed, again)
      .pipe(
        switchMap(async wanted => {
          const actions = wanted ? await load(wanted) : [];
          return isEqual(wanted, this.state.now(need)) ? actions : [];
        }),
      )
      .subscribe(actions => this.state.dispatch(...actions));
  }

  private async favourites(customer: CustomerAtStore) {
    this.lacksFavourites.set(false);
    // The favourites of another company go at once, also when those of this one can't be had.
    if (this.changesHands('favourites', customer)) this.state.dispatch(new SetFavoriteProducts(null));
    const favourites = this.data.fetchCustomerFavoriteProducts(pick(customer, ['store_id', 'migration_customer_id']));
    const held = this.state.now(state => state.favoriteProducts.favoriteProducts);
    const answer = await this.answered('favorites', favourites, held);
    if (isEqual(customer, this.state.now(chosenFavourites))) this.lacksFavourites.set(!answer);
    return answer ? [new SetFavoriteProducts(answer.products)] : [];
  }

  /** An empty list says that the catalog's own prices hold. */
  private async prices(customer: CustomerAtStore) {
    // The prices of another company go at once, while those of this one are on their way.
    if (this.changesHands('prices', customer)) this.state.dispatch(new SetCustomerPricelist(null));
    const own = this.state.now(state => selectHasCustomerPrices(state) && !selectHidesPrices(state));
    if (!own) return [new SetCustomerPricelist([])];
    const held = this.state.now(state => state.catalog.customerPricelist);
    const prices = this.data.getCustomerPrices(pick(customer, ['store_id', 'migration_customer_id']));
    const answer = await (held ? responseOrNull(prices) : this.withErrorAlert(prices));
    this.lists.note('prices', answer);
    // The catalog waits for a list, also where none can be had.
    return [new SetCustomerPricelist(answer?.success ? answer.products : (held ?? []))];
  }

  private async previousOrders(customer: CustomerAtStore) {
    if (this.changesHands('previous orders', customer)) this.state.dispatch(new ClearPreviousOrders());
    const { store_id } = customer;
    const orders = this.data.fetchCustomerPreviousOrders({ ...this.state.now(repeatTerms), store_id });
    const held = this.state.now(state => state.previousOrders.previousOrders);
    const answer = await this.answered('previousOrders', orders, held);
    if (!answer) return [];
    return [
      new SetPreviousOrders(answer.orders),
      new SetOnPreorderChangeFetchAgain(answer.fetchInPreorderChanges ?? null),
    ];
  }

  private changesHands(kind: Kind, customer: CustomerAtStore): boolean {
    const former = this.heldFor.get(kind);
    this.heldFor.set(kind, customer);
    return !isEqual(former, customer);
  }

  /** Tells the customer why something could not be had, unless they have an older answer on show, which then stays. */
  private async answered<A>(
    id: RequestErrorEntry['id'],
    reply: Promise<ApiResponse<A> | null | undefined>,
    held: unknown,
  ) {
    const answer = await responseOrNull(reply);
    this.lists.note(id, answer);
    if (answer?.success) return answer;
    if (held) return undefined;
    const note = new AddOrUpdateRequestsErrorHandling({ id, request: false, restartApp: false });
    if (answer) void this.dialogs.toast(this.dialogs.errorText(answer));
    else if (answer === null) this.state.dispatch(note);
    return undefined;
  }
}

/** Null until customer, token and store are known. */
function customerAtStore(state: AppState): CustomerAtStore | null {
  const { user, qv_token, migration_customer_id } = state.auth;
  const store_id = selectCurrentStore(state)?.store_id;
  return user && qv_token && store_id ? { customer_id: user.customer_id, store_id, migration_customer_id } : null;
}

/** What an earlier order costs today depends on how it would be had. Whether the hour counts, too, the server says. */
function repeatingCustomer(state: AppState) {
  const customer = customerAtStore(state);
  return customer && { customer, ...omit(repeatTerms(state), ['preorder']) };
}

function earnsPoints(state: AppState) {
  const { qv_token, user } = state.auth;
  return selectGroup(state)?.pointsSystem && qv_token ? (user?.customer_id ?? null) : null;
}

/** The app asks for a rating once a year, by what the customer thought of earlier orders. */
export function mayRateTheApp({ auth, platformInfo }: AppState) {
  const phone = platformInfo.androidMobilePlatform || platformInfo.iOSMobilePlatform;
  const asked = Number(auth.user?.ratingAppDialogShownTimestamp ?? 0);
  return phone && auth.qv_token && asked < +subYears(Date.now(), 1) ? (auth.user?.customer_id ?? null) : null;
}

/** A catalog of nothing but favourites loads them itself; where companies choose, one has to be known. */
function chosenFavourites(state: AppState) {
  const { showOnlyFavoritesCatalog, vatBasedCustomerProductsActive } = selectCurrentStore(state) ?? {};
  const customer = customerAtStore(state);
  const open = vatBasedCustomerProductsActive && !customer?.migration_customer_id;
  return showOnlyFavoritesCatalog || open ? null : customer;
}
