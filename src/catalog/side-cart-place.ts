import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, booleanAttribute, computed, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { untilLoaded } from '../ui/late';

/** Where the cart stands beside the catalog. It comes after the products, and phones, which have no room for it, do without. */
@Component({
  selector: 'app-side-cart-place',
  imports: [NgComponentOutlet, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (cart(); as cart) {
      <ng-container *ngComponentOutlet="cart; inputs: inputs()" />
    } @else {
      <i class="spinner" role="img" [attr.aria-label]="'loading-please-wait' | translate"></i>
    }
  `,
  styles: `
    :host {
      display: grid;
      min-height: 0;
    }

    .spinner {
      place-self: center;
    }
  `,
})
export class SideCartPlaceComponent {
  readonly titled = input(false, { transform: booleanAttribute });
  /** Shows below an empty cart. */
  readonly below = input<TemplateRef<unknown>>();

  protected readonly cart = toSignal(
    untilLoaded(() => import('../cart/side-cart').then(file => file.SideCartComponent)),
  );
  protected readonly inputs = computed(() => ({ titled: this.titled(), below: this.below() }));
}
