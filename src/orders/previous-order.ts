import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { isEqual, without, xor } from 'es-toolkit';
import { Subject, map, merge, switchMap } from 'rxjs';
import { DataStorageService, responseOrNull } from '../core/data/data-storage';
import type { OrderKey } from '../core/data/requests';
import type { Category } from '../core/records/catalog';
import type { CartProduct } from '../core/records/product';
import { SetPreviousOrderCart } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { selectReorderContext } from '../customer/lists/reorder-context';
import { CartLineActions } from '../products/cart-lines/cart-line-actions';
import { amountOf, totalOf } from '../products/cart-lines/line-notes';
import { injectCatalogContext } from '../products/catalog-context';
import { OptionSummaryComponent } from '../products/options/option-summary';
import { lacksChoice } from '../products/options/option-validation';
import { productContext } from '../products/product-context';
import { ProductLoader } from '../products/product-loader';
import { ProductOpener } from '../products/product-opener';
import { BadgeListComponent } from '../products/row/badge-list';
import { productBadges } from '../products/row/badges';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { IconComponent } from '../ui/icon';
import { LoaderComponent } from '../ui/loader';
import { PopupShellComponent } from '../ui/popup-shell';
import { storeName } from '../ui/texts/store-name';
import {
  withChoicePrices,
  withCurrentAvailability,
  canBeRepeated,
  isOnMenu,
  needsPreorder,
  mergeFetchedLines,
} from './previous-order-lines';

const keyPrefix = 'catalog.previous-order.previous-order-modal';
const lineKeyPrefix = 'cart.cart-components.cart-list.cart-list-product-item';

/** Popup with the lines of a previous order at current prices. The customer selects those to add to the cart. */
@Component({
  selector: 'app-previous-order-modal',
  imports: [
    BadgeListComponent,
    EmptyComponent,
    IonButton,
    IconComponent,
    LoaderComponent,
    OptionSummaryComponent,
    PopupShellComponent,
    TranslatePipe,
  ],
  providers: [ProductLoader],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './previous-order.html',
  styleUrl: './previous-order.scss',
})
export class PreviousOrderModalComponent implements OnInit {
  readonly popup = injectPopup<'added'>();
  /** Order to repeat, which must belong to the current store. */
  readonly order = input.required<OrderKey>();
  /** Lines that the catalog has already loaded. The popup shows them until it has fetched the lines again. */
  readonly lines = input<CartProduct[]>();

  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly loader = inject(ProductLoader);
  private readonly opener = inject(ProductOpener);
  private readonly lineActions = inject(CartLineActions);
  private readonly translateService = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly context = injectCatalogContext();

  private readonly reloadPressed = new Subject<void>();
  protected readonly loading = signal(true);
  protected readonly failed = signal(false);
  private fetchedLines: CartProduct[] = [];
  private readonly categories = signal<Category[]>([]);

  private readonly currentLines = this.state.select(state => state.previousOrders.previousOrderCart);
  private readonly translate = (key: string): string => this.translateService.instant(key);
  private readonly openedAt = new Date();
  private readonly productContext = this.state.select(state =>
    productContext(state, this.translate, this.openedAt, this.categories()),
  );
  protected readonly rows = computed(
    () => {
      const context = this.productContext();
      return this.currentLines()?.map(line => withCurrentAvailability(withChoicePrices(line, context), context));
    },
    { equal: isEqual },
  );
  /** `cart_id`s of the lines that the customer has deselected. */
  private readonly deselectedKeys = signal<string[]>([]);
  protected readonly selectedLines = computed(
    () => this.rows()?.filter(line => canBeRepeated(line) && !this.deselectedKeys().includes(line.cart_id)) ?? [],
  );

  protected readonly title = computed(() => {
    this.translateService.currentLang();
    return `${this.translate(`${keyPrefix}.title`)} #${this.order().order_id}`;
  });
  private readonly hasSeveralStores = this.state.select(({ stores }) => (stores.stores?.length ?? 0) > 1);
  protected readonly storeName = computed(() => {
    const store = this.state.currentStore();
    return !this.lines() && this.hasSeveralStores() && store ? storeName(store, this.state.language()) : '';
  });

  protected readonly hideZeroPrices = computed(() => !!this.context().group?.design_settings?.hideZeroPrices);

  protected readonly keyPrefix = keyPrefix;
  protected readonly lineKeyPrefix = lineKeyPrefix;
  protected readonly amountOf = amountOf;
  protected readonly totalOf = totalOf;
  protected readonly isOnMenu = isOnMenu;
  protected readonly canBeRepeated = canBeRepeated;
  protected readonly needsPreorder = (line: CartProduct) => needsPreorder(line, this.productContext());
  protected readonly lacksChoice = lacksChoice;
  protected readonly badgesOf = (line: CartProduct) => productBadges(line, this.context(), { isPreviousOrder: true });

  async ngOnInit() {
    this.state.dispatch(new SetPreviousOrderCart(this.lines() ?? null));
    const reloads = this.reloadPressed.pipe(map(() => this.state.now(selectReorderContext)));
    merge(this.state.watch(selectReorderContext), reloads)
      .pipe(
        switchMap(reorderContext => {
          this.loading.set(true);
          const { order_id, store_id } = this.order();
          return responseOrNull(this.data.fetchPreviousOrderProducts({ ...reorderContext, order_id, store_id }));
        }),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(response => {
        // If there are no lines to show, the popup shows this error in their place, so no toast is needed.
        if (response === null && this.currentLines()) void this.dialogs.toast('errorMessages.problem_reaching_server');
        if (response && !response.success) void this.dialogs.toast(this.dialogs.serverMessage(response));
        this.showLines(response?.success ? response.products : undefined);
      });
    this.categories.set((await this.loader.loadCategories(this.order().store_id)) ?? []);
  }

  protected load() {
    this.failed.set(false);
    this.reloadPressed.next();
  }

  protected toggle(line: CartProduct, event: Event) {
    if (this.needsPreorder(line)) {
      event.preventDefault();
      return void this.edit(line);
    }
    this.deselectedKeys.update(keys => xor(keys, [line.cart_id]));
  }

  protected async edit(line: CartProduct) {
    const { store_id } = this.order();
    const isEdited = await this.opener.open(line, { previousOrderMode: true, order: { store_id } });
    if (isEdited) this.deselectedKeys.update(keys => without(keys, line.cart_id));
  }

  protected add() {
    const lines = this.selectedLines();
    if (!lines.length) return void this.dialogs.toast(`${keyPrefix}.you-must-select-at-least-one`);
    const incompleteLine = lines.find(line => line.needsEdit || lacksChoice(line, this.context().orderType));
    if (incompleteLine) return void this.edit(incompleteLine);
    // Ignores taps while the lines are loading, and a second tap while the popup is closing.
    if (this.loading()) return;
    this.loading.set(true);
    this.lineActions.repeat(lines, this.lines() && this.order().order_id);
    this.popup.close('added');
  }

  private showLines(products?: CartProduct[]) {
    this.loading.set(false);
    this.failed.set(!products);
    if (!products) return;
    this.state.dispatch(
      new SetPreviousOrderCart(mergeFetchedLines(products, this.currentLines() ?? [], this.fetchedLines)),
    );
    this.fetchedLines = products;
  }
}
