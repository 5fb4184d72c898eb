import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { auditTime, map } from 'rxjs';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { IconComponent } from '../ui/icon';
import { ListScroll } from './list-scroll';
import { CatalogLoader } from './loader';
import { CatalogNav } from './nav';

/**
 * Button that opens the search. It is part of a bar, or floats above the list. A floating button hides if it would
 * cover the buttons at the end of the list.
 */
@Component({
  selector: 'app-catalog-search-component',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.floating]': 'floating()', '[class.away]': 'isHidden()', '[inert]': 'isHidden()' },
  template: `
    <button
      type="button"
      class="icon-button"
      aria-haspopup="dialog"
      [disabled]="!nav.categories()?.length"
      [attr.aria-label]="'catalog.search-modal.title' | translate"
      (click)="loader.openSearch()"
    >
      <app-icon src="assets/icons/search.svg" />
    </button>
  `,
  styles: `
    :host {
      display: block;
      color: var(--accent-text);
    }

    :host(.floating) {
      position: absolute;
      right: var(--space-3);
      bottom: 20px;
      z-index: 1;
      transition:
        translate var(--calm),
        opacity var(--calm);

      button {
        width: 56px;
        height: 56px;
        background: var(--accent);
        color: var(--accent-contrast);
        box-shadow: var(--shadow);
      }
    }

    :host(.away) {
      opacity: 0;
      translate: 100px;
    }

    @media (width <= 360px) {
      :host(.floating) button {
        width: 44px;
        height: 44px;
      }
    }
  `,
})
export class SearchButtonComponent {
  readonly floating = input(false, { transform: booleanAttribute });
  /**
   * True if the list is narrow. The buttons at the end of the list are then as wide as the list, so a floating search
   * button hides there.
   */
  readonly narrow = input(false, { transform: booleanAttribute });
  /** True if a bar below the list has a search button, too. A floating button hides while that bar is visible. */
  readonly hasSearchBelow = input(false, { transform: booleanAttribute });

  protected readonly nav = inject(CatalogNav);
  protected readonly loader = inject(CatalogLoader);
  private readonly width = injectState().select(state => selectWindowWidth(state) ?? 0);
  private readonly scroll = inject(ListScroll);
  private readonly listPosition = toSignal(
    this.scroll.pipe(
      auditTime(300),
      map(({ top, bottom, hidesBottomBar }) => ({ hidesBottomBar, isAtEnd: top > 0 && bottom < 50 })),
    ),
  );

  protected readonly isHidden = computed(() => {
    const { hidesBottomBar, isAtEnd } = this.listPosition() ?? {};
    const coversButtons = this.width() < 620 || (this.narrow() && this.nav.hyperCategoryEntries().length > 1);
    return (
      this.floating() &&
      ((this.hasSearchBelow() && (!hidesBottomBar || this.scroll.isCheckoutBarVisible())) ||
        (coversButtons && !!isAtEnd))
    );
  });
}
