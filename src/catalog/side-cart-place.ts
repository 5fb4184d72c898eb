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
import { SpinnerNameDirective } from '../ui/spinner-name';

/** Where the cart stands beside the catalog. It comes after the products, and phones, which have no room for it, do without. */
@Component({
  selector: 'app-side-cart-place',
  imports: [NgComponentOutlet, RouterLink, SpinnerNameDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (cart(); as cart) {
      <ng-container *ngComponentOutlet="cart; inputs: inputs()" />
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
  readonly titled = input(false, { transform: booleanAttribute });
  /** Shows below an empty cart. */
  readonly below = input<TemplateRef<unknown>>();

  /** It is still being asked for, but there is another way to the cart. */
  protected readonly hasFailed = signal(false);
  protected readonly cart = toSignal(loadWithRetry(() => this.load()));
  protected readonly inputs = computed(() => ({ titled: this.titled(), below: this.below() }));

  private async load() {
    try {
      return (await import('../cart/side-cart')).SideCartComponent;
    } catch (error) {
      this.hasFailed.set(true);
      throw error;
    }
  }
}
