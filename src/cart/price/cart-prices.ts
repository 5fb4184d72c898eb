import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { filter, map } from 'rxjs';
import { unusedCouponAmounts } from '../../checkout/coupons/coupon-amounts';
import { FinalPrice } from '../../checkout/price/final-price';
import { selectValidStore } from '../../checkout/price/price-request';
import { euro } from '../../core/euro';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { selectIsPriceLoading } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { EuroPipe } from '../../ui/texts/euro';
import { CartMessagesComponent } from '../cart-messages';
import { nextCoupons } from '../coupons/next-coupons';
import { PointsLinesComponent } from '../points/points-lines';
import { deliveryCostInfoPopup, vatDetailsPopup } from '../popups';
import { type PriceRow, priceRows } from './price-rows';

/** Prices of the order as calculated by the server, and the points and coupons that it earns. */
@Component({
  selector: 'app-cart-prices',
  imports: [CartMessagesComponent, EuroPipe, IconComponent, PointsLinesComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[attr.aria-busy]': 'isLoading()', '[class.former]': 'price.pending()' },
  templateUrl: './cart-prices.html',
  styleUrl: './cart-prices.scss',
})
export class CartPricesComponent {
  /** True for the side cart, which shows fewer details. */
  readonly catalogMode = input(false, { transform: booleanAttribute });

  protected readonly price = inject(FinalPrice);
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly translateService = inject(TranslateService);
  private readonly prices = this.state.select(({ cartPrices }) => cartPrices.cartPrices);
  private readonly deliveryTerms = this.state.select(selectValidStore);
  private readonly couponRules = this.state.select(({ orderCouponRules }) => orderCouponRules.orderCouponRules);
  private readonly hasLines = this.state.select(({ cart }) => !!cart.products?.length);
  private readonly hasEnvironmentalFee = this.state.select(({ cartCustomOptionsSelections }) =>
    cartCustomOptionsSelections.cartCustomOptionsSelections?.some(
      option => option.preNameId === 'plastic_wrapper_tax' && option.enviromental_fee_translations,
    ),
  );
  protected readonly isLoading = this.state.select(selectIsPriceLoading);

  protected readonly rows = computed(() => {
    const prices = this.prices();
    if (!prices) return [];
    return priceRows(prices, {
      store: this.state.currentStore(),
      deliveryTerms: this.deliveryTerms(),
      isCollected: !!this.state.orderType() && this.state.orderType() !== 'delivery',
      hasLines: this.hasLines(),
      hasEnvironmentalFee: !!this.hasEnvironmentalFee(),
      hideZeroPrices: !!this.state.group()?.design_settings?.hideZeroPrices,
    });
  });

  /** True if the delivery cost depends on the distance. Its row then opens a popup that explains the cost. */
  protected readonly isCostByDistance = computed(
    () =>
      !!this.deliveryTerms()?.delivery_cost_per_kilometer_active &&
      !this.prices()?.deliveryCostReplacedWithPrdMaxDeliveryCharge,
  );
  /**
   * True if the delivery cost is an estimate, because the server measures the road distance for signed-in customers
   * only.
   */
  protected readonly isEstimated = computed(
    () =>
      this.isCostByDistance() &&
      !this.state.user() &&
      !this.catalogMode() &&
      this.deliveryTerms()?.calculation_type !== 'radius',
  );

  /**
   * Unused amounts of the ticked coupons. Not updated while a price is loading, because the discount is outdated until
   * the response arrives.
   */
  protected readonly unusedAmounts = toSignal(
    this.state.watch(selectIsPriceLoading).pipe(
      filter(loading => !loading),
      map(() =>
        this.state.now(({ cartActiveCoupons, cartPrices }) =>
          unusedCouponAmounts(cartActiveCoupons.activeCoupons, cartPrices.cartPrices?.discount_amount),
        ),
      ),
    ),
  );

  protected readonly coupons = computed(() => {
    this.translateService.currentLang();
    const total = this.prices()?.grand_total_without_delivery_tips;
    const rules = (this.hasLines() && this.couponRules()) || [];
    return nextCoupons(rules, this.state.orderType(), total, key => this.translateService.instant(key));
  });

  constructor() {
    registerCheckoutValidator('cart-prices', () => ({ errorMessages: this.minimumOrderErrors() }));
  }

  protected hasExplanation({ kind, amount }: PriceRow): boolean {
    return kind === 'vat' || (kind === 'delivery' && !!amount && this.isCostByDistance());
  }

  protected openExplanation({ kind, amount }: PriceRow) {
    if (kind === 'vat') void this.dialogs.open(vatDetailsPopup);
    else void this.dialogs.open(deliveryCostInfoPopup, { deliveryTerms: this.deliveryTerms(), deliveryCost: amount });
  }

  /** Returns an error if the order is below the store's minimum. */
  private minimumOrderErrors(): string[] {
    const missingAmount = this.prices()?.amountToMinimumOrder;
    const translate = (key: string): string => this.translateService.instant(`cart.cart-components.cart-list.${key}`);
    return missingAmount
      ? [`${translate('you-need')} ${euro(missingAmount)} ${translate('in-order-to-reach-the-min-order')}`]
      : [];
  }
}
