import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  booleanAttribute,
  computed,
  inject,
  input,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { FinalPrice } from '../checkout/price/final-price';
import { selectCartTotal } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { PointSystemComponent } from '../loyalty/points/point-system';
import { DeliveryMethodAddressComponent } from '../ordering/delivery-method/delivery-method-address';
import { invoiceListPopup } from '../ordering/popups';
import { injectCartGrowth } from '../products/cart-lines/cart-growth';
import { cartCount } from '../products/cart-lines/cart-lines';
import { AnimationComponent } from '../ui/animation';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { injectGroupText } from '../ui/texts/group-text';
import { LineListComponent } from './lines/line-list';
import { CartPricesComponent } from './price/cart-prices';
import { MinimumOrderComponent } from './price/minimum-order';
import { showPriceNotices } from './price/show-price-notices';

const iconNames = ['trolley-cart', 'trayDark'];

/** The cart beside the catalog. */
@Component({
  selector: 'app-side-cart',
  imports: [
    AnimationComponent,
    CartPricesComponent,
    DeliveryMethodAddressComponent,
    IconComponent,
    IonButton,
    LineListComponent,
    MinimumOrderComponent,
    NgTemplateOutlet,
    PointSystemComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'own-ground' },
  templateUrl: './side-cart.html',
  styleUrl: './side-cart.scss',
})
export class SideCartComponent {
  /** True to show a title, which is needed on pages without a title bar. */
  readonly hasTitle = input(false, { transform: booleanAttribute });
  readonly belowEmptyCart = input<TemplateRef<unknown>>();

  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  protected readonly groupText = injectGroupText();
  protected readonly hasGrown = injectCartGrowth();

  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly count = computed(() => cartCount(this.lines()));
  protected readonly isEmpty = computed(() => !this.lines()?.length);
  protected readonly isPricePending = inject(FinalPrice).pending;
  protected readonly total = this.state.select(selectCartTotal);
  protected readonly company = this.state.select(({ selectedInvoice }) => selectedInvoice.selectedInvoice);

  /** Animation or icon for an empty cart, depending on the group's settings. */
  protected readonly emptyCartPicture = computed(() => {
    const name = this.state.group()?.design_settings?.cartIconName || 'animationTray';
    if (name === 'shoppingBag') return {};
    if (iconNames.includes(name)) return { icon: `assets/flatIcons/${name}.svg` };
    const animations: Record<string, string> = {
      animationTray: 'cart-tray-animation',
      animationCoffee: 'coffee-cart-animation',
    };
    return { animation: animations[name] ?? name, speed: name === 'animationCoffee' ? 0.6 : 1 };
  });

  constructor() {
    showPriceNotices();
  }

  protected openPage(page: string) {
    void this.router.navigateByUrl(page, { replaceUrl: true });
  }

  protected chooseCompany() {
    void this.dialogs.open(invoiceListPopup);
  }
}
