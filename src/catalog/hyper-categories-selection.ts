import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { filter, take } from 'rxjs';
import type { AppState } from '../core/store/root';
import { injectState } from '../core/store/state';
import { type PopupOptions, injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { CatalogNav } from './nav';
import { hyperCategoryChooserPopup } from './popups';

/**
 * Shows the current hyper category. A tap opens the list of hyper categories. The list also opens by itself once, after
 * the catalog has loaded.
 */
@Component({
  selector: 'app-hyper-categories-selection',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (name(); as name) {
      <button type="button" aria-haspopup="dialog" (click)="openChooser()">
        <span>{{ name }}</span>
        <app-icon src="assets/icons/chevron-right.svg" />
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
    }

    button {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      width: min(100%, 450px);
      min-height: 48px;
      padding: 0 var(--space-4);
      border: 0;
      border-bottom: 1px solid var(--line);
      background: none;
      color: var(--accent-text);
      font-size: var(--type-m);
      font-weight: 700;
      cursor: pointer;
    }

    span {
      display: -webkit-box;
      flex: 1;
      overflow: hidden;
      line-height: 1.2;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }

    @media (width < 500px) {
      button {
        font-size: var(--type-s);
      }
    }
  `,
})
export class HyperCategoriesSelectionComponent {
  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);
  private readonly dialogs = injectDialogs();
  protected readonly name = computed(
    () => this.nav.hyperCategoryEntries().find(({ id }) => id === this.nav.currentHyperCategoryId())?.name,
  );

  constructor() {
    const isUndecided = ({ catalog }: AppState) =>
      !!catalog.catalog?.length && !catalog.hyperCategoriesSelectionModalOpened;
    this.state
      .watch(isUndecided)
      .pipe(filter(Boolean), take(1))
      .subscribe(() => this.openChooser({ whenIdle: () => this.state.now(isUndecided) }));
  }

  protected openChooser(options: PopupOptions = {}) {
    void this.dialogs.open(hyperCategoryChooserPopup, {}, options);
  }
}
