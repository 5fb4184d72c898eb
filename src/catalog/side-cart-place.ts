import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  booleanAttribute,
  computed,
  input,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { loadWithRetry } from '../ui/lazy-load';
import { SpinnerLabelDirective } from '../ui/spinner-label';

/**
 * Loads the cart and shows it beside the catalog. The cart is a separate download, so that the products load first and
 * phones don't load the cart.
 */
@Component({
  selector: 'app-side-cart-place',
  imports: [NgComponentOutlet, RouterLink, SpinnerLabelDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (cartComponent(); as component) {
      <ng-container *ngComponentOutlet="component; inputs: inputs()" />
    } @else {
      <i class="spinner"></i>
      @if (hasFailed()) {
        <a routerLink="/cart" replaceUrl>{{ 'pages.cart' | translate }}</a>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      min-height: 0;
    }

    .spinner,
    a {
      place-self: center;
    }
  `,
})
export class SideCartPlaceComponent {
  readonly hasTitle = input(false, { transform: booleanAttribute });
  /** Content below an empty cart. */
  readonly belowEmptyCart = input<TemplateRef<unknown>>();

  /** True if the download has failed. A link to the cart page replaces the cart until another attempt succeeds. */
  protected readonly hasFailed = signal(false);
  protected readonly cartComponent = toSignal(loadWithRetry(() => this.load()));
  protected readonly inputs = computed(() => ({ hasTitle: this.hasTitle(), belowEmptyCart: this.belowEmptyCart() }));

  private async load() {
    try {
      return (await import('../cart/side-cart')).SideCartComponent;
    } catch (error) {
      this.hasFailed.set(true);
      throw error;
    }
  }
}
