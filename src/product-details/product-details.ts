import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { productPicture } from '../core/pictures';
import type { OptionValidation, Product, ProductOption } from '../core/records/product';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';
import { PreorderValidationService } from '../ordering/preorder/preorder-validation';
import { isSoldByWeight } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import { type BundleSlot, isBundle } from '../products/options/bundles';
import { ProductLoader } from '../products/product-loader';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { IconComponent } from '../ui/icon';
import { PictureComponent } from '../ui/picture';
import { setPopupLabel } from '../ui/popup-shell';
import { fullscreenImagePopup } from '../ui/popups';
import { Spinner } from '../ui/spinner';
import { SwipeHintComponent } from '../ui/swipe-hint';
import { injectGroupText } from '../ui/texts/group-text';
import { BundleParts } from './bundle-parts';
import { CommentFieldComponent, isComments } from './comment-field';
import { DetailsFooterComponent } from './details-footer';
import { FavouriteHeartComponent } from './favourite-heart';
import { OpenLine } from './open-line';
import { OptionBlockComponent } from './option-block';
import { OptionStepperComponent } from './option-stepper';
import { choicesPopup, productAreasPopup } from './popups';
import { ProductAboutComponent } from './product-about';
import { ProductComposer } from './product-composer';
import { standInPrice } from './product-notes';
import { YourChoicesComponent } from './your-choices';

/** A toast about a choice that is still to be made. At the top it covers none of those that it asks for. */
const missing = { id: 'missing choice', position: 'top' } as const;

/** One product, to be composed and put into the cart, or to be changed in it. */
@Component({
  selector: 'app-product-details',
  imports: [
    CommentFieldComponent,
    DetailsFooterComponent,
    EmptyComponent,
    FavouriteHeartComponent,
    IconComponent,
    NgTemplateOutlet,
    OptionBlockComponent,
    OptionStepperComponent,
    PictureComponent,
    ProductAboutComponent,
    Spinner,
    SwipeHintComponent,
    TranslatePipe,
    YourChoicesComponent,
  ],
  providers: [BundleParts, OpenLine, ProductComposer, ProductLoader],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './product-details.html',
  styleUrl: './product-details.scss',
})
export class ProductDetailsComponent implements OnInit {
  readonly popup = injectPopup<Product>();
  readonly product_id = input.required<string>();
  /** The line to change; without it the product becomes a new one. */
  readonly cart_id = input<string | null>();
  readonly previousOrderMode = input(false);
  /** The product becomes a part of this bundle, whose details take it back when it is composed. */
  readonly parent = input<BundleSlot>();
  /** As it was composed before. */
  readonly part = input<Product>();
  readonly order = input<{ store_id: string }>();
  readonly giftFromCalculateFinalPrice = input(false);

  protected readonly composer = inject(ProductComposer);
  protected readonly state = injectState();
  protected readonly failed = signal(false);

  private readonly place = inject(OpenLine);
  protected readonly parts = inject(BundleParts);
  private readonly dialogs = injectDialogs();
  private readonly preorders = inject(PreorderValidationService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly context = injectCatalogContext();
  private readonly groupText = injectGroupText();

  private readonly name = viewChild<ElementRef<HTMLElement>>('name');
  /** Once it has scrolled away, or where there is no room for it, the bar above shows it. */
  protected readonly nameInView = signal(true);

  protected readonly price = computed(() => {
    const product = this.composer.product();
    return product && standInPrice(product, this.context().orderType);
  });
  protected readonly picture = computed(() => productPicture(this.composer.product()?.image, '16x9', this.context()));
  protected readonly square = computed(() => !!this.composer.product()?.squareImageDesign);
  protected readonly layout = computed(() => {
    const { options = [], fullWidthSquareImage } = this.composer.product() ?? {};
    return {
      plain: !this.picture(),
      pictured: this.picture() && !this.square(),
      square: this.picture() && this.square(),
      wide: options.length === 1 || fullWidthSquareImage,
      framed: this.state.currentStore()?.design_settings?.quenvo_show_img_borders,
      // The picture stands beside the options, where there is room for both.
      large: this.picture() && options.length > 2 && !this.parent(),
    };
  });
  protected readonly options = computed(() => {
    const hidden = this.commentsHidden();
    return this.composer.options().filter(option => {
      // Nobody would know what to write into a field without a title.
      if (option.type === 'field' && !option.title) return false;
      return !(hidden && isComments(option));
    });
  });

  private readonly width = this.state.select(selectWindowWidth);
  /** On phones some products are composed one option at a time. */
  protected readonly stepping = computed(() => {
    const product = this.composer.product();
    return !!product?.option_stepper && !isBundle(product) && (this.width() ?? Infinity) <= 800;
  });
  /** The place of the current option. When it vanishes, the nearest that is left takes over. */
  protected readonly current = linkedSignal<ProductOption[], number>({
    source: this.options,
    computation: (options, before) => {
      const { source, value } = before ?? { source: [], value: 0 };
      const place = options.findIndex(({ option_id }) => option_id === source[value]?.option_id);
      return place < 0 ? Math.max(0, Math.min(value, options.length - 1)) : place;
    },
  });
  protected readonly progress = computed(() =>
    this.stepping() ? (this.current() + 1) / (this.options().length || 1) : undefined,
  );
  protected readonly shownOptions = computed(() =>
    this.stepping() ? this.options().slice(this.current(), this.current() + 1) : this.options(),
  );

  protected readonly frozen = computed(() => {
    const { tags, options = [] } = this.composer.product() ?? {};
    return !!tags?.frozen || options.some(option => option.choices?.some(choice => choice.tags?.frozen));
  });
  protected readonly disclaimer = computed(() => this.groupText(this.composer.product()?.disclaimer?.translations));
  /** A second press may come before the popup has gone. */
  private added = false;
  private readonly commentsHidden = computed(() => {
    const { hideCommentsOption, options = [] } = this.composer.product() ?? {};
    const split = this.state.currentStore()?.bridge_split_bundle_products && options.length > 1;
    return !!hideCommentsOption || (!!split && options.every(option => option.bundle || isComments(option)));
  });

  constructor() {
    inject(AnalyticsService).pageView('productDetails');
    setPopupLabel(() => this.composer.product()?.name ?? '');
    afterRenderEffect(onCleanup => {
      const name = this.name()?.nativeElement;
      if (!name) return;
      const observer = new IntersectionObserver(moves => this.nameInView.set(moves[moves.length - 1].isIntersecting), {
        root: this.host,
        rootMargin: '-64px 0px 0px',
      });
      observer.observe(name);
      onCleanup(() => observer.disconnect());
    });
  }

  ngOnInit() {
    if (this.previousOrderMode()) this.place.place = 'previousOrder';
    const cart_id = this.cart_id();
    if (cart_id) this.place.gone(cart_id).subscribe(() => this.popup.close());
    void this.load();
  }

  protected async load() {
    this.failed.set(false);
    const line = this.part() ?? this.place.find(this.cart_id());
    const store_id = this.order()?.store_id;
    this.parts.store_id = store_id;
    const opened = await this.composer.open(this.product_id(), { line, store_id, parent: this.parent() });
    this.failed.set(!opened);
    const question = this.composer.preorderQuestion();
    if (question && (await this.dialogs.confirm(question, { no: 'no' }))) {
      await this.preorders.chooseSlotForProduct();
    }
  }

  protected async step(direction: 'increase' | 'decrease') {
    const quantity = this.composer.stepped(direction);
    if (quantity) return this.composer.setQuantity(quantity);
    const [cart_id, product] = [this.cart_id(), this.composer.product()];
    const question = 'product-details.do-you-want-to-remove-product-from-cart';
    // What is weighed out ends at its last step.
    if (!cart_id || !product || isSoldByWeight(product) || !(await this.dialogs.confirm(question, { no: 'no' })))
      return;
    this.place.remove(cart_id);
    this.popup.close();
  }

  protected add() {
    const product = this.composer.product();
    if (!product || this.added) return;
    if (!this.place.hasRoomFor(product)) {
      const reason = this.composer.translate('product-details.you-have-already-the-max-quantity');
      return void this.dialogs.toast(`${reason} ${product.maxQuantityInCart}`);
    }
    const { valid, message, invalid, toOpen } = this.composer.check(product);
    if (valid) {
      this.added = true;
      if (!this.parent()) this.place.put(product);
      return this.popup.close(product);
    }
    if (message) void this.dialogs.toast(message, missing);
    if (invalid?.bundle_option_id) return this.leadIntoPart(invalid);
    const wanted = invalid ?? toOpen;
    const isWanted = (option: ProductOption) =>
      wanted ? option.option_id === wanted.option_id : option.choices && !this.composer.obstacle(option);
    void this.lead(this.options().find(isWanted));
  }

  /** Leads to the first choice of an option, or opens its choices where they are not in the page. */
  protected async lead(option?: ProductOption) {
    if (!option) return;
    const { option_id, always_open, bundle } = option;
    if (this.stepping()) this.current.set(this.options().indexOf(option));
    const show = () => {
      const block = this.host.querySelector(`#${CSS.escape(option_id)}`);
      block?.scrollIntoView();
      if (always_open && !bundle) block?.querySelector<HTMLElement>('input:enabled')?.focus({ preventScroll: true });
    };
    // Another step has yet to be drawn.
    afterNextRender(show, { injector: this.injector });
    if (bundle) await this.parts.choose(option);
    else if (!always_open) await this.dialogs.open(choicesPopup, { option_id });
    else return;
    // What was asked for has been seen to.
    this.dialogs.close(missing.id);
  }

  /** To the product in the bundle that is not complete. */
  private leadIntoPart({ bundle_option_id, choice_id }: OptionValidation) {
    const option = this.options().find(({ option_id }) => option_id === bundle_option_id);
    const choice = option?.choices?.find(choice => choice.choice_id === choice_id);
    if (option && choice) void this.parts.compose(option, choice);
  }

  /** On to the next option, once this one is in order. */
  protected next() {
    const option = this.options()[this.current()];
    const verdict = this.composer.checkOption(option);
    if (!verdict || (verdict.valid && !verdict.optionToOpen))
      return this.current.update(step => (step + 1) % this.options().length);
    const [message] = verdict.errorMessages ?? [];
    if (message) void this.dialogs.toast(message, missing);
    void this.lead(option);
  }

  protected close() {
    // A gift stays only when the customer says so. It may be refused before its details have come.
    const cart_id = this.cart_id();
    if (cart_id && this.giftFromCalculateFinalPrice()) this.place.remove(cart_id);
    this.popup.close();
  }

  protected enlarge(image_path: string) {
    void this.dialogs.open(fullscreenImagePopup, { image_path, name: this.composer.product()?.name });
  }

  protected showAreas() {
    const product = this.composer.product();
    const { selectedAddress: notValidAddress } = this.state.now(state => state.deliveryMethodAddress);
    if (product) void this.dialogs.open(productAreasPopup, { cartProduct: product, notValidAddress });
  }
}
