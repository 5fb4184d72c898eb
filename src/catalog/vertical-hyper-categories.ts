import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { injectState } from '../core/store/state';
import { IconComponent } from '../ui/icon';
import { CategoryIconComponent } from './category-icon';
import { CatalogNav } from './nav';
import { VerticalCategoriesComponent } from './vertical-categories';

/** Vertical menu of the hyper categories beside the list. The current one shows its categories. */
@Component({
  selector: 'app-vertical-hyper-categories',
  imports: [CategoryIconComponent, IconComponent, VerticalCategoriesComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.icons]': 'showsIcons()' },
  template: `
    @for (hyperCategory of nav.hyperCategories(); track hyperCategory.hyper_category_id) {
      @let isCurrent = hyperCategory.hyper_category_id === nav.currentHyperCategoryId();
      @let isUnfolded = isCurrent && (hyperCategory.num_of_categories ?? 0) > 1;
      @let icon = showsIcons() && hyperCategory.quenvo_hyper_category_icon;
      <button
        type="button"
        [attr.aria-current]="isCurrent || null"
        [attr.aria-expanded]="isUnfolded"
        (click)="nav.selectHyperCategory(hyperCategory.hyper_category_id)"
      >
        @if (icon) {
          <app-category-icon [file]="icon" ofHyperCategory />
        }
        <span>{{ hyperCategory.name }}</span>
        @if (!isCurrent || hyperCategory.num_of_categories) {
          <app-icon [src]="'assets/icons/chevron-' + (isUnfolded ? 'down' : 'right') + '.svg'" />
        }
      </button>
      @if (isUnfolded) {
        <app-vertical-categories />
      }
    }
  `,
  styles: `
    @use 'menu-entry' as *;

    :host {
      display: block;
    }

    button {
      @include menu-entry;

      font-size: var(--type-m);

      &[aria-expanded='true'] {
        background: none;
      }
    }

    span {
      flex: 1;
    }

    app-vertical-categories {
      margin-inline-start: 12px;
    }

    :host(.icons) {
      > button {
        @include beside-icons;
      }

      app-vertical-categories {
        margin-inline-start: 40px;
      }
    }
  `,
})
export class VerticalHyperCategoriesComponent {
  protected readonly nav = inject(CatalogNav);
  private readonly store = injectState().currentStore;
  protected readonly showsIcons = computed(() => this.store()?.quenvo_icons_hyper_categories_design);
}
