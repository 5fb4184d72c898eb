import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isEqual } from 'es-toolkit';
import { EMPTY, type Subscription, interval, startWith, switchMap } from 'rxjs';
import { markOutOfPeriod } from '../../checkout/price/available-hours';
import { selectOrderMethods, chosenExtras } from '../../checkout/price/order-extras';
import { LocalStorage } from '../../core/data/local-storage';
import type { CartCustomerOption } from '../../core/records/cart';
import { AddUpdateCustomOptionSelection, SetCartCustomerOptions } from '../../core/store/cart';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { changedExtras } from '../../ordering/saved-cart/saved-options';

const seconds = 1000;

/**
 * Saves the customer's choice of extras in localStorage. Also writes the chosen extras to the state in the server's
 * format, for the requests that calculate the price and send the order.
 */
@Injectable({ providedIn: 'root' })
export class CartOptions {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly destroyRef = inject(DestroyRef);
  private subscription?: Subscription;

  startListening() {
    if (this.subscription) return;
    this.subscription = this.state
      .watch(selectChosenExtras)
      .subscribe(extras => this.state.dispatch(new SetCartCustomerOptions(extras)));
    this.state
      .watch(selectChangedOptions)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(options => options && this.localStorage.write('cartCustomOptions', options));
    // Checks the time regularly, because some choices are available at certain hours only.
    this.state
      .watch(selectExtraOptions)
      .pipe(
        switchMap(options =>
          options?.some(option => option.choices?.some(choice => choice.enableShowPeriod))
            ? interval(5 * seconds).pipe(startWith(0))
            : EMPTY,
        ),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.updateAvailability());
  }

  private updateAvailability() {
    const options = this.state.now(selectExtraOptions) ?? [];
    const updatedOptions = markOutOfPeriod(options, Date.now(), timeZoneOf(this.state.currentStore()));
    const changedOptions = updatedOptions.filter((option, i) => !isEqual(option, options[i]));
    this.state.dispatch(...changedOptions.map(option => new AddUpdateCustomOptionSelection(option)));
  }
}

const selectExtraOptions = ({ cartCustomOptionsSelections }: AppState) =>
  cartCustomOptionsSelections.cartCustomOptionsSelections;

/** Returns the options to save. The others are not saved, so that changes of the defaults apply on the next visit. */
const selectChangedOptions = (state: AppState) =>
  selectExtraOptions(state) && changedExtras(selectExtraOptions(state), selectCurrentStore(state)?.cartCustomOptions);

/** Returns the chosen extras in the server's format; `null` until the saved choices are restored. */
function selectChosenExtras(state: AppState): CartCustomerOption[] | null {
  const store = selectCurrentStore(state);
  if (store && !store.cartCustomOptionsActive) return [];
  return (
    selectExtraOptions(state) &&
    chosenExtras(selectExtraOptions(state) ?? [], { ...selectOrderMethods(state), lines: state.cart.products ?? [] })
  );
}
