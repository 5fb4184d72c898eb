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
import { type OptionResult, validateOption, validateProduct } from '../products/options/option-validation';
import { type ProductContext, prepareProduct } from '../products/prepare-product';
import { wrapperFee } from '../products/prices/packaging';
import { productContext } from '../products/product-context';
import { type LoadedProduct, ProductLoader } from '../products/product-loader';

/**
 * Result of an option's validation. It is shown only after the customer has changed the option or tried to add the
 * product.
 */
export interface OptionFeedback {
  isWrong: boolean;
  shortMessage?: string;
  /**
   * Reason why the customer can't confirm the choices popup. `undefined` if the option is valid or hasn't been changed
   * yet.
   */
  blockingMessage?: string;
}

interface OpenOptions {
  line?: Product;
  store_id?: string;
  bundleSlot?: BundleSlot;
}

interface DraftSource {
  details?: Product;
  context: ProductContext;
}

/**
 * Holds the product that is open in the details, and applies the customer's edits. Each edit also updates the price,
 * the limits and the validation.
 */
@Injectable()
export class ProductComposer {
  readonly translate: Translate = key => this.translateService.instant(key);

  private readonly state = injectState();
  private readonly loader = inject(ProductLoader);
  private readonly translateService = inject(TranslateService);
  private readonly selectedProductId = uuid();
  private readonly openedAt = new Date();
  private readonly loadedProduct = signal<LoadedProduct | undefined>(undefined);
  private readonly line = signal<Product | undefined>(undefined);
  private readonly validatedOptions = signal<ReadonlyMap<string, 'changed' | 'checked'>>(new Map());

  private readonly orderExtras = this.state.select(
    state => state.cartCustomOptionsSelections.cartCustomOptionsSelections,
  );
  private readonly stateContext = this.state.select(state =>
    productContext(state, this.translate, this.openedAt, this.loadedProduct()?.categories),
  );
  private readonly bundleSlot = signal<BundleSlot | undefined>(undefined);
  readonly context = computed((): ProductContext => ({ ...this.stateContext(), bundleSlot: this.bundleSlot() }));
  /**
   * The product as composed so far. After each change of `context`, such as another address or preorder time, prepares
   * the fetched product again and restores the choices.
   */
  private readonly draft = linkedSignal<DraftSource, SelectedProduct | undefined>({
    source: () => ({ details: this.loadedProduct()?.details, context: this.context() }),
    computation: ({ details, context }, before) => {
      if (!details) return undefined;
      const line = before?.value ?? untracked(this.line);
      const product = prepareProduct(details, context, line);
      return { ...(line ? withEmptyParts(product) : product), selectedProductId: this.selectedProductId };
    },
  });

  readonly product = this.draft.asReadonly();
  /** Tax on the product's plastic wrappers; 0 if the group doesn't show it with the product's price. */
  readonly fee = computed(() => this.feeOf(this.product()));
  readonly orderType = computed(() => this.context().orderType);
  /** Visible options in the order of the page. */
  readonly options = computed(() => this.product()?.options?.filter(isVisible) ?? []);

  private readonly optionResults = computed(() => {
    const optionsWithChoices = this.options().filter(option => option.type !== 'field');
    return new Map(optionsWithChoices.map(option => [option, validateOption(option, this.context())]));
  });
  /** Options in which choices are missing. The product can't be added while there are any. */
  readonly incompleteOptions = computed(() => this.optionsWhere(({ valid, hasTooMany }) => !valid && !hasTooMany));
  readonly overfilledOptions = computed(() => this.optionsWhere(({ hasTooMany }) => hasTooMany));
  /** True once the customer has made a choice and everything is valid, including the parts of a bundle. */
  readonly isComplete = computed(() => {
    const product = this.validatedOptions().size && this.product();
    return !!product && validateProduct(product, this.context()).results.every(({ valid }) => valid);
  });

  /**
   * Loads the product. `line` is the cart line or the part of a bundle to edit. Resolves with false after a failure.
   */
  async open(product_id: string, { line, store_id, bundleSlot }: OpenOptions = {}): Promise<boolean> {
    this.line.set(line);
    this.bundleSlot.set(bundleSlot);
    this.loadedProduct.set(await this.loader.load(product_id, store_id));
    return !!this.loadedProduct();
  }

  /** Returns an option with all edits so far. */
  option = (option_id: string) => this.product()?.options?.find(option => option.option_id === option_id);

  /** Changes an option without marking it as edited by the customer. Used for preselected parts, for example. */
  setOption(option: ProductOption) {
    this.edit(product => changeOption(product, option, this.context()));
  }

  /** Changes an option after an input of the customer. The option then also counts as opened. */
  editOption(option: ProductOption) {
    this.setOption({ ...option, optionOpened: true });
    this.validatedOptions.update(options => new Map(options).set(option.option_id, 'changed'));
  }

  /** Removes an option that the store no longer offers. */
  removeOption({ option_id }: ProductOption) {
    this.edit(product => {
      const options = product.options?.filter(option => option.option_id !== option_id);
      return composeProduct({ ...product, options }, this.context());
    });
  }

  /** Records that the customer has seen the choices of an option that opens in a popup. */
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

  /** Returns the quantity after a press on plus or minus; 0 if nothing would remain. */
  nextQuantity(direction: 'increase' | 'decrease'): number {
    const product = this.product();
    return product ? (direction === 'increase' ? stepUp : stepDown)(product) : 0;
  }

  /** Returns the reason why the customer can't choose anything in the option; empty if the option can be used. */
  obstacle = (option: ProductOption): string => obstacleText(option, this.orderType(), this.translate);

  feedback(option: ProductOption): OptionFeedback {
    const result = this.optionResults().get(option);
    const trigger = this.validatedOptions().get(option.option_id);
    if (!result || !trigger) return { isWrong: false };
    // While the customer is still choosing, an incomplete selection isn't marked as wrong.
    const { valid, looksValid, shortMessages, errorMessages } = result;
    return {
      isWrong: !(trigger === 'changed' ? looksValid : valid),
      shortMessage: shortMessages[0],
      blockingMessage: valid ? undefined : errorMessages?.[0],
    };
  }

  /** Checks whether the product can be added, and from now on shows the messages of all options. */
  check(product: SelectedProduct) {
    this.validatedOptions.set(new Map(this.options().map(({ option_id }) => [option_id, 'checked'])));
    return validateProduct(product, this.context());
  }

  /** Validates one option and shows its messages from now on. For products whose options are shown one at a time. */
  checkOption(option: ProductOption): OptionResult | undefined {
    this.validatedOptions.update(options => new Map(options).set(option.option_id, 'checked'));
    return this.optionResults().get(option);
  }

  /** Returns the product in the form in which a bundle stores it. */
  asPart(product: Product): Product {
    return { ...withoutEmptyParts(product), plasticWrapperTaxPrice: this.feeOf(product) || undefined };
  }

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
    return [...this.optionResults()].filter(([, result]) => matches(result)).map(([option]) => option);
  }
}
