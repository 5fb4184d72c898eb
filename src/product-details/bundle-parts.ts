import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { omit } from 'es-toolkit';
import { DataStorageService } from '../core/data/data-storage';
import type { OptionChoice, Product, ProductOption } from '../core/records/product';
import { injectState } from '../core/store/state';
import { isAvailable, isAvailableFor, isOrderable } from '../products/availability/availability';
import { freePlace, isBundle, sameChoice, withPart } from '../products/options/bundles';
import { selectedChoices } from '../products/options/choices';
import { countPart, isCountedPart, stepPart } from '../products/options/counted-parts';
import { isReady } from '../products/options/option-validation';
import { productDetailsPopup } from '../products/popups';
import { type ProductContext, prepareProduct } from '../products/prepare-product';
import { ProductLoader } from '../products/product-loader';
import { injectDialogs } from '../ui/dialogs';
import { injectWithErrorAlert } from '../ui/with-error-alert';
import { bundleChoicesPopup } from './popups';
import { ProductComposer } from './product-composer';

/** Brings products into the open bundle. Where one leaves a choice, the customer composes it in details of its own. */
@Injectable()
export class BundleParts {
  private readonly composer = inject(ProductComposer);
  private readonly loader = inject(ProductLoader);
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly data = inject(DataStorageService);
  private readonly withErrorAlert = injectWithErrorAlert();

  /** The choice whose product is on its way, by its option: the last tap counts. */
  private readonly underWay = signal<Record<string, OptionChoice>>({});
  /** Options whose product is still on its way. */
  readonly loading = computed(() => Object.keys(this.underWay()));

  /** Answers hold for as long as nothing changes that bears on prices. */
  private readonly offers = computed(() => {
    this.composer.context();
    return new Map<string, ProductOption>();
  });

  /** The store of an earlier order, if it is not the current one. */
  store_id?: string;

  constructor() {
    // Some of what a bundle comes with is brought in by another choice.
    toObservable(this.composer.options)
      .pipe(takeUntilDestroyed())
      .subscribe(options => options.forEach(option => void this.prefill(option)));
  }

  /** Fetches the product of a choice that the bundle makes itself. */
  private async prefill(option: ProductOption) {
    const choice = option.bundle ? selectedChoices(option).find(({ bundled_product: part }) => !part) : undefined;
    if (!choice || this.loading().includes(option.option_id)) return;
    const loaded = await this.load(option, choice);
    const now = this.composer.option(option.option_id);
    if (!now || loaded === null) return;
    const part = loaded?.part;
    const counted = part && isCountedPart(option);
    const fits = part && !isBundle(part) && isOrderable(part) && isAvailableFor(part, this.composer.kind());
    const filled = counted ? countPart(option, part, 0) : fits && part;
    this.composer.prefill(filled ? withPart(now, choice, this.composer.asPart(filled)) : freePlace(now));
  }

  /** The products for an option, at what they cost in this bundle; nothing when they can't be had for now. */
  async offer(option: ProductOption): Promise<ProductOption | undefined> {
    const [store, group, product] = [this.state.currentStore(), this.state.group(), this.composer.product()];
    const offers = this.offers();
    const known = offers.get(option.option_id);
    if (known || !store || !product || !option.product_id_option_id) return known;
    const { deliveryMethodAddress: method, catalog } = this.state.now(state => state);
    const { date = null, hour = null } = method.selectedPreorderDate ?? {};
    const answer = await this.withErrorAlert(
      this.data.getBundleProducts({
        store_id: this.store_id ?? store.store_id,
        bundle_option_id: option.product_id_option_id,
        language_code: this.state.language(),
        orderPickup: method.orderPickup,
        dineIn: method.dineIn,
        root_product_id: product.product_id,
        enable_customer_pricelists: store.enable_customer_pricelists,
        enable_customer_pricelists_quenvo: store.enable_customer_pricelists_quenvo,
        customerPricelist: this.state.user() ? catalog.customerPricelist : undefined,
        group: group?.group ?? store.group ?? '',
        dinein_table_id: method.selectedDineInTable?.table_id ?? null,
        preorderData: { preorder: !!(date && hour), preorder_day: date, preorder_time: hour },
        parent_bundle_choice_of_root_product: this.composer.context().parent?.choice,
        selectedAddress: method.selectedAddress,
      }),
    );
    if (answer) offers.set(option.option_id, answer.bundle_option);
    return answer?.bundle_option;
  }

  async choose(option: ProductOption) {
    const { option_id, choices = [] } = option;
    if (choices.length > 1) return void (await this.dialogs.open(bundleChoicesPopup, { option_id }));
    const choice = choices.find(isAvailable);
    if (choice) await this.take(option, choice);
  }

  /** What leaves nothing open is in the bundle at once. Answers whether the customer has decided on it. */
  async take(option: ProductOption, choice: OptionChoice): Promise<boolean> {
    const loaded = await this.load(option, choice);
    if (!loaded) return false;
    const { part, context } = loaded;
    const instant = part.num_of_options === 1 || option.bundle_options?.selectBundledProductInstant;
    const lines = this.state.now(({ cart }) => cart.products);
    if (!instant || !isReady(part, context, lines)) return this.compose(option, choice);
    this.put(option, choice, part);
    return true;
  }

  /** Only what comes back from there is in the bundle. */
  async compose(option: ProductOption, choice: OptionChoice): Promise<boolean> {
    const product = this.composer.product();
    const product_id = choice.bundled_with_product_id;
    if (!product || !product_id) return false;
    // The details of the bundle stay open below, and of two parts tapped one after the other only one opens.
    const popup = { ...productDetailsPopup, id: `${productDetailsPopup.id}-of-${product.product_id}` };
    const part = await this.dialogs.open(
      popup,
      {
        product_id,
        parent: { product, choice },
        part: choice.bundled_product ?? undefined,
        order: this.store_id ? { store_id: this.store_id } : undefined,
      },
      { shape: 'page', size: [600, 800], cssClass: 'productDetailsModal' },
    );
    if (part) this.put(option, choice, part);
    return !!part;
  }

  /** From the quantity of this moment: a second tap may come before the screen shows the first. */
  step({ option_id }: ProductOption, direction: 'increase' | 'decrease') {
    const option = this.composer.option(option_id);
    const choice = option && selectedChoices(option).find(one => one.bundled_product);
    if (choice) this.put(option, choice, stepPart(option, choice.bundled_product!, direction));
  }

  async remove(option: ProductOption) {
    const keyPrefix = 'product-details.bundle-option.bundle-product-item';
    const look = { header: `${keyPrefix}.delete`, yes: `${keyPrefix}.delete`, no: `${keyPrefix}.cancel` };
    if (!(await this.dialogs.confirm(`${keyPrefix}.do-you-want-to-delete-product`, look))) return;
    const now = this.composer.option(option.option_id);
    if (now) this.composer.change(freePlace(now));
  }

  private put({ option_id }: ProductOption, choice: OptionChoice, part: Product) {
    const option = this.composer.option(option_id);
    if (option?.choices?.some(sameChoice(option, choice))) {
      this.composer.change(withPart(option, choice, this.composer.asPart(part)));
    }
  }

  /** Null when the customer has tapped another one meanwhile. */
  private async load({ option_id }: ProductOption, choice: OptionChoice) {
    const { bundled_with_product_id: product_id } = choice;
    if (!product_id) return undefined;
    this.underWay.update(all => ({ ...all, [option_id]: choice }));
    const loaded = await this.loader.load(product_id, this.store_id);
    if (this.underWay()[option_id] !== choice) return null;
    this.underWay.update(all => omit(all, [option_id]));
    const product = this.composer.product();
    if (!loaded || !product) return undefined;
    const context: ProductContext = { ...this.composer.context(), parent: { product, choice } };
    return { part: prepareProduct(loaded.details, context), context };
  }
}
