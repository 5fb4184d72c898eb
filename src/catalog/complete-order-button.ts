import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { auditTime, skip } from 'rxjs';
import { injectState } from '../core/store/state';
import { CheckoutLinkComponent } from './checkout-link';
import { type ListPosition, ListScroll } from './list-scroll';

/** Floating link to the cart on phones. Hidden while the customer scrolls down the list. */
@Component({
  selector: 'app-complete-order-button',
  imports: [CheckoutLinkComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.away]': '!isVisible()', '[inert]': '!isVisible()' },
  template: '<app-checkout-link />',
  styles: `
    :host {
      position: absolute;
      bottom: 20px;
      left: 8px;
      z-index: 1;
      border-radius: var(--buttonsBorderRadius);
      box-shadow: 0 4px 16px rgb(0 0 0 / 24%);
      transition:
        translate var(--calm),
        opacity var(--calm);
    }

    :host(.away) {
      opacity: 0;
      translate: 0 100px;
    }
  `,
})
export class CompleteOrderButtonComponent {
  protected readonly isVisible = signal(true);
  private readonly scroll = inject(ListScroll);
  private hiddenAt = 0;

  constructor() {
    this.scroll.moves.pipe(auditTime(300), takeUntilDestroyed()).subscribe(position => this.onScroll(position));
    injectState()
      .watch(({ cart }) => cart.products)
      .pipe(skip(1))
      .subscribe(() => this.onCartChange());
  }

  /** Hides the button when the customer scrolls down, but not when the app scrolls to a selected category. */
  private onScroll({ top, isAutomatic }: ListPosition) {
    this.isVisible.set(isAutomatic || top <= 50);
    if (!this.isVisible()) this.hiddenAt = Date.now();
  }

  private onCartChange() {
    const { top, bottom } = this.scroll.value;
    if (top > 0 && bottom > 50 && Date.now() - this.hiddenAt > 2000) this.isVisible.set(true);
  }
}
