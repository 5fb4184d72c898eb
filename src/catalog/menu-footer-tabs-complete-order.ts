import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay, filter, map, merge, of, switchMap, tap } from 'rxjs';
import type { AppState } from '../core/store/root';
import { injectState } from '../core/store/state';
import { CheckoutLinkComponent } from './checkout-link';
import { ListScroll } from './list-scroll';
import { CatalogNav } from './nav';
import { SearchButtonComponent } from './search-button';

/**
 * Bar with a link to the cart and a search button. Replaces the tab bar once the cart has products. Hides when the
 * customer scrolls down, and appears again when the cart changes or the list is back at its start.
 */
@Component({
  selector: 'app-menu-footer-tabs-complete-order',
  imports: [SearchButtonComponent, CheckoutLinkComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': '!isVisible()', '[class.going]': 'isLeaving()' },
  template: '<app-checkout-link /><app-catalog-search-component />',
  styles: `
    :host {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      width: min(100%, 450px);
      margin: 0 auto;
      padding: var(--space-2) var(--space-4) max(var(--space-2), var(--ion-safe-area-bottom, 0px));
      transition:
        opacity 1s ease-in-out,
        translate 1s ease-in-out,
        pointer-events 1s;
      transition-behavior: allow-discrete;
    }

    :host(.going) {
      opacity: 0;
      translate: 0 20px;
    }

    app-checkout-link {
      flex: 1;
    }

    @starting-style {
      :host {
        opacity: 0;
        translate: 0 20px;
        /* Ignores taps until the bar is visible. */
        pointer-events: none;
      }
    }
  `,
})
export class MenuFooterTabsCompleteOrderComponent {
  private readonly scroll = inject(ListScroll);
  protected readonly isVisible = this.scroll.isCheckoutBarVisible;
  protected readonly isLeaving = signal(false);

  constructor() {
    const showsOneCategory = inject(CatalogNav).showsOneCategory;
    const state = injectState();
    const hasProducts = ({ cart }: AppState) => !!cart.products?.length;
    const cartChanges = state.watch(({ cart }) => cart.products).pipe(map(() => state.now(hasProducts)));
    const scrollChanges = this.scroll.moves.pipe(
      filter(({ isAutomatic }) => !isAutomatic && !showsOneCategory()),
      map(({ hidesBottomBar }) => !hidesBottomBar && state.now(hasProducts)),
    );
    merge(cartChanges, scrollChanges)
      .pipe(
        tap(isNeeded => this.isLeaving.set(!isNeeded)),
        switchMap(isNeeded => of(isNeeded).pipe(delay(1000))),
        takeUntilDestroyed(),
      )
      .subscribe(isNeeded => this.isVisible.set(isNeeded));
    inject(DestroyRef).onDestroy(() => this.isVisible.set(false));
  }
}
