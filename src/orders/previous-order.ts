import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { isEqual, without, xor } from 'es-toolkit';
import { Subject, map, merge, switchMap } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { OrderKey } from '../core/data/requests';
import type { Category } from '../core/records/catalog';
import type { CartProduct } from '../core/records/product';
import { SetPreviousOrderCart } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { repeatTerms } from '../customer/lists/repeat-terms';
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
import { asOfNow, canBeRepeated, isOnMenu, needsPreorder, renewed } from './earlier-lines';

const keyPrefix = 'catalog.previous-order.previous-order-modal';
const lineTexts = 'cart.cart-components.cart-list.cart-list-product-item';

/** What an earlier order held, as its store has it now: the customer ticks what goes into the cart again. */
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
  /** Of the current store. */
  readonly order = input.required<OrderKey>();
  /** What the catalog has shown of it; it stands in until the lines of now are there. */
  readonly lines = input<CartProduct[]>();

  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly loader = inject(ProductLoader);
  private readonly opener = inject(ProductOpener);
  private readonly cart = inject(CartLineActions);
  private readonly translations = inject(TranslateService);
  private readonly owner = inject(DestroyRef);
  protected readonly context = injectCatalogContext();

  private readonly asked = new Subject<void>();
  protected readonly loading = signal(true);
  protected readonly failed = signal(false);
  private received: CartProduct[] = [];
  private readonly categories = signal<Category[]>([]);

  private readonly shown = this.state.select(state => state.previousOrders.previousOrderCart);
  private readonly translate = (key: string): string => this.translations.instant(key);
  private readonly opened = new Date();
  private readonly around = this.state.select(state =>
    productContext(state, this.translate, this.opened, this.categories()),
  );
  protected readonly rows = computed(() => this.shown()?.map(line => asOfNow(line, this.around())), { equal: isEqual });
  /** The keys of the lines that the customer doesn't want again. */
  private readonly leftOut = signal<string[]>([]);
  protected readonly ticked = computed(
    () => this.rows()?.filter(line => canBeRepeated(line) && !this.leftOut().includes(line.cart_id)) ?? [],
  );

  protected readonly title = computed(() => {
    this.translations.currentLang();
    return `${this.translate(`${keyPrefix}.title`)} #${this.order().order_id}`;
  });
  private readonly severalStores = this.state.select(({ stores }) => (stores.stores?.length ?? 0) > 1);
  protected readonly storeName = computed(() => {
    const store = this.state.currentStore();
    return !this.lines() && this.severalStores() && store ? storeName(store, this.state.language()) : '';
  });

  protected readonly hideZeroPrices = computed(() => !!this.context().group?.design_settings?.hideZeroPrices);

  protected readonly keyPrefix = keyPrefix;
  protected readonly lineTexts = lineTexts;
  protected readonly amountOf = amountOf;
  protected readonly totalOf = totalOf;
  protected readonly isOnMenu = isOnMenu;
  protected readonly canBeRepeated = canBeRepeated;
  protected readonly needsPreorder = needsPreorder;
  protected readonly lacksChoice = lacksChoice;
  protected readonly badgesOf = (line: CartProduct) => productBadges(line, this.context(), { reorder: true });

  async ngOnInit() {
    this.state.dispatch(new SetPreviousOrderCart(this.lines() ?? null));
    const again = this.asked.pipe(map(() => this.state.now(repeatTerms)));
    merge(this.state.watch(repeatTerms), again)
      .pipe(
        switchMap(terms => {
          this.loading.set(true);
          const { order_id, store_id } = this.order();
          return this.data.fetchPreviousOrderProducts({ ...terms, order_id, store_id }).catch(() => null);
        }),
        takeUntilDestroyed(this.owner),
      )
      .subscribe(answer => {
        // While nothing shows yet, the popup itself says that the server is out of reach.
        if (!answer && this.shown()) void this.dialogs.toast('errorMessages.problem_reaching_server');
        if (answer && !answer.success) void this.dialogs.toast(this.dialogs.errorText(answer));
        this.showLines(answer?.success ? answer.products : undefined);
      });
    this.categories.set((await this.loader.categories(this.order().store_id)) ?? []);
  }

  protected load() {
    this.failed.set(false);
    this.asked.next();
  }

  protected tick(line: CartProduct, event: Event) {
    if (needsPreorder(line)) {
      event.preventDefault();
      return void this.edit(line);
    }
    this.leftOut.update(keys => xor(keys, [line.cart_id]));
  }

  protected async edit(line: CartProduct) {
    const { store_id } = this.order();
    const changed = await this.opener.open(line, { previousOrderMode: true, order: { store_id } });
    if (changed) this.leftOut.update(keys => without(keys, line.cart_id));
  }

  protected add() {
    const chosen = this.ticked();
    if (!chosen.length) return void this.dialogs.toast(`${keyPrefix}.you-must-select-at-least-one`);
    const open = chosen.find(line => line.needsEdit || lacksChoice(line, this.context().orderType));
    if (open) return void this.edit(open);
    // A second press may come before the popup has gone.
    if (this.loading()) return;
    this.loading.set(true);
    this.cart.repeat(chosen, this.lines() && this.order().order_id);
    this.popup.close('added');
  }

  private showLines(products?: CartProduct[]) {
    this.loading.set(false);
    this.failed.set(!products);
    if (!products) return;
    this.state.dispatch(new SetPreviousOrderCart(renewed(products, this.shown() ?? [], this.received)));
    this.received = products;
  }
}
