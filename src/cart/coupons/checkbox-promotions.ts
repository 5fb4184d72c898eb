import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LocalStorage } from '../../core/data/local-storage';
import { mealVoucherIcon } from '../../core/pictures';
import type { CheckboxPromotion } from '../../core/records/cart';
import { SetCheckboxPromotions } from '../../core/store/cart';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { onlinePromotions, unconditionalPromotions } from './promotion-rules';

/**
 * Promotions that the customer selects by checkbox. With `forOnlinePayment`, these are the promotions for online
 * payment, otherwise the promotions without conditions.
 */
@Component({
  selector: 'app-checkbox-promotions',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (promotion of promotions(); track promotion.promo_id) {
      @if ($first && !forOnlinePayment()) {
        <h3>{{ keyPrefix + '.promotions' | translate }}</h3>
      }
      <label>
        <input
          type="checkbox"
          [checked]="promotion.promoCheckbox"
          [disabled]="promotion.couponSelected && !promotion.promoCheckbox"
          (change)="toggle(promotion, $event)"
        />
        <span>
          {{ promotion.descriptionCheckbox }}
          @if (promotion.couponSelected) {
            <small>{{ keyPrefix + '.promotions-cannot-be-combined-with-the-selected-coupons' | translate }}</small>
          }
        </span>
        @if (promotion.ticketRestaurantCardOnly) {
          <img alt="Ticket Restaurant" width="50" loading="lazy" [src]="voucherIcon" />
        }
      </label>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    label {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      min-height: 48px;
      padding: var(--space-2) 0;
      cursor: pointer;
    }

    :host([forOnlinePayment]) label:last-child {
      border-bottom: 1px solid var(--line);
    }

    span {
      flex: 1;
    }

    small {
      display: block;
      color: var(--cartWarningColor);
      font-size: var(--type-xs);
    }
  `,
})
export class CheckboxPromotionsComponent {
  readonly forOnlinePayment = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly dialogs = injectDialogs();
  protected readonly keyPrefix = 'cart.cart-components.checkbox-promotions';
  protected readonly voucherIcon = mealVoucherIcon();

  private readonly allPromotions = this.state.select(({ checkboxPromotions }) => checkboxPromotions.checkboxPromotions);
  protected readonly promotions = computed(() =>
    this.forOnlinePayment() ? onlinePromotions(this.allPromotions()) : unconditionalPromotions(this.allPromotions()),
  );

  /**
   * Selects or deselects a promotion. Refuses promotions for online payment if every product already has a reduced
   * price.
   */
  protected toggle({ promo_id }: CheckboxPromotion, event: Event) {
    const checkbox = event.target as HTMLInputElement;
    if (checkbox.checked && this.forOnlinePayment() && this.hasOnlyReducedProducts()) {
      checkbox.checked = false;
      const reason = `${this.keyPrefix}.checkbox-promotions.promotion-is-not-applied-to-promo-products`;
      return void this.dialogs.toast(reason);
    }
    const promotions = (this.allPromotions() ?? []).map(promotion =>
      promotion.promo_id === promo_id ? { ...promotion, promoCheckbox: checkbox.checked } : promotion,
    );
    this.localStorage.write('checkboxPromotions', promotions);
    this.state.dispatch(new SetCheckboxPromotions(promotions));
  }

  /** Returns whether every product in the cart already has a reduced price. */
  private hasOnlyReducedProducts(): boolean {
    const subtotal = this.state.now(({ checkboxPromotions }) => checkboxPromotions.subTotalNoPromos);
    return subtotal !== null && Number(subtotal) === 0;
  }
}
