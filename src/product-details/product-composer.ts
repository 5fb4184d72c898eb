import { Injectable, computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Product, ProductOption, SelectedProduct } from '../core/records/product';
import { injectState } from '../core/store/state';
import { uuid } from '../core/uuid';
import { preorderQuestion } from '../products/availability/preorder';
import { stepDown, stepUp } from '../products/cart-lines/cart-lines';
import type { BundleSlot } from '../products/options/bundles';
import { type Translate, isVisible } from '../products/options/choices';
import { withEmptyParts, withoutEmptyParts } from '../products/options/counted-parts';
import { obstacleText } from '../products/options/labels';
import { changeOption, composeProduct } from '../products/options/option-rules';
import { type OptionResult, validateOption, judgeProduct } from '../products/options/option-validation';
import { type ProductContext, prepareProduct } from '../products/prepare-product';
import { wrapperFee } from '../products/prices/packaging';
import { productContext } from '../products/product-context';
import { type LoadedProduct, ProductLoader } from '../products/product-loader';

/** What an option says about itself. It keeps quiet until the customer has been there, or has asked for the product. */
export interface OptionFeedback {
  isWrong: boolean;
  reason?: string;
  /** Why the customer can't go on from here; before they have touched anything they may always leave. */
  blockingMessage?: string;
}

interface Origin {
  line?: Product;
  store_id?: string;
  parent?: BundleSlot;
}

interface DraftSource {
  details?: Product;
  context: ProductContext;
}

/** All edits of one open product. Its price, its limits and what is wrong with it follow each of them at once. */
@Injectable()
export class ProductComposer {
  readonly translate: Translate = key => this.translateService.instant(key);

  private readonly state = injectState();
  private readonly loader = inject(ProductLoader);
  private readonly translateService = inject(TranslateService);
  private readonly selectedProductId = uuid();
  private readonly openedAt = new Date();
  private readonly loaded = signal<LoadedProduct | undefined>(undefined);
  private readonly line = signal<Product | undefined>(undefined);
  private readonly validatedOptions = signal<ReadonlyMap<string, 'changed' | 'checked'>>(new Map());

  private readonly orderExtras = this.state.select(
    state => state.cartCustomOptionsSelections.cartCustomOptionsSelections,
  );
  private readonly stateContext = this.state.select(state =>
    productContext(state, this.translate, this.openedAt, this.loaded()?.categories),
  );
  private readonly parent = signal<BundleSlot | undefined>(undefined);
  readonly context = computed((): ProductContext => ({ ...this.stateContext(), parent: this.parent() }));
  /** All that bears on it prepares the fetched product anew, with what was chosen: other prices, an hour, an address. */
  private readonly draft = linkedSignal<DraftSource, SelectedProduct | undefined>({
    source: () => ({ details: this.loaded()?.details, context: this.context() }),
    computation: ({ details, context }, before) => {
      if (!details) return undefined;
      const line = before?.value ?? untracked(this.line);
      const product = prepareProduct(details, context, line);
      return { ...(line ? withEmptyParts(product) : product), selectedProductId: this.selectedProductId };
    },
  });

  readonly product = this.draft.asReadonly();
  /** What the customer pays for its wrappers, where that is told with the price. */
  readonly fee = computed(() => this.feeOf(this.product()));
  readonly orderType = computed(() => this.context().orderType);
  /** In the order in which the customer sees them. */
  readonly options = computed(() => this.product()?.options?.filter(isVisible) ?? []);

  private readonly results = computed(() => {
    const mustSelect = this.product()?.must_select_something;
    const selectable = this.options().filter(option => option.type !== 'field');
    return new Map(selectable.map(option => [option, validateOption(option, this.context(), mustSelect)]));
  });
  /** Options that hold up the product: with too little chosen, and with too much. */
  readonly missing = computed(() => this.optionsWhere(({ valid, hasTooMany }) => !valid && !hasTooMany));
  readonly excessive = computed(() => this.optionsWhere(({ hasTooMany }) => hasTooMany));
  /** The customer has chosen, and all is well, also in the products of a bundle. */
  readonly complete = computed(() => {
    const product = this.validatedOptions().size && this.product();
    return !!product && judgeProduct(product, this.context()).results.every(({ valid }) => valid);
  });

  /** Answers whether the product can be composed. A line opens as the customer left it, and so does a part of a bundle. */
  async open(product_id: string, { line, store_id, parent }: Origin = {}): Promise<boolean> {
    this.line.set(line);
    this.parent.set(parent);
    this.loaded.set(await this.loader.load(product_id, store_id));
    return !!this.loaded();
  }

  /** As it is at the moment. */
  option = (option_id: string) => this.product()?.options?.find(option => option.option_id === option_id);

  /** What the product comes with, before the customer has done anything. */
  setOption(option: ProductOption) {
    this.edit(product => changeOption(product, option, this.context()));
  }

  /** A changed option counts as opened, too. */
  change(option: ProductOption) {
    this.setOption({ ...option, optionOpened: true });
    this.validatedOptions.update(options => new Map(options).set(option.option_id, 'changed'));
  }

  /** The store no longer has it. */
  removeOption({ option_id }: ProductOption) {
    this.edit(product => {
      const options = product.options?.filter(option => option.option_id !== option_id);
      return composeProduct({ ...product, options }, this.context());
    });
  }

  /** The customer looks at the choices of an option that keeps them closed. */
  markOpened(option_id: string) {
    this.edit(product => ({
      ...product,
      options: product.options?.map(option =>
        option.option_id === option_id ? { ...option, optionOpened: true } : option,
      ),
    }));
  }

  setQuantity(quantity: number) {
    this.edit(product => composeProduct({ ...product, quantity }, this.context()));
  }

  /** The quantity after a press on plus or minus; 0 where nothing would be left. */
  nextQuantity(direction: 'increase' | 'decrease'): number {
    const product = this.product();
    return product ? (direction === 'increase' ? stepUp : stepDown)(product) : 0;
  }

  /** Why nothing in an option can be chosen for now; empty when it is on offer. */
  obstacle = (option: ProductOption): string => obstacleText(option, this.orderType(), this.translate);

  feedback(option: ProductOption): OptionFeedback {
    const result = this.results().get(option);
    const trigger = this.validatedOptions().get(option.option_id);
    if (!result || !trigger) return { isWrong: false };
    // A customer who is still choosing the second of three is not told off for it.
    const { valid, looksValid, shortMessages, errorMessages } = result;
    return {
      isWrong: !(trigger === 'changed' ? looksValid : valid),
      reason: shortMessages[0],
      blockingMessage: valid ? undefined : errorMessages?.[0],
    };
  }

  /** Whether the product may be had as it is; if not, what is missing and where. */
  check(product: SelectedProduct) {
    this.validatedOptions.set(new Map(this.options().map(({ option_id }) => [option_id, 'checked'])));
    return judgeProduct(product, this.context());
  }

  /** The same of one option, where the customer is asked for one after the other. */
  checkOption(option: ProductOption): OptionResult | undefined {
    this.validatedOptions.update(options => new Map(options).set(option.option_id, 'checked'));
    return this.results().get(option);
  }

  /** A product as it goes into a bundle. */
  asPart(product: Product): Product {
    return { ...withoutEmptyParts(product), plasticWrapperTaxPrice: this.feeOf(product) || undefined };
  }

  /** What to ask about a product that can't be had for now. */
  preorderQuestion(): string | undefined {
    const product = this.product();
    return product && preorderQuestion(product, this.context());
  }

  private feeOf(product: Product | undefined): number {
    const isShown = this.state.group()?.design_settings?.plasticWrapperTaxWithPriceInProducts;
    return isShown && product ? wrapperFee(product, this.orderExtras()) : 0;
  }

  private edit(change: (product: SelectedProduct) => SelectedProduct) {
    this.draft.update(product => product && change(product));
  }

  private optionsWhere(matches: (result: OptionResult) => boolean): ProductOption[] {
    return [...this.results()].filter(([, result]) => matches(result)).map(([option]) => option);
  }
}
