import { ChangeDetectionStrategy, Component } from '@angular/core';
import { StoreChoiceComponent } from '../../account/store-choice';
import { SetReservationStoreId } from '../../core/store/orders';
import { selectReservationStore, selectReservationStores } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { storeAddress, storeName } from '../../ui/texts/store-name';

/** Name and address of the selected restaurant. If several stores take reservations, the customer can switch. */
@Component({
  selector: 'app-restaurant',
  imports: [StoreChoiceComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (store(); as store) {
      @if (stores().length > 1) {
        <app-store-choice [stores]="stores()" [chosen]="store.store_id" (choose)="choose($event)" />
      } @else {
        <h2>{{ storeName(store, state.language()) }}</h2>
      }
      <p>{{ storeAddress(store, state.language()) }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--space-4);
      text-align: center;
    }

    h2 {
      font-size: var(--type-m);
    }

    app-store-choice {
      margin-bottom: var(--space-2);
    }

    p {
      color: var(--text-soft);
      font-size: var(--type-xs);
    }
  `,
})
export class RestaurantComponent {
  protected readonly state = injectState();
  protected readonly store = this.state.select(selectReservationStore);
  protected readonly stores = this.state.select(selectReservationStores);
  protected readonly storeName = storeName;
  protected readonly storeAddress = storeAddress;

  protected choose(store_id: string) {
    this.state.dispatch(new SetReservationStoreId(store_id));
  }
}
