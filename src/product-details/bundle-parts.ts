import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { DataStorageService } from '../core/data/data-storage';
import type { OptionChoice, Product, ProductOption } from '../core/records/product';
import { injectState } from '../core/store/state';
import { isAvailable, isAvailableFor, isOrderable } from '../products/availability/availability';
import { preorderQuestion } from '../products/availability/preorder';
import { withoutPart, isBundle, sameChoice, withPart } from '../products/options/bundles';
import { selectedChoices } from '../products/options/choices';
import { setPartQuantity, isCountedPart, stepPart } from '../products/options/counted-parts';
import { isReadyForCart } from '../products/options/option-validation';
import { productDetailsPopup } from '../products/popups';
import { type ProductContext, prepareProduct } from '../products/prepare-product';
import { ProductLoader } from '../products/product-loader';
import { injectDialogs } from '../ui/dialogs';
import { injectWithErrorAlert } from '../ui/with-error-alert';
import { bundleChoicesPopup } from './popups';
import { ProductComposer } from './product-composer';

/** Returns the ticked choice of a bundle's option if its product hasn't been loaded yet. */
const choiceToLoad = (option: ProductOption): OptionChoice | undefined =>
  option.bundle ? selectedChoices(option).find(({ bundled_product: part }) => !part) : undefined;

/** Loads products into the open bundle, and opens the details of those that need choices. */
@Injectable()
export class BundleParts {
  private readonly composer = inject(ProductComposer);
  private readonly loader = inject(ProductLoader);
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly withErrorAlert = injectWithErrorAlert();

  /**
   * Choices whose product is loading, by `option_id`. If the customer taps another choice meanwhile, that choice
   * replaces the first one.
   */
  private readonly pendingChoices = signal<ReadonlyMap<string, OptionChoice>>(new Map());
  /** Includes options whose preselected product is only requested once the page is updated. */
  readonly loadingOptionIds = computed(() => [
    ...this.pendingChoices().keys(),
    ...this.composer.options().flatMap(option => (choiceToLoad(option) ? option.option_id : [])),
  ]);

  /**
   * Options with their loaded products, by `option_id`. Cleared when `context` changes, because prices depend on it.
   */
  private readonly loadedOptions = computed(() => {
    this.composer.context();
    return new Map<string, ProductOption>();
  });

  /** Store of the previous order being repeated; `undefined` for the current store. */
  store_id?: string;

  constructor() {
    // Runs on each change, since a choice may activate an option that has a preselected part.
    toObservable(this.composer.options)
      .pipe(takeUntilDestroyed())
      .subscribe(options => options.forEach(option => void this.prefill(option)));
  }

  /** Loads the product of a preselected choice. */
  private async prefill(option: ProductOption) {
    const choice = choiceToLoad(option);
    if (!choice || this.pendingChoices().has(option.option_id)) return;
    const loadedPart = await this.loadPart(option, choice);
    const currentOption = this.composer.option(option.option_id);
    // The customer may have chosen another product meanwhile.
    if (!currentOption || !choiceToLoad(currentOption)) return;
    const part = loadedPart?.part;
    const isCounted = part && isCountedPart(option);
    const canBeAdded =
      part && !isBundle(part) && this.canBeOrdered(part) && isAvailableFor(part, this.composer.orderType());
    const newPart = isCounted ? setPartQuantity(option, part, 0) : canBeAdded && part;
    this.composer.setOption(
      newPart ? withPart(currentOption, choice, this.composer.asPart(newPart)) : withoutPart(currentOption),
    );
  }

  /** Checks that a part can be ordered now, or that both the part and the bundle only need a preorder time. */
  private canBeOrdered(part: Product): boolean {
    return isOrderable(part) || !!(this.composer.preorderQuestion() && preorderQuestion(part, this.composer.context()));
  }

  /** Loads the products of an option with their prices in this bundle. Resolves with `undefined` after a failure. */
  async loadProducts(option: ProductOption): Promise<ProductOption | undefined> {
    const [store, group, product] = [this.state.currentStore(), this.state.group(), this.composer.product()];
    const loadedOptions = this.loadedOptions();
    const cached = loadedOptions.get(option.option_id);
    if (cached || !store || !product || !option.product_id_option_id) return cached;
    const { deliveryMethodAddress: delivery, catalog } = this.state.now(state => state);
    const { date = null, hour = null } = delivery.selectedPreorderDate ?? {};
    const response = await this.withErrorAlert(
      this.data.getBundleProducts({
        store_id: this.store_id ?? store.store_id,
        bundle_option_id: option.product_id_option_id,
        language_code: this.state.language(),
        orderPickup: delivery.orderPickup,
        dineIn: delivery.dineIn,
        root_product_id: product.product_id,
        enable_customer_pricelists: store.enable_customer_pricelists,
        enable_customer_pricelists_quenvo: store.enable_customer_pricelists_quenvo,
        customerPricelist: this.state.user() ? catalog.customerPricelist : undefined,
        group: group?.group ?? store.group ?? '',
        dinein_table_id: delivery.selectedDineInTable?.table_id ?? null,
        preorderData: { preorder: !!(date && hour), preorder_day: date, preorder_time: hour },
        parent_bundle_choice_of_root_product: this.composer.context().bundleSlot?.choice,
        selectedAddress: delivery.selectedAddress,
      }),
    );
    if (response) loadedOptions.set(option.option_id, response.bundle_option);
    return response?.bundle_option;
  }

  /**
   * Opens the list of products for the option. If there is only one product, adds it, or opens its details if it needs
   * choices or `mustConfirm` is set.
   */
  async choose(option: ProductOption, { mustConfirm = false } = {}) {
    const { option_id, choices = [] } = option;
    this.composer.markOpened(option_id);
    if (choices.length > 1) return void (await this.dialogs.open(bundleChoicesPopup, { option_id }));
    const choice = choices.find(isAvailable);
    if (choice) await (mustConfirm ? this.openDetails(option, choice) : this.select(option, choice));
  }

  /** Adds a product that needs no choices; otherwise opens its details. Resolves with true if the product was added. */
  async select(option: ProductOption, choice: OptionChoice): Promise<boolean> {
    const loadedPart = await this.loadPart(option, choice);
    if (!loadedPart) return false;
    const { part, context } = loadedPart;
    const isInstant = part.num_of_options === 1 || option.bundle_options?.selectBundledProductInstant;
    const lines = this.state.now(({ cart }) => cart.products);
    if (!isInstant || !isReadyForCart(part, context, lines)) return this.openDetails(option, choice);
    this.putPart(option, choice, part);
    return true;
  }

  /** Opens the details of a part. The part is added to the bundle only if the customer confirms. */
  async openDetails(option: ProductOption, choice: OptionChoice): Promise<boolean> {
    const product = this.composer.product();
    const product_id = choice.bundled_with_product_id;
    if (!product || !product_id) return false;
    // The popup needs an id of its own, since the details of the bundle stay open. All parts of the bundle share this
    // id, so that a double tap opens only one popup.
    const popup = { ...productDetailsPopup, id: `${productDetailsPopup.id}-of-${product.product_id}` };
    const part = await this.dialogs.open(
      popup,
      {
        product_id,
        bundleSlot: { product, choice },
        part: choice.bundled_product ?? undefined,
        order: this.store_id ? { store_id: this.store_id } : undefined,
      },
      { shape: 'page', size: [600, 800], cssClass: 'productDetailsModal' },
    );
    if (part) this.putPart(option, choice, part);
    return !!part;
  }

  /**
   * Changes the quantity of a part. Reads the current quantity from the composer, since a second tap may come before
   * the page has been updated.
   */
  step({ option_id }: ProductOption, direction: 'increase' | 'decrease') {
    const option = this.composer.option(option_id);
    const choice = option && selectedChoices(option).find(candidate => candidate.bundled_product);
    if (choice) this.putPart(option, choice, stepPart(option, choice.bundled_product!, direction));
  }

  async remove(option: ProductOption) {
    const keyPrefix = 'product-details.bundle-option.bundle-product-item';
    const options = { header: `${keyPrefix}.delete`, yes: `${keyPrefix}.delete`, no: `${keyPrefix}.cancel` };
    if (!(await this.dialogs.confirm(`${keyPrefix}.do-you-want-to-delete-product`, options))) return;
    const currentOption = this.composer.option(option.option_id);
    if (currentOption) this.composer.editOption(withoutPart(currentOption));
  }

  private putPart({ option_id }: ProductOption, choice: OptionChoice, part: Product) {
    const option = this.composer.option(option_id);
    if (option?.choices?.some(sameChoice(option, choice))) {
      this.composer.editOption(withPart(option, choice, this.composer.asPart(part)));
    }
  }

  /** Resolves with `undefined` after a failure, or if the customer has tapped another product meanwhile. */
  private async loadPart({ option_id }: ProductOption, choice: OptionChoice) {
    const { bundled_with_product_id: product_id } = choice;
    if (!product_id) return undefined;
    this.pendingChoices.update(all => new Map(all).set(option_id, choice));
    const loadedProduct = await this.loader.load(product_id, this.store_id);
    if (this.pendingChoices().get(option_id) !== choice) return undefined;
    this.pendingChoices.update(all => new Map([...all].filter(([id]) => id !== option_id)));
    const product = this.composer.product();
    if (!loadedProduct || !product) return undefined;
    const context: ProductContext = { ...this.composer.context(), bundleSlot: { product, choice } };
    return { part: prepareProduct(loadedProduct.details, context), context };
  }
}
