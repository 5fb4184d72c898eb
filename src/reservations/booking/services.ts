import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { maxBy } from 'es-toolkit';
import { storeSchedule } from '../../account/popups';
import { injectAddressedStore } from '../../catalog/addressed-store';
import { CategoryBarComponent } from '../../catalog/category-bar';
import { ListScroll } from '../../catalog/list-scroll';
import { CatalogLoader } from '../../catalog/loader';
import { CatalogNav } from '../../catalog/nav';
import { NoticesComponent } from '../../catalog/notices';
import { CatalogProblemComponent } from '../../catalog/problem';
import { reportVisit } from '../../catalog/report-visit';
import type { CartProduct } from '../../core/records/product';
import { SetCartProducts } from '../../core/store/cart';
import { emptyCart } from '../../core/store/empty-cart';
import { injectState } from '../../core/store/state';
import { PageComponent } from '../../frame/page';
import { storePlace } from '../../ordering/popups';
import { InfoMessageBoard } from '../../ordering/stores/info-message-board';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { catalogAddress } from '../addresses';
import { staffModal } from '../popups';
import { ReservationProductsListComponent } from './service-list';

/** The services of the current store. One that comes into the cart is booked at once, or given up. */
@Component({
  selector: 'app-reservation-catalog',
  imports: [
    CatalogProblemComponent,
    CategoryBarComponent,
    IconComponent,
    NoticesComponent,
    PageComponent,
    ReservationProductsListComponent,
    TranslatePipe,
  ],
  providers: [CatalogLoader, ListScroll],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './services.html',
  styleUrl: './services.scss',
})
export class ReservationCatalogPage {
  protected readonly nav = inject(CatalogNav);
  protected readonly loader = inject(CatalogLoader);
  protected readonly messages = new InfoMessageBoard('catalog');
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly owner = inject(DestroyRef);
  private booking = false;

  protected readonly store = this.state.currentStore;
  protected readonly name = computed(() => storeName(this.store() ?? {}, this.state.language(), 'plain'));
  protected readonly address = computed(() => storeAddress(this.store() ?? {}, this.state.language()));

  /** What leads through the services above the list. */
  protected readonly bar = computed(() => {
    const groups = this.nav.groups();
    if (!groups || this.loader.problem()) return undefined;
    if (!groups.length || this.nav.single()) return 'categories';
    return this.store()?.virtual_store_change_hyper_categories_buttons ? undefined : 'groups';
  });

  constructor() {
    this.loader.resumes = true;
    injectAddressedStore(catalogAddress);
    reportVisit();
    this.state
      .watch(({ cart }) => cart.products)
      .subscribe(lines => {
        if (lines?.length && !this.booking) void this.book(lines);
      });
  }

  /** One service at a time, the newest. The price of a booking changes its line in the cart meanwhile. */
  private async book(lines: CartProduct[]) {
    const line = maxBy(lines, ({ cart_id }) => Number(cart_id))!;
    this.booking = true;
    if (lines.length > 1) this.state.dispatch(new SetCartProducts([line]));
    await this.dialogs.open(staffModal, { product_id: line.product_id });
    this.booking = false;
    if (this.state.now(({ cart }) => cart.products?.length)) this.giveUp();
  }

  private giveUp() {
    this.state.dispatch(...this.state.now(emptyCart));
    // A second tap that was not meant would begin the next booking.
    if (!this.owner.destroyed) setTimeout(this.dialogs.loading(), 610);
  }

  protected openLocation() {
    void this.dialogs.open(storePlace, { selectedStore: this.store()! });
  }

  protected openInfo() {
    void this.dialogs.open(storeSchedule, { reservationAppStore: this.store()! });
  }
}
