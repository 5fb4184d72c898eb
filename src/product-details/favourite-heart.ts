import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { DataStorageService, responseOrNull } from '../core/data/data-storage';
import { AddFavoriteProduct, DeleteFavoriteProduct } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { LoginPopupsService } from '../customer/sign-in/login-popups';
import { AnimationComponent } from '../ui/animation';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';

/** Button that adds the product to the customer's favourites or removes it. */
@Component({
  selector: 'app-favourite-heart',
  imports: [AnimationComponent, IconComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button
      type="button"
      class="icon-button"
      [disabled]="isSaving()"
      [attr.aria-label]="'product-details.favorites' | translate"
      [attr.aria-pressed]="isFavourite()"
      (click)="toggle()"
    >
      @if (isSaving()) {
        <ion-spinner name="dots" color="primary" />
      } @else {
        <app-icon [src]="'assets/icons/heart' + (isFavourite() ? '-filled' : '') + '.svg'" />
      }
    </button>
    @if (isCelebrating()) {
      <app-animation name="favorite-animation" [width]="300" [loop]="false" (played)="isCelebrating.set(false)" />
    }
  `,
  styles: `
    app-icon {
      color: var(--accent-text);
    }

    app-animation {
      position: fixed;
      inset: 0 0 10%;
      place-self: center;
      z-index: 2;
      pointer-events: none;
    }
  `,
})
export class FavouriteHeartComponent {
  readonly product_id = input.required<string>();

  protected readonly isSaving = signal(false);
  protected readonly isCelebrating = signal(false);

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly favourites = this.state.select(({ favoriteProducts }) => favoriteProducts.favoriteProducts);
  protected readonly isFavourite = computed(
    () => !!this.favourites()?.some(({ product_id }) => product_id === this.product_id()),
  );

  protected async toggle() {
    if (this.isSaving()) return;
    const { user, qv_token, migration_customer_id: company } = this.state.now(state => state.auth);
    const store = this.state.currentStore();
    if (!user || !qv_token) return this.confirmSignIn();
    if (!store) return;

    const migration_customer_id = store.vatBasedCustomerProductsActive ? company : null;
    const favoriteProduct = { store_id: store.store_id, product_id: this.product_id(), migration_customer_id };
    const type = this.isFavourite() ? 'delete' : 'create';
    this.isSaving.set(true);
    const response = await responseOrNull(this.data.changeFavorite({ ...favoriteProduct, type }));
    this.isSaving.set(false);
    if (response === undefined) return;
    if (!response?.success) return void this.dialogs.alertUnreachable();

    const change = {
      favoriteProduct: { ...favoriteProduct, customer_id: user.customer_id },
      migration_customer_id,
    };
    this.state.dispatch(type === 'create' ? new AddFavoriteProduct(change) : new DeleteFavoriteProduct(change));
    this.isCelebrating.set(type === 'create');
  }

  private async confirmSignIn() {
    const { dialogs } = this;
    const wantsLogin = await dialogs.confirm('product-details.in-order-to-add-to-favorites-you-must-login', {
      header: 'product-details.favorites',
      yes: 'product-details.login',
    });
    if (wantsLogin) this.loginPopups.requireLogin(() => this.addOnceLoaded(), { dialogs });
  }

  /** Waits for the favourites after signing in, since the product may already be one of them. */
  private addOnceLoaded() {
    this.state
      .watch(({ favoriteProducts }) => favoriteProducts.favoriteProducts)
      .pipe(filter(Boolean), take(1))
      .subscribe(() => {
        if (!this.isFavourite()) void this.toggle();
      });
  }
}
