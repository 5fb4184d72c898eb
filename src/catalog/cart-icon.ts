import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { selectCartTotal, selectIsPriceLoading } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectCartGrowth } from '../products/cart-lines/cart-growth';
import { cartCount } from '../products/cart-lines/cart-lines';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';

/** What the cart holds, or in the filled form what it costs. A new line makes it beat once. */
@Component({
  selector: 'app-cart-icon',
  imports: [IconComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button
      type="button"
      [class.filled]="quenvoHideCartCatalog()"
      [class.beating]="hasGrown() && !isPriceLoading()"
      [attr.aria-label]="('pages.cart' | translate) + ' ' + text()"
    >
      @if (isPriceLoading()) {
        <ion-spinner />
      } @else {
        <app-icon [src]="'assets/vavazod/' + style() + '.svg'" [class]="style()" />
        @if (text(); as content) {
          <b>{{ content }}</b>
        }
      }
    </button>
  `,
  styleUrl: './cart-icon.scss',
})
export class CartIconComponent {
  /** The cart shows nowhere else: the icon tells what it costs. */
  readonly quenvoHideCartCatalog = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly isPriceLoading = this.state.select(selectIsPriceLoading);
  private readonly total = this.state.select(selectCartTotal);
  protected readonly text = computed(() =>
    this.quenvoHideCartCatalog() ? this.total() : cartCount(this.lines()) || '',
  );
  protected readonly style = computed(() => this.state.group()?.design_settings?.quenvoMobileCartIconStyle || 'cart');
  protected readonly hasGrown = injectCartGrowth();
}
