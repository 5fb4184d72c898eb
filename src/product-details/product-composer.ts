import { Injectable, computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { isEqual, pick } from 'es-toolkit';
import type { Product, ProductOption, SelectedProduct } from '../core/records/product';
import { injectState } from '../core/store/state';
import { uuid } from '../core/uuid';
import { markDeliveryArea } from '../products/availability/availability';
import { stepDown, stepUp } from '../products/cart-lines/cart-lines';
import { changeOption, composeProduct } from '../products/options/option-rules';
import { type Say, isListed } from '../products/options/choices';
import { judgeOption, judgeProduct } from '../products/options/verdicts';
import { preorderQuestion, withPreorder } from '../products/availability/preorder-checks';
import { prepareProduct } from '../products/prepare-product';
import { productContext } from '../products/product-context';
import { type LoadedProduct, ProductLoader } from '../products/product-loader';
import { wrapperFee } from '../products/prices/wrappers';

/** What an option says about itself. It keeps quiet until the customer has been there, or has asked for the product. */
export interface Remark {
  wrong: boolean;
  reason?: string;
  /** Why the customer can't go on from here; who has touched nothing may always leave. */
  obstacle?: string;
}

/** All edits of one open product. Its price, its limits and what is wrong with it follow each of them at once. */
@Injectable()
export class ProductComposer {
  readonly say: Say = key => this.texts.instant(key);

  private readonly state = injectState();
  private readonly loader = inject(ProductLoader);
  private readonly texts = inject(TranslateService);
  private readonly selectedProductId = uuid();
  private readonly opened = new Date();
  private readonly loaded = signal<LoadedProduct | undefined>(undefined);
  private readonly line = signal<Product | undefined>(undefined);
  private readonly judged = signal<ReadonlyMap<string, 'changed' | 'checked'>>(new Map());

  private readonly selections = this.state.select(
    state => state.cartCustomOptionsSelections.cartCustomOptionsSelections,
  );
  private readonly context = this.state.select(state =>
    productContext(state, this.say, this.opened, this.loaded()?.categories),
  );
  private readonly grounds = computed(
    () => ({ details: this.loaded()?.details, ...pick(this.context(), ['customerPricelist', 'zeroPrices']) }),
    { equal: isEqual },
  );
  /** Other prices, as a sign-in brings them, prepare it anew with all that was chosen. */
  private readonly draft = linkedSignal<{ details?: Product }, SelectedProduct | undefined>({
    source: this.grounds,
    computation: ({ details }, before) =>
      details && {
        ...prepareProduct(details, untracked(this.context), before?.value ?? untracked(this.line)),
        selectedProductId: this.selectedProductId,
      },
  });

  readonly product = computed(() => {
    const [draft, context] = [this.draft(), this.context()];
    if (!draft) return undefined;
    const { kind, selectedAddress, validDeliveryAreas } = context;
    const timely = withPreorder(draft, context);
    return composeProduct(markDeliveryArea(timely, kind, selectedAddress, validDeliveryAreas), context);
  });
  /** What the customer pays for its wrappers, where that is told with the price. */
  readonly fee = computed(() => {
    const product = this.product();
    const told = this.state.group()?.design_settings?.plasticWrapperTaxWithPriceInProducts;
    return told && product ? wrapperFee(product, this.selections()) : 0;
  });
  readonly kind = computed(() => this.context().kind);
  /** In the order in which the customer sees them. */
  readonly options = computed(() => this.product()?.options?.filter(isListed) ?? []);

  private readonly verdicts = computed(() => {
    const must = this.product()?.must_select_something;
    const choosing = this.options().filter(option => option.type !== 'field');
    return new Map(choosing.map(option => [option, judgeOption(option, this.context(), must)]));
  });
  /** Options without which the product can't be had. */
  readonly missing = computed(() => [...this.verdicts()].filter(([, { valid }]) => !valid).map(([option]) => option));
  /** The customer has chosen, and all is well. */
  readonly complete = computed(() => !!this.judged().size && !this.missing().length);

  /** Answers whether the product can be composed. A line opens as the customer left it. */
  async open(product_id: string, line?: Product, store_id?: string): Promise<boolean> {
    this.line.set(line);
    this.loaded.set(await this.loader.load(product_id, store_id));
    return !!this.loaded();
  }

  change(option: ProductOption) {
    this.edit(product => changeOption(product, option, this.context()));
    this.judged.update(judged => new Map(judged).set(option.option_id, 'changed'));
  }

  setQuantity(quantity: number) {
    this.edit(product => ({ ...product, quantity }));
  }

  /** The quantity after a press on plus or minus; 0 where nothing would be left. */
  stepped(direction: 'increase' | 'decrease'): number {
    const product = this.product();
    return product ? (direction === 'increase' ? stepUp : stepDown)(product) : 0;
  }

  remark(option: ProductOption): Remark {
    const verdict = this.verdicts().get(option);
    const judged = this.judged().get(option.option_id);
    if (!verdict || !judged) return { wrong: false };
    // Who is still choosing the second of three is not told off for it.
    const { valid, color, errorArray, errorMessages } = verdict;
    return {
      wrong: !(judged === 'changed' ? color : valid),
      reason: errorArray[0],
      obstacle: valid ? undefined : errorMessages?.[0],
    };
  }

  /** Whether the product may be had as it is; if not, what is missing and where. */
  check(product: SelectedProduct) {
    const verdict = judgeProduct(product, this.context());
    this.judged.set(new Map(this.options().map(({ option_id }) => [option_id, 'checked'])));
    this.draft.set(verdict.product);
    return verdict;
  }

  /** What to ask about a product that can't be had for now. */
  preorderQuestion(): string | undefined {
    const product = this.product();
    return product && preorderQuestion(product, this.context());
  }

  private edit(change: (product: SelectedProduct) => SelectedProduct) {
    const product = this.product();
    if (product) this.draft.set(change(product));
  }
}
