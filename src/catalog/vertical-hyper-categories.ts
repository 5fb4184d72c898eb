import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { injectState } from '../core/store/state';
import { IconComponent } from '../ui/icon';
import { CategoryIconComponent } from './category-icon';
import { CatalogNav } from './nav';
import { VerticalCategoriesComponent } from './vertical-categories';

/** Vertical menu of the groups beside the list; the current group shows its categories. */
@Component({
  selector: 'app-vertical-hyper-categories',
  imports: [CategoryIconComponent, IconComponent, VerticalCategoriesComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.icons]': 'icons()' },
  template: `
    @for (group of nav.groups(); track group.hyper_category_id) {
      @let current = group.hyper_category_id === nav.group();
      @let unfolded = current && (group.num_of_categories ?? 0) > 1;
      @let icon = icons() && group.quenvo_hyper_category_icon;
      <button
        type="button"
        [attr.aria-current]="current || null"
        [attr.aria-expanded]="unfolded"
        (click)="nav.selectGroup(group.hyper_category_id)"
      >
        @if (icon) {
          <app-category-icon [file]="icon" ofGroup />
        }
        <span>{{ group.name }}</span>
        @if (!current || group.num_of_categories) {
          <app-icon [src]="'assets/icons/chevron-' + (unfolded ? 'down' : 'right') + '.svg'" />
        }
      </button>
      @if (unfolded) {
        <app-vertical-categories [class.below-icon]="icon" />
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

      &.below-icon {
        margin-inline-start: 38px;
      }
    }

    :host(.icons) > button {
      @include beside-icons;
    }
  `,
})
export class VerticalHyperCategoriesComponent {
  protected readonly nav = inject(CatalogNav);
  private readonly store = injectState().currentStore;
  protected readonly icons = computed(() => this.store()?.quenvo_icons_hyper_categories_design);
}
