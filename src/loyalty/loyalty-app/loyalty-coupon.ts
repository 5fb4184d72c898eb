import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { euro } from '../../core/euro';
import type { Coupon, DiscountType } from '../../core/records/loyalty';
import { statusColour } from '../coupons/coupon-facts';
import { injectCouponStoreName } from '../coupons/coupon-store';
import { StoreDatePipe } from '../store-date';

const statusesWithEdge = ['active', 'used', 'expired', 'pending_confirmation'];

/** Label and value of the line that shows the coupon's benefit; null for types that have no such line. */
const benefits: Record<DiscountType, ((coupon: Coupon) => { name: string; value: string }) | null> = {
  fixed: ({ discount = '' }) => ({ name: 'loyaltySystem.discount-amount', value: euro(discount) }),
  free_product: ({ discount, product }) => ({
    name: 'loyaltySystem.gift',
    value: [discount, product].filter(Boolean).join(' '),
  }),
  percent: null,
  combined: null,
};

/** Coupon of the loyalty app, with the code to tell the cashier. */
@Component({
  selector: 'app-loyalty-coupon-item',
  imports: [IonBadge, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--edge]': 'edgeColour()' },
  template: `
    @let coupon = this.coupon();
    <div>
      <h3>{{ coupon.description }}</h3>
      <p>
        @if (coupon.use_type === 'instore') {
          <ion-badge color="primary">{{ 'instore' | translate }}</ion-badge>
        } @else if (!coupon.use_type || coupon.use_type === 'online') {
          <ion-badge color="secondary">{{ 'online' | translate }}</ion-badge>
        }
        @if (coupon.status; as status) {
          <ion-badge [color]="colour()">
            {{ 'discount-coupons.coupons-item.' + status | translate }}
            @if (status === 'used' && (coupon.use_timestamp || coupon.instore_use_timestamp); as time) {
              {{ time | storeDate: 'dd/MM/yy, HH:mm' }}
            }
          </ion-badge>
        }
      </p>
      @if (benefit(); as benefit) {
        <p>{{ benefit.name | translate }}: {{ benefit.value }}</p>
      }
      @if (coupon.use_type === 'third_party' && coupon.third_party_code) {
        <p>{{ 'discount-coupons.coupons-item.third_party_code' | translate }}: {{ coupon.third_party_code }}</p>
      }
      @if (storeName(); as name) {
        <p>
          {{ 'discount-coupons.coupons-item.valid-to-store' | translate }} <b>{{ name }}</b>
        </p>
      }
      @if (coupon.activeFrom; as from) {
        <p>
          {{ 'loyaltySystem.valid-from' | translate }}: {{ from | storeDate: 'dd/MM' }}
          @if (coupon.activeTo; as to) {
            {{ 'loyaltySystem.valid-to' | translate }} {{ to | storeDate: 'dd/MM' }}
          }
        </p>
      }
    </div>
    @if (coupon.short_coupon_code; as code) {
      <b class="code">{{ code }}</b>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      padding: var(--space-3) var(--space-4);
      border-radius: var(--corner);
      border-inline-start: 3px solid var(--edge, transparent);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    div {
      display: grid;
      flex: 1;
      gap: var(--space-1);
      min-width: 0;
    }

    h3 {
      font-size: var(--type-s);
    }

    p {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1);
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    .code {
      padding: var(--space-2) var(--space-3);
      border-radius: var(--corner);
      background: var(--accent-soft);
      color: var(--accent-text);
      font-size: var(--type-l);
      font-variant-numeric: tabular-nums;
      letter-spacing: 0.05em;
    }
  `,
})
export class LoyaltyCouponItemComponent {
  readonly coupon = input.required<Coupon>();

  protected readonly benefit = computed(() => {
    const { discountType } = this.coupon();
    return discountType && benefits[discountType]?.(this.coupon());
  });
  protected readonly storeName = injectCouponStoreName(this.coupon);
  protected readonly colour = computed(() => statusColour(this.coupon().status));
  protected readonly edgeColour = computed(() =>
    statusesWithEdge.includes(this.coupon().status ?? '') ? `var(--ion-color-${this.colour()})` : null,
  );
}
