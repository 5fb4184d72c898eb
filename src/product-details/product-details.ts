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
import { isAvailable } from '../products/availability/availability';
import { isSoldByWeight } from '../products/cart-lines/cart-lines';
import { injectCatalogContext } from '../products/catalog-context';
import { type BundleSlot, isBundle, unavailablePartOf } from '../products/options/bundles';
import { showsPartQuantity } from '../products/options/counted-parts';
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
import { CommentFieldComponent, isCommentField } from './comment-field';
import { DetailsFooterComponent } from './details-footer';
import { EditedLine } from './edited-line';
import { FavouriteHeartComponent } from './favourite-heart';
import { OptionBlockComponent } from './option-block';
import { OptionStepperComponent } from './option-stepper';
import { choicesPopup, productAreasPopup } from './popups';
import { ProductAboutComponent } from './product-about';
import { ProductComposer } from './product-composer';
import { substitutePrice } from './product-notes';
import { YourChoicesComponent } from './your-choices';

/** Options for toasts about missing choices. At the top, the toast doesn't cover the choices. */
const missingChoiceToast = { id: 'missing choice', position: 'top' } as const;

/** Details of a product, to compose it and add it to the cart, or to edit a cart line. */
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
  providers: [BundleParts, EditedLine, ProductComposer, ProductLoader],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './product-details.html',
  styleUrl: './product-details.scss',
})
export class ProductDetailsComponent implements OnInit {
  readonly popup = injectPopup<Product>();
  readonly product_id = input.required<string>();
  /** Cart line to edit; without it, the product is added as a new line. */
  readonly cart_id = input<string | null>();
  readonly previousOrderMode = input(false);
  /**
   * Set if the product is part of a bundle. The popup then resolves with the composed product instead of adding it to
   * the cart.
   */
  readonly bundleSlot = input<BundleSlot>();
  /** Part of the bundle to edit, with the choices that the customer has made before. */
  readonly part = input<Product>();
  readonly order = input<{ store_id: string }>();
  readonly giftFromCalculateFinalPrice = input(false);

  protected readonly composer = inject(ProductComposer);
  protected readonly state = injectState();
  protected readonly hasFailed = signal(false);

  private readonly editedLine = inject(EditedLine);
  protected readonly parts = inject(BundleParts);
  private readonly dialogs = injectDialogs();
  private readonly preorderValidation = inject(PreorderValidationService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly catalogContext = injectCatalogContext();
  private readonly groupText = injectGroupText();

  private readonly nameElement = viewChild<ElementRef<HTMLElement>>('name');
  /** True while the name in the content is visible. Otherwise the header shows the name. */
  protected readonly isNameInView = signal(true);

  protected readonly substitutePrice = computed(() => {
    const product = this.composer.product();
    return product && substitutePrice(product, this.catalogContext().orderType);
  });
  protected readonly picture = computed(() =>
    productPicture(this.composer.product()?.image, '16x9', this.catalogContext()),
  );
  protected readonly isSquare = computed(() => !!this.composer.product()?.squareImageDesign);
  protected readonly layout = computed(() => {
    const { options = [], fullWidthSquareImage } = this.composer.product() ?? {};
    return {
      pictured: this.picture() && !this.isSquare(),
      square: this.picture() && this.isSquare(),
      wide: options.length === 1 || fullWidthSquareImage,
      framed: this.state.currentStore()?.design_settings?.quenvo_show_img_borders,
      // Shows the picture beside the options in wide windows.
      large: this.picture() && options.length > 2 && !this.bundleSlot(),
    };
  });
  protected readonly options = computed(() => {
    const hidesComments = this.hidesComments();
    return this.composer.options().filter(option => {
      // Without a title, the customer wouldn't know what to write into the field.
      if (option.type === 'field' && !option.title) return false;
      return !(hidesComments && isCommentField(option));
    });
  });

  private readonly width = this.state.select(selectWindowWidth);
  /** On phones, some products show their options one at a time. */
  protected readonly isStepper = computed(() => {
    const product = this.composer.product();
    return !!product?.option_stepper && !isBundle(product) && (this.width() ?? Infinity) <= 800;
  });
  /** Index of the current option. If that option disappears, the nearest one becomes current. */
  protected readonly currentStep = linkedSignal<ProductOption[], number>({
    source: this.options,
    computation: (options, before) => {
      const { source, value } = before ?? { source: [], value: 0 };
      const index = options.findIndex(({ option_id }) => option_id === source[value]?.option_id);
      return index < 0 ? Math.max(0, Math.min(value, options.length - 1)) : index;
    },
  });
  protected readonly progress = computed(() =>
    this.isStepper() ? (this.currentStep() + 1) / (this.options().length || 1) : undefined,
  );
  protected readonly shownOptions = computed(() =>
    this.isStepper() ? this.options().slice(this.currentStep(), this.currentStep() + 1) : this.options(),
  );

  protected readonly isFrozen = computed(() => {
    const { tags, options = [] } = this.composer.product() ?? {};
    return !!tags?.frozen || options.some(option => option.choices?.some(choice => choice.tags?.frozen));
  });
  protected readonly disclaimer = computed(() => this.groupText(this.composer.product()?.disclaimer?.translations));
  /** True after the product was added: a second tap while the popup is closing must not add it again. */
  private isAdded = false;
  private readonly hidesComments = computed(() => {
    const { hideCommentsOption, options = [] } = this.composer.product() ?? {};
    const arePartsSeparate = this.state.currentStore()?.bridge_split_bundle_products && options.length > 1;
    return (
      !!hideCommentsOption || (!!arePartsSeparate && options.every(option => option.bundle || isCommentField(option)))
    );
  });

  constructor() {
    inject(AnalyticsService).pageView('productDetails');
    setPopupLabel(() => this.composer.product()?.name ?? '');
    afterRenderEffect(onCleanup => {
      const name = this.nameElement()?.nativeElement;
      if (!name) return;
      const observer = new IntersectionObserver(
        entries => this.isNameInView.set(entries[entries.length - 1].isIntersecting),
        {
          root: this.host,
          rootMargin: '-64px 0px 0px',
        },
      );
      observer.observe(name);
      onCleanup(() => observer.disconnect());
    });
  }

  ngOnInit() {
    if (this.previousOrderMode()) this.editedLine.source = 'previousOrder';
    const cart_id = this.cart_id();
    if (cart_id) this.editedLine.watchRemoval(cart_id).subscribe(() => this.popup.close());
    void this.load();
  }

  protected async load() {
    this.hasFailed.set(false);
    const line = this.part() ?? this.editedLine.find(this.cart_id());
    const store_id = this.order()?.store_id;
    this.parts.store_id = store_id;
    const isLoaded = await this.composer.open(this.product_id(), { line, store_id, bundleSlot: this.bundleSlot() });
    this.hasFailed.set(!isLoaded);
    const question = this.composer.preorderQuestion();
    if (question && (await this.dialogs.confirm(question, { no: 'no' }))) {
      await this.preorderValidation.chooseSlotForProduct();
    }
  }

  protected async step(direction: 'increase' | 'decrease') {
    const quantity = this.composer.nextQuantity(direction);
    if (quantity) return this.composer.setQuantity(quantity);
    const [cart_id, product] = [this.cart_id(), this.composer.product()];
    const question = 'product-details.do-you-want-to-remove-product-from-cart';
    // Products sold by weight can't be removed by a press on minus.
    if (!cart_id || !product || isSoldByWeight(product) || !(await this.dialogs.confirm(question, { no: 'no' })))
      return;
    this.editedLine.remove(cart_id);
    this.popup.close();
  }

  protected add() {
    const product = this.composer.product();
    // The button isn't disabled yet if the customer has just ticked a choice that adds a product.
    if (!product || this.isAdded || this.parts.loadingOptionIds().length) return;
    if (!this.editedLine.hasRoomFor(product)) {
      const reason = this.composer.translate('product-details.you-have-already-the-max-quantity');
      return void this.dialogs.toast(`${reason} ${product.maxQuantityInCart}`);
    }
    // Doesn't save the product, because the customer would have to edit it again at once.
    const unavailablePart = unavailablePartOf(product);
    if (unavailablePart) {
      const reason = this.composer.translate('product-details.unavailable');
      return void this.dialogs.toast(`${unavailablePart.name}: ${reason}`, missingChoiceToast);
    }
    const { valid, message, invalidOption, unopenedOption } = this.composer.check(product);
    if (valid) {
      this.isAdded = true;
      if (!this.bundleSlot()) this.editedLine.put(product);
      return this.popup.close(product);
    }
    if (message) void this.dialogs.toast(message, missingChoiceToast);
    if (invalidOption?.bundle_option_id) return this.openPart(invalidOption);
    const optionToFix = invalidOption ?? unopenedOption;
    // Without `optionToFix`, the product only lacks a choice, no matter which: finds the first option that offers one.
    const needsAttention = (option: ProductOption) =>
      optionToFix
        ? option.option_id === optionToFix.option_id
        : option.choices?.some(isAvailable) && !this.composer.obstacle(option);
    void this.goToOption(this.options().find(needsAttention));
  }

  /** Scrolls to an option and focuses its first choice, or opens the popup with its choices. */
  protected async goToOption(option?: ProductOption) {
    if (!option) return;
    const { option_id, always_open, bundle } = option;
    const isOnPage = bundle ? showsPartQuantity(option) : always_open;
    if (this.isStepper()) this.currentStep.set(this.options().indexOf(option));
    const scrollToOption = () => {
      const block = this.host.querySelector(`#${CSS.escape(option_id)}`);
      block?.scrollIntoView();
      const controls = 'input:enabled, app-quantity button:enabled';
      if (isOnPage) block?.querySelector<HTMLElement>(controls)?.focus({ preventScroll: true });
    };
    // Waits until a newly selected option is rendered.
    afterNextRender(scrollToOption, { injector: this.injector });
    if (isOnPage) return;
    // Only a missing required product may be added without asking, since others may cost extra.
    const isMissing = this.composer.incompleteOptions().includes(option);
    if (bundle) await this.parts.choose(option, { mustConfirm: !isMissing });
    else await this.dialogs.open(choicesPopup, { option_id });
    // The customer has now seen the choices that the toast asked for, so the toast is no longer needed.
    this.dialogs.close(missingChoiceToast.id);
  }

  /** Opens the details of the incomplete product in the bundle. */
  private openPart({ bundle_option_id, choice_id }: OptionValidation) {
    const option = this.options().find(({ option_id }) => option_id === bundle_option_id);
    const choice = option?.choices?.find(choice => choice.choice_id === choice_id);
    if (option && choice) void this.parts.openDetails(option, choice);
  }

  /** Shows the next option if the current one is valid. */
  protected next() {
    const option = this.options()[this.currentStep()];
    const result = this.composer.checkOption(option);
    if (!result || (result.valid && !result.optionToOpen))
      return this.currentStep.update(step => (step + 1) % this.options().length);
    const [message] = result.errorMessages ?? [];
    if (message) void this.dialogs.toast(message, missingChoiceToast);
    void this.goToOption(option);
  }

  protected close() {
    // If the customer closes the details of a gift without confirming it, refuses the gift. This also works before the
    // product has loaded.
    const cart_id = this.cart_id();
    if (cart_id && this.giftFromCalculateFinalPrice()) this.editedLine.refuseGift(cart_id);
    this.popup.close();
  }

  protected enlarge(image_path: string) {
    void this.dialogs.open(fullscreenImagePopup, { image_path, name: this.composer.product()?.name });
  }

  protected showAreas() {
    const product = this.composer.product();
    const { selectedAddress: address } = this.state.now(state => state.deliveryMethodAddress);
    if (product) void this.dialogs.open(productAreasPopup, { cartProduct: product, address });
  }
}
