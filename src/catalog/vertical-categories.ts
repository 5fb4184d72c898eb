import { ChangeDetectionStrategy, Component, ElementRef, afterRenderEffect, computed, inject } from '@angular/core';
import { injectState } from '../core/store/state';
import { CategoryIconComponent } from './category-icon';
import { CatalogNav } from './nav';

@Component({
  selector: 'app-vertical-categories',
  imports: [CategoryIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.icons]': 'showsIcons()' },
  template: `
    @for (category of nav.categories(); track category.category_id) {
      <button
        type="button"
        [id]="'verticalCategoriesMenu_' + category.category_id"
        [attr.data-category]="category.category_id"
        [attr.aria-current]="category.category_id === nav.currentCategoryId() || null"
        (click)="nav.selectCategory(category.category_id)"
      >
        @if (showsIcons() && category.quenvo_category_icon) {
          <app-category-icon [file]="category.quenvo_category_icon" />
        }
        {{ category.name }}
      </button>
    }
  `,
  styles: `
    @use 'menu-entry' as *;

    :host {
      display: block;
    }

    button {
      @include menu-entry;
    }

    :host(.icons) > button {
      @include beside-icons;
    }
  `,
})
export class VerticalCategoriesComponent {
  protected readonly nav = inject(CatalogNav);
  private readonly store = injectState().currentStore;
  protected readonly showsIcons = computed(() => this.store()?.quenvo_icons_categories_design);

  constructor() {
    const menu: HTMLElement = inject(ElementRef).nativeElement;
    afterRenderEffect(() => {
      this.nav.currentCategoryId();
      menu.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
    });
  }
}
