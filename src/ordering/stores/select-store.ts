import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { TranslatePipe } from '@ngx-translate/core';
import { debounceTime } from 'rxjs';
import { mergeAltDineIn } from '../../core/order-type';
import type { OrderType } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import { timeZoneOf } from '../../core/time-zone';
import { ChoiceComponent } from '../../ui/choice';
import { soonInWords } from '../../ui/dates/dates';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { CheckLocationDistanceService } from '../address/location-distance';
import { NearestFirstComponent } from '../address/nearest-first';
import { type SelectableStore, findStores } from './store-choice';
import { StoreChooser } from './store-chooser';
import { openingTime } from './store-hours';

/** Popup to choose a store from a list, sorted by distance. */
@Component({
  selector: 'app-select-store-popup',
  imports: [
    ChoiceComponent,
    IconComponent,
    IonProgressBar,
    IonSearchbar,
    NearestFirstComponent,
    PopupShellComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="title()">
      @if (isSortable()) {
        <button
          slot="start"
          type="button"
          class="icon-button"
          [disabled]="nearestFirst.isMeasuring()"
          [attr.aria-label]="'new-address-modal.locate-again' | translate"
          (click)="nearestFirst.confirmAndSort()"
        >
          <app-icon src="assets/icons/gps.svg" />
        </button>
      }
      @if (isSortable() && stores().length > 3) {
        <ion-searchbar
          [placeholder]="'search_store' | translate"
          (ionInput)="searchInput.set($event.detail.value ?? '')"
          (ionClear)="searchInput.set('')"
        />
      }
      @if (nearestFirst.isMeasuring() || searchInput() !== searchTerm()) {
        <ion-progress-bar type="indeterminate" aria-hidden="true" />
      }
      <app-nearest-first
        #nearestFirst
        [places]="matchingStores()"
        [measureDistances]="measureDistances"
        question="popups.select-store-popup.do-you-want-to-order-stores-by-location"
      />
      @for (store of nearestFirst.sortedPlaces(); track store.store_id) {
        @let distance =
          !onlyValidStores() &&
          stores().length > 1 &&
          !nearestFirst.isMeasuring() &&
          store.estimatedDistanceFromClientGps;
        <button appChoice [name]="nameOf(store)" [aside]="distance ? distance + 'km' : ''" (click)="choose(store)">
          {{ storeAddress(store, language()) }}
          @if (openingTime(store); as when) {
            <em>{{ 'popups.select-store-popup.opens' | translate: { when } }}</em>
          }
          @if (isUnavailable(store)) {
            <em>{{ unavailableKeys().note | translate }}</em>
          }
        </button>
      }
    </app-popup-shell>
  `,
  styles: `
    ion-searchbar {
      margin-bottom: var(--space-2);
    }

    em {
      display: block;
      color: var(--ion-color-danger);
      font-style: normal;
      font-weight: 600;
    }
  `,
})
export class SelectStorePopupComponent extends StoreChooser {
  readonly forSaveCard = input(false);
  readonly forDineinSelection = input(false);

  private readonly dialogs = injectDialogs();
  private readonly distanceService = inject(CheckLocationDistanceService);

  /** Translation keys that explain why a store can't be chosen: `note` in its row, `refusal` when it is tapped. */
  protected readonly unavailableKeys = computed(() => {
    const [cardKey, tableKey] = [
      'payment-cards.store-doesnt-support-save-card',
      'popups.dine-in-modal.dinein-is-disabled-in-this-store-short',
    ];
    if (this.forSaveCard()) return { note: cardKey, refusal: cardKey };
    if (this.forDineinSelection()) return { note: tableKey, refusal: tableKey };
    return { note: 'homepage.doesnt-have-the-offer', refusal: 'homepage.store-doesnt-have-the-offer' };
  });
  protected readonly title = computed(() => {
    const takeawayMode = this.takeawayMode();
    if (takeawayMode === 'car-take-away') return 'popups.order-now-popup.car-takeaway';
    return takeawayMode ? 'popups.order-now-popup.stores' : 'popups.select-store-popup.choose-store-title';
  });

  protected readonly storeAddress = storeAddress;
  protected readonly searchInput = signal('');
  protected readonly searchTerm = signal('');
  protected readonly stores = computed((): SelectableStore[] => {
    const offeredStores = this.offeredStores();
    if (!this.storesForSelection()) return offeredStores;
    const distanceById = new Map(
      this.allStores()?.map(store => [store.store_id, store.estimatedDistanceFromClientGps]),
    );
    return offeredStores.map(store => ({ ...store, estimatedDistanceFromClientGps: distanceById.get(store.store_id) }));
  });
  protected readonly matchingStores = computed(() => findStores(this.stores(), this.searchTerm(), this.language()));
  protected readonly isSortable = computed(
    () => this.stores().length > 1 && !this.onlyValidStores() && this.takeawayMode() !== 'car-take-away',
  );
  /** Measures the distance to the stores. For a delivery (`onlyValidStores`), the distance doesn't matter. */
  protected readonly measureDistances = async (withAlerts: boolean) =>
    this.onlyValidStores() || this.distanceService.measureStores(withAlerts);

  /** Order type whose opening hours apply; null for any. Guests can't keep their table if they change the store. */
  private readonly orderType = computed((): OrderType | null => {
    if (this.takeawayMode()) return 'takeaway';
    if (this.forDineinSelection()) return 'dinein';
    if (this.onlyValidStores()) return 'delivery';
    const orderType = this.state.orderType();
    return mergeAltDineIn(orderType) === 'dinein' ? null : orderType;
  });

  constructor() {
    super();
    toObservable(this.searchInput)
      .pipe(debounceTime(1200), takeUntilDestroyed())
      .subscribe(typed => this.searchTerm.set(typed));
  }

  protected nameOf(store: Store) {
    return storeName(store, this.language(), this.takeawayMode() ? 'chooser' : 'usual');
  }

  /** Returns the time at which a closed store opens. Customers can still choose the store, for a preorder. */
  protected openingTime(store: Store) {
    const opening = openingTime(store, this.orderType());
    return opening && soonInWords(opening, this.language(), timeZoneOf(store));
  }

  protected isUnavailable({ hasTheOffer, canSaveCard }: SelectableStore) {
    return !!this.storesForSelection() && !(this.forSaveCard() ? canSaveCard : hasTheOffer);
  }

  protected choose(store: SelectableStore) {
    if (this.isUnavailable(store)) void this.dialogs.alert(this.unavailableKeys().refusal);
    else void this.select(store.store_id);
  }
}
