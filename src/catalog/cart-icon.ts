import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { selectCartTotal, selectIsPriceLoading } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectCartGrowth } from '../products/cart-lines/cart-growth';
import { cartCount } from '../products/cart-lines/cart-lines';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';

/**
 * Button with the number of cart items, or with the total if the cart isn't shown elsewhere. Pulses when a line is
 * added.
 */
@Component({
  selector: 'app-cart-icon',
  imports: [IconComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button
      type="button"
      [class.filled]="showsTotal()"
      [class.beating]="hasGrown() && !isPriceLoading()"
      [attr.aria-label]="('pages.cart' | translate) + ' ' + text()"
    >
      @if (isPriceLoading()) {
        <ion-spinner />
      } @else {
        <app-icon [src]="'assets/vavazod/' + iconStyle() + '.svg'" [class]="iconStyle()" />
        @if (text(); as content) {
          <b>{{ content }}</b>
        }
      }
    </button>
  `,
  styleUrl: './cart-icon.scss',
})
export class CartIconComponent {
  /** True to show the total instead of the number of items. Used if there is no cart beside the catalog. */
  readonly showsTotal = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly isPriceLoading = this.state.select(selectIsPriceLoading);
  private readonly total = this.state.select(selectCartTotal);
  protected readonly text = computed(() => (this.showsTotal() ? this.total() : cartCount(this.lines()) || ''));
  protected readonly iconStyle = computed(
    () => this.state.group()?.design_settings?.quenvoMobileCartIconStyle || 'cart',
  );
  protected readonly hasGrown = injectCartGrowth();
}
