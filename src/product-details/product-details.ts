import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  OnInit,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { baseLanguage } from '../core/base-language';
import type { ProductOption } from '../core/records/product';
import type { Time } from '../core/records/scalars';
import { injectState } from '../core/store/state';
import { injectCatalogContext, pictureUrl } from '../products/catalog-context';
import { ProductLoader } from '../products/product-loader';
import { AnalyticsService } from '../realtime/analytics';
import { injectDialogs, injectPopup } from '../ui/dialogs';
import { PictureComponent } from '../ui/picture';
import { nameDialog } from '../ui/popup-shell';
import { textFor } from '../ui/texts/text-for';
import { standInPrice } from './about';
import { CommentFieldComponent, isComments } from './comment-field';
import { DetailsFooterComponent } from './details-footer';
import { FavouriteHeartComponent } from './favourite-heart';
import { OpenLine } from './open-line';
import { OptionBlockComponent } from './option-block';
import { choicesPopup, productAreas } from './popups';
import { ProductAboutComponent } from './product-about';
import { ProductComposer } from './product-composer';

/** One product, to be composed and put into the cart, or to be changed in it. */
@Component({
  selector: 'app-product-details',
  imports: [
    CommentFieldComponent,
    DetailsFooterComponent,
    FavouriteHeartComponent,
    IonIcon,
    IonSpinner,
    NgTemplateOutlet,
    OptionBlockComponent,
    PictureComponent,
    ProductAboutComponent,
    TranslatePipe,
  ],
  providers: [OpenLine, ProductComposer, ProductLoader],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './product-details.html',
  styleUrl: './product-details.scss',
})
export class ProductDetailsComponent implements OnInit {
  readonly popup = injectPopup();
  readonly product_id = input.required<string>();
  /** The line to change; without it the product becomes a new one. */
  readonly cart_id = input<string | null>();
  /** The line belongs to an earlier order that is being repeated, from the catalog of its store. */
  readonly previousOrderMode = input(false);
  readonly order = input<{ store_id: string }>();
  /** Put into the cart by a coupon; it stays only when the customer takes it. */
  readonly giftFromCalculateFinalPrice = input(false);
  readonly product_coupon_timestamp = input<Time | null>();
  readonly gift_product_coupon_timestamp = input<Time | null>();

  protected readonly composer = inject(ProductComposer);
  protected readonly state = injectState();
  protected readonly failed = signal(false);

  private readonly place = inject(OpenLine);
  private readonly dialogs = injectDialogs();
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly context = injectCatalogContext();

  private readonly name = viewChild<ElementRef<HTMLElement>>('name');
  /** Once it has scrolled away, or where there is no room for it, the bar above shows it. */
  protected readonly nameInView = signal(true);

  protected readonly price = computed(() => {
    const product = this.composer.product();
    return product && standInPrice(product, this.context().kind);
  });
  protected readonly picture = computed(() => pictureUrl(this.composer.product()?.image, '16x9', this.context()));
  /** The picture stands beside the options, where there is room for both. */
  protected readonly large = computed(() => !!this.picture() && (this.composer.product()?.options?.length ?? 0) > 2);
  protected readonly options = computed(() => {
    const hidden = this.commentsHidden();
    return this.composer.options().filter(option => !(hidden && isComments(option)));
  });
  protected readonly frozen = computed(() => {
    const { tags, options = [] } = this.composer.product() ?? {};
    return !!tags?.frozen || options.some(option => option.choices?.some(choice => choice.tags?.frozen));
  });
  protected readonly disclaimer = computed(() => {
    const texts = this.composer.product()?.disclaimer?.translations;
    return textFor(texts, this.state.language(), baseLanguage(this.state.group()?.languages));
  });
  private readonly commentsHidden = computed(() => {
    const { hideCommentsOption, options = [] } = this.composer.product() ?? {};
    const split = this.state.currentStore()?.bridge_split_bundle_products && options.length > 1;
    return !!hideCommentsOption || (!!split && options.every(option => option.bundle || isComments(option)));
  });

  constructor() {
    inject(AnalyticsService).pageView('productDetails');
    nameDialog(() => this.composer.product()?.name ?? '');
    afterRenderEffect(onCleanup => {
      const name = this.name()?.nativeElement;
      if (!name) return;
      const observer = new IntersectionObserver(([{ isIntersecting }]) => this.nameInView.set(isIntersecting), {
        root: this.host,
        rootMargin: '-64px 0px 0px',
      });
      observer.observe(name);
      onCleanup(() => observer.disconnect());
    });
  }

  async ngOnInit() {
    if (this.previousOrderMode()) this.place.place = 'previousOrder';
    const line = this.place.find(this.cart_id());
    const opened = await this.composer.open(this.product_id(), line, this.order()?.store_id);
    this.failed.set(!opened);
    const question = this.composer.preorderQuestion();
    if (question && (await this.dialogs.confirm(question, { no: 'no' }))) this.askForPreorder();
  }

  protected async step(direction: 'increase' | 'decrease') {
    const quantity = this.composer.stepped(direction);
    if (quantity) return this.composer.setQuantity(quantity);
    const cart_id = this.cart_id();
    const question = 'product-details.do-you-want-to-remove-product-from-cart';
    if (!cart_id || !(await this.dialogs.confirm(question, { no: 'no' }))) return;
    this.place.remove(cart_id);
    this.popup.close();
  }

  protected add() {
    const verdict = this.composer.check();
    const product = this.composer.product();
    if (!verdict || !product) return;
    if (!verdict.valid) {
      if (verdict.message) void this.dialogs.toast(verdict.message);
      const wanted = verdict.invalid ?? verdict.toOpen;
      const option = this.options().find(one => one.option_id === wanted?.option_id) ?? this.options()[0];
      return this.lead(option);
    }
    if (!this.place.hasRoomFor(product)) {
      const reason = this.composer.say('product-details.you-have-already-the-max-quantity');
      return void this.dialogs.toast(`${reason} ${product.maxQuantityInCart}`);
    }
    this.place.put(product);
    this.popup.close();
  }

  /** Brings an option into view, and its choices where they are not in the page. */
  protected lead({ option_id, always_open }: ProductOption) {
    const block = this.host.querySelector(`#${CSS.escape(option_id)}`);
    block?.scrollIntoView({ behavior: 'smooth', block: 'start' });
    if (!always_open) void this.dialogs.open(choicesPopup, { option_id });
  }

  protected close() {
    const product = this.composer.product();
    if (product && this.giftFromCalculateFinalPrice()) {
      this.place.refuseGift(product, [this.product_coupon_timestamp(), this.gift_product_coupon_timestamp()]);
    }
    this.popup.close();
  }

  private askForPreorder() {
    // TODO(land): the preorder popup
  }

  protected showAreas() {
    const product = this.composer.product();
    const { selectedAddress: notValidAddress } = this.state.now(state => state.deliveryMethodAddress);
    if (product) void this.dialogs.open(productAreas, { cartProduct: product, notValidAddress });
  }
}
